import { integerIn, type JsonMap, mapsIn, textIn } from '../../platform/json_fields';

export interface CourseKbTip {
  /** A word of the author's own. `essentials`, `commonErrors` and `deviationPrevention` mean something to the app. */
  readonly category: string;
  /** Never empty. */
  readonly text: string;
}

/** One stretch of a lesson on the reference video's time line: a movement, an explanation or a rest. */
export interface CourseKbSegment {
  readonly startMs: number;
  readonly endMs: number;
  readonly name: string;
  readonly actionGroupIds: readonly string[];
  readonly tips: readonly CourseKbTip[];
  /** Said when the segment begins. */
  readonly entryCue: string;
  /** Whole seconds; a segment with any is a rest. */
  readonly restSec: number;
  /** The video waits while the entry cue is spoken. */
  readonly pauseVideo: boolean;
  /** Whether the person is scored meanwhile. */
  readonly compare: boolean;
  readonly purpose: string;
}

const trimmed = (value: unknown) => textIn(value).trim();

/** Throws if a time is not a number: cues at a wrong moment are worse than none. */
export function readSegment(json: JsonMap): CourseKbSegment {
  const cueText = trimmed(json.cueText);
  const tips = mapsIn(json.tips)
    .map((tip) => ({ category: trimmed(tip.category), text: trimmed(tip.text) }))
    .filter((tip) => tip.text);
  if (tips.length === 0 && cueText) tips.push({ category: 'essentials', text: cueText });

  const restSec = readRest(json.restSec);
  const isRest = restSec > 0;
  return {
    startMs: integerIn(json, 'startMs'),
    endMs: integerIn(json, 'endMs'),
    name: textIn(json.name),
    actionGroupIds: Array.isArray(json.actionGroupIds) ? json.actionGroupIds.map(textIn).filter(Boolean) : [],
    tips,
    entryCue: isRest ? '休息一下吧' : trimmed(json.entryCue ?? cueText),
    restSec,
    pauseVideo: isRest || json.pauseVideo === true,
    compare: !isRest && readCompare(json.compare),
    purpose: textIn(json.purpose),
  };
}

function readRest(value: unknown): number {
  const seconds = typeof value === 'number' ? value : /^\+?\d+$/.test(trimmed(value)) ? Number(trimmed(value)) : 0;
  return Math.max(0, Math.trunc(seconds));
}

function readCompare(value: unknown): boolean {
  return !['false', '0', 'no'].includes(trimmed(value).toLowerCase());
}
