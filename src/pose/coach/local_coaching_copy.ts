import { type MessageKey, translate, translateWithParams } from '../../l10n/translate';
import type { BodyPartVisibility, JointDifferences } from '../pose_types';
import { type JointAdjustDirection, JointAngleCoaching } from './joint_angle_coaching';
import { VariantRotation } from './variant_rotation';

/** One text, or two where it matters whether to bend or to straighten the joint. */
type JointLine = readonly [MessageKey] | readonly [bend: MessageKey, extend: MessageKey];

const segmentLines: Record<string, JointLine> = {
  leftElbow: ['coachingTipLeftElbowBend', 'coachingTipLeftElbowExtend'],
  rightElbow: ['coachingTipRightElbowBend', 'coachingTipRightElbowExtend'],
  leftKnee: ['coachingTipLeftKneeBend', 'coachingTipLeftKneeExtend'],
  rightKnee: ['coachingTipRightKneeBend', 'coachingTipRightKneeExtend'],
  leftShoulder: ['coachingTipLeftShoulder'],
  rightShoulder: ['coachingTipRightShoulder'],
  leftHip: ['coachingTipLeftHip'],
  rightHip: ['coachingTipRightHip'],
  torso: ['coachingTipTorso'],
  hipOpen: ['coachingTipHipOpen'],
  shoulderOpen: ['coachingTipShoulderOpen'],
};

const realtimeLines: Record<string, JointLine> = {
  leftElbow: ['coachingRealtimeLeftElbowBend', 'coachingRealtimeLeftElbowExtend'],
  rightElbow: ['coachingRealtimeRightElbowBend', 'coachingRealtimeRightElbowExtend'],
  leftKnee: ['coachingRealtimeLeftKneeBend', 'coachingRealtimeLeftKneeExtend'],
  rightKnee: ['coachingRealtimeRightKneeBend', 'coachingRealtimeRightKneeExtend'],
  leftShoulder: ['coachingRealtimeLeftShoulder'],
  rightShoulder: ['coachingRealtimeRightShoulder'],
  leftHip: ['coachingRealtimeLeftHip'],
  rightHip: ['coachingRealtimeRightHip'],
  torso: ['coachingRealtimeTorso'],
  hipOpen: ['coachingTipHipOpen'],
  shoulderOpen: ['coachingTipShoulderOpen'],
};

const lowerBodyJoints = ['leftHip', 'rightHip', 'leftKnee', 'rightKnee'];

/**
 * Turns comparisons into the short lines that are shown and spoken, in the current language. One instance serves the
 * whole app: it remembers which wordings were used, so that a hint that comes again sounds different.
 */
export class LocalCoachingCopy {
  readonly #rotation: VariantRotation;
  /** In how many calls in a row `jointAngleHints` has named a joint. */
  #jointStreaks = new Map<string, number>();

  constructor(random: () => number = Math.random) {
    this.#rotation = new VariantRotation(random);
  }

  almostThere = () => this.#pick('coachingAlmostThere');
  amplitudeLow = () => this.#pick('coachingAmplitudeLow');
  amplitudeLowBend = () => this.#pick('coachingAmplitudeLowBend');
  amplitudeLowExtend = () => this.#pick('coachingAmplitudeLowExtend');
  rhythmOff = () => this.#pick('coachingRhythmOff');
  matchGreat = () => this.#pick('coachingMatchGreat');
  lowActivity = () => this.#pick('coachingLowActivity');
  alignCamera = () => this.#pick('coachingAlignCamera');
  slowDown = () => this.#pick('coachingSlowDown');
  posePerfect = () => this.#pick('coachingPosePerfect');
  incompletePose = () => this.#pick('coachingPoseIncomplete');
  followDefault = () => this.#pick('coachingRealtimeFollowDefault');
  continueFollowRhythm = () => this.#pick('coachingRealtimeContinue');
  motionTrajectoryGood = () => this.#pick('coachingRealtimeTrajectoryGood');
  motionTrajectoryPoor = () => this.#pick('coachingRealtimeTrajectoryPoor');
  motionWindowGood = () => this.#pick('coachingRealtimeMotionGood');
  motionWindowFair = () => this.#pick('coachingRealtimeMotionFair');
  motionWindowPoor = () => this.#pick('coachingRealtimeMotionPoor');
  amplitudeDropSpoken = () => this.#pick('coachingAmplitudeDropSpeech');
  noValidMotionSpoken = () => this.#pick('coachingNoValidMotionSpeech');
  noUserDetectedSpoken = () => this.#pick('coachingNoUserDetectedSpeech');
  resumeSpoken = () => this.#pick('coachingResumeSpeech');

  /** Takes one map of joint differences for each sample of the segment. */
  segmentAmplitudeFocus(samples: readonly JointDifferences[]): string | undefined {
    const direction = JointAngleCoaching.dominantFlexionDirection(samples);
    if (!direction) return undefined;
    return direction === 'bendMore' ? this.amplitudeLowBend() : this.amplitudeLowExtend();
  }

