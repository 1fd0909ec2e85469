import { translate } from '../l10n/translate';
import { clamp } from '../platform/numbers';
import type { CourseKbSegment } from '../pose/course/course_kb_segment';
import type { CourseKnowledgeBase } from '../pose/course/course_knowledge_base';
import { estimateSpeakMs, planTips, type CourseKbScheduledTip } from './course_kb_tip_plan';

/** An entry cue later than this would speak of a movement that is well under way. */
const entryWindowMs = 12_000;
const firstEntryMs = 800;
const lastWordMs = 400;
/** How long a tip waits for its sound to be made. */
const patienceMs = 3_500;

/**
 * Says which line of a course's knowledge base is due where in the video, each once: every session has its own. It speaks
 * nothing itself. All positions are milliseconds of the reference video; a segment is known by its start.
 */
export class CourseKbCoach {
  readonly #entered = new Set<number>();
  readonly #plans = new Map<number, CourseKbScheduledTip[]>();
  readonly #wavPaths = new Map<string, string>();

  constructor(
    readonly knowledgeBase: CourseKnowledgeBase,
    private readonly random = Math.random,
  ) {}

  get hasKb() {
    return this.knowledgeBase.hasSegments || this.knowledgeBase.intro.text !== '';
  }

  /** What is said when the segment begins; `''` for nothing. */
  entryText({ restSec, entryCue, tips }: CourseKbSegment): string {
    return restSec > 0 ? translate('restEntryCue') : entryCue.trim() || (tips[0]?.text ?? '');
  }

  /** The segment whose entry is to be spoken now. It is due only once. */
  dueSegmentEntry(positionMs: number): CourseKbSegment | undefined {
    for (const segment of this.knowledgeBase.segments) {
      const { startMs } = segment;
      const isDue = startMs <= positionMs && positionMs - startMs <= entryWindowMs;
      const isTooEarly = startMs === 0 && positionMs < firstEntryMs;
      if (this.#entered.has(startMs) || !isDue || isTooEarly) continue;
      this.#entered.add(startMs);
      if (this.entryText(segment)) return segment;
    }
    return undefined;
  }

  /** The tip to be spoken now. Whoever speaks it marks it `done`. */
  dueScheduledTip(positionMs: number): CourseKbScheduledTip | undefined {
    const segment = this.knowledgeBase.segments.find(
      ({ startMs, endMs }) => startMs <= positionMs && positionMs < endMs,
    );
    if (!segment || !this.#entered.has(segment.startMs) || positionMs >= segment.endMs - lastWordMs) return undefined;

    for (const planned of this.planFor(segment.startMs)) {
      const { tip, playAtMs, done } = planned;
      if (done || playAtMs > positionMs || isTooLate(planned, positionMs)) continue;
      const isWaitingForSound = !this.wavPath(tip.text) && positionMs < playAtMs + patienceMs;
      return isWaitingForSound ? undefined : planned;
    }
    return undefined;
  }

  /** Gives up what should have been said long ago, so that it isn't said after a jump or a silence. */
  skipPastDue(positionMs: number) {
    for (const { startMs } of this.knowledgeBase.segments) {
      if (positionMs - startMs > entryWindowMs) this.#entered.add(startMs);
      for (const planned of this.planFor(startMs)) planned.done ||= isTooLate(planned, positionMs);
    }
  }

  /** Drawn once. */
  planFor(startMs: number): CourseKbScheduledTip[] {
    let plan = this.#plans.get(startMs);
    if (!plan) {
      const { segments } = this.knowledgeBase;
      const segment = segments.find((one) => one.startMs === startMs);
      plan = segment ? planTips(segment, startMs === segments.at(-1)!.startMs, this.random) : [];
      this.#plans.set(startMs, plan);
    }
    return plan;
  }

  /** What is needed first: the first entry and the first tip. */
  priorityWarmTexts(): string[] {
    const [first] = this.knowledgeBase.segments;
    if (!first) return [];
    return distinct([this.entryText(first), this.planFor(first.startMs)[0]?.tip.text ?? '']);
  }

  /** Everything that may be said in this session. */
  sessionSpeakTexts(): string[] {
    const { intro, segments } = this.knowledgeBase;
    return distinct([
      intro.speak ? intro.text : '',
      ...segments.flatMap((segment) => [
        this.entryText(segment),
        ...this.planFor(segment.startMs).map(({ tip }) => tip.text),
      ]),
    ]);
  }

  /** Takes note of lines whose sound has been made, by their text. */
  attachCachedPaths(paths: ReadonlyMap<string, string>) {
    for (const [text, path] of paths) this.#wavPaths.set(text, path);
  }

  /** Where the sound of a line lies, if it has been made. */
  wavPath(text: string) {
    return this.#wavPaths.get(text.trim());
  }

  discardUnspokenTips() {
    for (const { startMs } of this.knowledgeBase.segments) {
      for (const planned of this.planFor(startMs)) planned.done = true;
    }
  }
}

function isTooLate({ tip, playAtMs }: CourseKbScheduledTip, positionMs: number) {
  return playAtMs + clamp(estimateSpeakMs(tip.text) + 4_000, 8_000, 22_000) < positionMs;
}

const distinct = (texts: string[]) => [...new Set(texts.filter(Boolean))];
