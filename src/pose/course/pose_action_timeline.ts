import { PoseActionBundle } from './pose_action_bundle';

interface PoseActionTimelineSegment {
  readonly actionGroupIds: readonly string[];
  /** On the reference video's time line. */
  readonly startMs: number;
  /** The first moment that no longer belongs to the segment. */
  readonly endMs: number;
  readonly label: string;
  /** Whether the person is scored meanwhile. */
  readonly compare: boolean;
}

/** Which kinds of movement apply when in a lesson. */
export class PoseActionTimeline {
  readonly #bundles: Map<PoseActionTimelineSegment, PoseActionBundle>;

  constructor(
    /** The course that it belongs to. */
    readonly id: string,
    readonly segments: readonly PoseActionTimelineSegment[],
  ) {
    this.#bundles = new Map(segments.map((segment) => [segment, PoseActionBundle.fromIds(segment.actionGroupIds)]));
  }

  get isEmpty(): boolean {
    return this.segments.length === 0;
  }

  /** The same object for the whole of a segment. */
  resolve(positionMs: number): PoseActionBundle {
    const segment = this.#segmentAt(positionMs);
    return (segment && this.#bundles.get(segment)) ?? PoseActionBundle.empty;
  }

  labelAt(positionMs: number): string | undefined {
    return this.#segmentAt(positionMs)?.label;
  }

  compareAt(positionMs: number): boolean {
    return this.#segmentAt(positionMs)?.compare ?? true;
  }

  /** A gap belongs to the latest segment that has started, and the time before the first segment to that one. */
  #segmentAt(positionMs: number): PoseActionTimelineSegment | undefined {
    const at = Math.max(0, positionMs);
    return (
      this.segments.find(({ startMs, endMs }) => startMs <= at && at < endMs) ??
      this.segments.findLast(({ startMs }) => startMs <= at) ??
      this.segments[0]
    );
  }
}