  segmentJointFocus(joint: string, averageDifference: number): string | undefined {
    const direction = JointAngleCoaching.directionFor(joint, averageDifference);
    const key = direction && lineFor(segmentLines, joint, direction);
    return key && translate(key);
  }

  realtimeJointFocus(joint: string, difference: number): string | undefined {
    const direction = JointAngleCoaching.directionFor(joint, difference);
    const key = direction && lineFor(realtimeLines, joint, direction);
    return key && this.#pick(key);
  }

  /** Up to three corrections, the worst joint first. Praise if all joints fit, nothing if none could be compared. */
  jointAngleHints(differences: JointDifferences, visibleParts: ReadonlySet<BodyPartVisibility>): string[] {
    const earlierStreaks = this.#jointStreaks;
    this.#jointStreaks = new Map();
    const worstFirst = JointAngleCoaching.worstFirst(differences);
    if (worstFirst.length === 0) return [];

    const isLowerBodyVisible = visibleParts.size === 0 || visibleParts.has('lowerBody');
    const hints: string[] = [];
    for (const [joint, difference] of worstFirst) {
      const direction = JointAngleCoaching.directionFor(joint, difference);
      if (!direction || hints.length === 3) break;
      if (!isLowerBodyVisible && lowerBodyJoints.includes(joint)) continue;

      const streak = earlierStreaks.get(joint) ?? 0;
      this.#jointStreaks.set(joint, streak + 1);
      const degrees = Math.round(Math.abs(difference));
      const key = lineFor(realtimeLines, joint, direction);
      if (key) hints.push(this.#pick(key, { degrees, isValueWanted: degrees >= 25 || streak >= 1 }));
    }
    return hints.length > 0 ? hints : [this.posePerfect()];
  }

  motionHints(suggestions: readonly string[], trajectorySimilarity: number | undefined, similarity: number): string[] {
    const hints = similarity < 0.82 ? suggestions.slice(0, 1) : [];
    if (trajectorySimilarity !== undefined) {
      if (trajectorySimilarity < 0.45) hints.push(this.motionTrajectoryPoor());
      else if (trajectorySimilarity >= 0.78) hints.push(this.motionTrajectoryGood());
    }
    if (hints.length === 0) hints.push(suggestions[0] ?? this.followDefault());
    return hints;
  }

  motionWindowHints(suggestions: readonly string[], blendedScore: number, windowScore: number): string[] {
    const hints = [this.#motionWindowHint(windowScore)];
    return blendedScore < 0.82 ? hints.concat(suggestions.slice(0, 1)) : hints;
  }

  #motionWindowHint(score: number) {
    if (score < 0.45) return this.motionWindowPoor();
    return score < 0.65 ? this.motionWindowFair() : this.motionWindowGood();
  }

  /** `offsetMs` is below 0 when the person lags behind the video. */
  rhythmHints(moment: {
    drifting: boolean;
    suggestions: readonly string[];
    offsetMs: number;
    similarity: number;
    timing: number;
  }): string[] {
    const rhythm = this.#rhythmHint(moment);
    const hints = rhythm === undefined ? [] : [rhythm];
    if (moment.similarity < 0.82 || hints.length === 0) hints.push(...moment.suggestions.slice(0, 1));
    return hints.length > 0 ? hints : [this.continueFollowRhythm()];
  }

  #rhythmHint({ drifting, offsetMs, similarity, timing }: Parameters<LocalCoachingCopy['rhythmHints']>[0]) {
    const sec = (Math.abs(offsetMs) / 1000).toFixed(1);
    if (drifting) return translate('coachingRealtimeRhythmDrift');
    if (offsetMs <= -1800) return translateWithParams('coachingRealtimeRhythmSlow', { sec });
    if (offsetMs >= 1800) return translateWithParams('coachingRealtimeRhythmFast', { sec });
    if (timing < 0.82) return translate('coachingRealtimeRhythmSlight');
    return similarity >= 0.82 ? translate('coachingRealtimeRhythmGood') : undefined;
  }

  /** The next wording of a text: one that names the degrees if that is wanted, else one that doesn't. */
  #pick(key: MessageKey, { degrees, isValueWanted = false }: { degrees?: number; isValueWanted?: boolean } = {}) {
    const variants = translate(key).split('|');
    if (variants.length === 1) return variants[0]!;

    const all = [...variants.keys()];
    const fitting = all.filter((index) => variants[index]!.includes('{deg}') === isValueWanted);
    const picked = this.#rotation.pick(key, fitting.length > 0 ? fitting : all);
    return variants[picked]!.replaceAll('{deg}', String(degrees ?? ''));
  }
}

function lineFor(lines: Record<string, JointLine>, joint: string, direction: JointAdjustDirection) {
  const [bend, extend = bend] = lines[joint] ?? [];
  return direction === 'bendMore' ? bend : extend;
}
