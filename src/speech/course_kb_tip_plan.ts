import { clamp } from '../platform/numbers';
import { roundHalfAway } from '../platform/rounding';
import type { CourseKbSegment, CourseKbTip } from '../pose/course/course_kb_segment';

/** A tip with its moment. All times are positions in the reference video. */
export interface CourseKbScheduledTip {
  readonly tip: CourseKbTip;
  readonly playAtMs: number;
  /** Spoken, or too late to be. */
  done: boolean;
}

const leadInMs = 7_000;
/** Room for the last words; more at the end of the lesson, where the report follows. */
const leadOutMs = (isLast: boolean) => (isLast ? 14_000 : 4_000);
const shortestWindowMs = 5_000;
const tipEveryMs = 11_000;
const mostTipsAtTheEnd = 2;

export function estimateSpeakMs(text: string): number {
  const { length } = text.trim();
  return length && clamp(280 * length + 1800, 3_000, 18_000);
}

export function tipCountForDuration(durationMs: number, available: number, isLast: boolean): number {
  const usableMs = durationMs - leadInMs - leadOutMs(isLast);
  if (usableMs < shortestWindowMs) return 0;
  const count = Math.floor(usableMs / tipEveryMs);
  return clamp(isLast ? Math.min(count, mostTipsAtTheEnd) : count, 0, Math.max(0, available));
}

/** Spreads some of a segment's tips over it: as varied as they come, and other ones next time. */
export function planTips(segment: CourseKbSegment, isLast: boolean, random: () => number): CourseKbScheduledTip[] {
  const { startMs, endMs, entryCue, restSec } = segment;
  const candidates = restSec > 0 ? [] : segment.tips.filter((tip) => tip.text !== entryCue.trim());
  const chosen = chooseVaried(candidates, tipCountForDuration(endMs - startMs, candidates.length, isLast), random);

  const firstMs = startMs + leadInMs;
  const stepMs = (endMs - leadOutMs(isLast) - firstMs) / (chosen.length + 1);
  return chosen
    .map((tip, index) => ({ tip, playAtMs: firstMs + roundHalfAway((index + 1) * stepMs), done: false }))
    .filter(({ tip, playAtMs }) => playAtMs + estimateSpeakMs(tip.text) <= endMs);
}

/** One of each category first, then whatever is left; never the same words twice. */
function chooseVaried(tips: CourseKbTip[], count: number, random: () => number): CourseKbTip[] {
  const mixed = shuffled(tips, random);
  const chosen: CourseKbTip[] = [];
  const take = (isNew: (tip: CourseKbTip, taken: CourseKbTip) => boolean) => {
    for (const tip of mixed) {
      if (chosen.length < count && chosen.every((taken) => isNew(tip, taken))) chosen.push(tip);
    }
  };
  take((tip, taken) => tip.category !== taken.category && tip.text !== taken.text);
  take((tip, taken) => tip.text !== taken.text);
  return shuffled(chosen, random);
}

function shuffled<T>(items: readonly T[], random: () => number): T[] {
  const drawn = items.map((item) => ({ item, lot: random() }));
  return drawn.sort((a, b) => a.lot - b.lot).map(({ item }) => item);
}
