import { batch, signal } from '@preact/signals';
import { type MessageKey, translate } from '../l10n/translate';
import type { Clock } from '../platform/clock';
import { logDebug } from '../platform/log';
import type { LocalCoachingCopy } from '../pose/coach/local_coaching_copy';
import { FollowAlongScore } from '../pose/compare/follow_along_score';
import { LiveComparison } from '../pose/compare/live_comparison';
import { PlayersActivity } from '../pose/compare/players_activity';
import type { PoseAssigner } from '../pose/compare/pose_assigner';
import { PoseActionBundle } from '../pose/course/pose_action_bundle';
import type { PoseActionTimeline } from '../pose/course/pose_action_timeline';
import type { PoseData } from '../pose/pose_data';
import { nothingCompared, type PoseComparisonResult } from '../pose/pose_types';
import type { TrainingAnalysisReport, TrainingAnalysisSegment } from '../pose/record/training_analysis';
import { type RecordedComparison, TrainingAnalysisRecorder } from '../report/training_analysis_recorder';
import type { VideoPlaybackHandle } from './pose_video_session';
import type { ReferencePoses } from './reference_poses';
import { playersIn, UserPoses } from './user_poses';

/** Until then people are still finding their place, so that nothing is said about them. */
const warmUpMs = 5000;
/** Who can't be seen for so long, and then in so many pictures, is told. */
const unseenMs = 2000;
const unseenPictures = 8;
/** A busy phone is late for its looks at the clock. One that is later was asleep. */
const latestLookMs = 5000;
/** Between two comparisons. */
const gapMs = { alone: 280, together: 340 };
const logGapMs = 1000;

/** What the screen decides, also while a training is on. */
export interface SessionSettings {
  playerCount: number;
  /** Tells several players apart; its `lastSnapshots` show each of them in the latest picture. */
  readonly poseAssigner: PoseAssigner;
  /** Whether segments bring advice. */
  coachingAdviceEnabled: boolean;
  /** What the lesson asks for and when. Without, all of it is scored. */
  actionTimeline: PoseActionTimeline | undefined;
}

/** Whether it matters how people move: not while the video waits, nor in parts in which they only listen or rest. */
export const isCompared = (
  { isPlaying, positionMs }: Pick<VideoPlaybackHandle, 'isPlaying' | 'positionMs'>,
  { actionTimeline }: Pick<SessionSettings, 'actionTimeline'>,
) => isPlaying && actionTimeline?.compareAt(positionMs) !== false;

/** What is known of one training, from its beginning to its report and through all its pauses. */
export class DetectionSession {
  readonly startedAt: number;
  readonly latestAdvice = signal<string | undefined>(undefined);
  readonly latestSegment = signal<TrainingAnalysisSegment | undefined>(undefined);
  latestResult: PoseComparisonResult | undefined;
  /** Moments that aren't scored count as well. */
  lastComparisonAt = 0;
  #loggedAt = 0;
  #bundle: PoseActionBundle | undefined;
  #user = new UserPoses();
  #unseenPictures = 0;
  /** What `countTime` was told last, and when. */
  #isTraining = true;
  #countedAt: number;
  #waitedMs = 0;
  #isScoring = false;
  #players = new PlayersActivity();
  readonly #live: LiveComparison;
  readonly #recorder: TrainingAnalysisRecorder;

  constructor(
    readonly reference: ReferencePoses,
    private readonly settings: SessionSettings,
    private readonly clock: Clock,
    copy: LocalCoachingCopy,
  ) {
    this.startedAt = this.#countedAt = clock.now();
    this.#live = new LiveComparison(copy);
    this.#recorder = new TrainingAnalysisRecorder(clock, copy);
    this.#recorder.start();
  }

  get canDeliverCoaching() {
    return this.clock.now() - this.startedAt >= warmUpMs;
  }

  get latestUserPose() {
    return this.#user.latest;
  }

  get lastUserPoseAt() {
    return this.#user.lastSeenAt;
  }

  /** The person has been out of sight for a while, and is told. */
  get isUserMissing() {
    return this.#unseenPictures >= unseenPictures;
  }

  /** The person just stands there while there is something to follow, or all players do. */
  get isUserStill() {
    return this.#isTogether ? this.#players.isEverybodyStill : this.#live.activity.isStill;
  }

  /**
   * How much each second speaks for it, in percent, that this isn't the person, but somebody else or a poster, found while they
   * were out of sight. Whoever moves may just do the exercise badly.
   */
  get doubt() {
    const { isAstray, isIdle } = this.#live.activity;
    if (this.#isTogether || !this.latestUserPose || !isAstray) return 0;
    return isIdle ? 50 : 10;
  }

  /** Nobody is to be called on or corrected while the coach may be talking with their hands. */
  get isUserListening() {
    return this.#isTogether ? this.#players.isEverybodyListening : this.#live.activity.isListening;
  }

  /** Somebody moves along with the coach. */
  get isUserMoving() {
    if (!this.#isScoring) return false;
    return this.#isTogether ? this.#players.isSomebodyMovingAlong : this.#live.activity.isMovingAlong;
  }

  /** What is left of each player's score, from 0 to 1: less for those who don't move along. Empty while nobody is scored. */
  get playerShares(): readonly number[] {
    return this.#isScoring ? this.#players.shares : [];
  }

  /** The person moves along, but much less than before. */
  get userAmplitudeDropped() {
    return this.#live.activity.selfAmplitude.selfDrop;
  }

  get latestSegmentSamples() {
    return this.latestSegment.value?.samples ?? this.#recorder.currentSegmentSamples;
  }

  /**
   * Called once a second, and whenever the video begins or stops to play. Neither a pause nor what stops it from outside is
   * training.
   */
  countTime({ isPlaying, isResting = false }: VideoPlaybackHandle) {
    this.#waitedMs = this.#waitedUntilNow;
    this.#countedAt = this.clock.now();
    this.#isTraining = isPlaying || isResting;
  }

  /** Takes the people found in the next picture. */
  see(people: readonly PoseData[], isMirrored: boolean, video: VideoPlaybackHandle) {
    const found = this.#isTogether ? this.#tellApart(people, isMirrored) : people;
    if (this.#user.take(found, { arePlayers: this.#isTogether })) {
      this.#unseenPictures = 0;
      this.#compare(video);
    } else if (this.clock.now() - (this.#user.lastSeenAt ?? 0) > unseenMs && this.canDeliverCoaching) {
      if (++this.#unseenPictures === unseenPictures) this.#missUser();
    }
  }

  /** For a camera that goes: nobody should see the poses of the old picture over the new one. */
  forgetUser() {
    this.#unseenPictures = 0;
    this.settings.poseAssigner.reset();
    this.#players = new PlayersActivity();
    this.#live.activity.forgive();
    this.#beginAnew();
  }

  /** For a wait: after it, nobody has to do what the coach did before, nor has stood still. */
  forgive() {
    this.reference.forget();
    this.#live.activity.forgive();
    this.#players.forgive();
  }

  /** Gives nothing if there was nothing to compare. */
  finish(): TrainingAnalysisReport | undefined {
    const report = this.#recorder.finish();
    return report?.hasComparableData ? { ...report, waitedMs: this.#waitedUntilNow } : undefined;
  }

  get #waitedUntilNow() {
    const sinceMs = this.clock.now() - this.#countedAt;
    return this.#waitedMs + (this.#isTraining && sinceMs <= latestLookMs ? 0 : sinceMs);
  }

  get #isTogether() {
    return this.settings.playerCount > 1;
  }

  #tellApart(people: readonly PoseData[], isMirrored: boolean): readonly PoseData[] {
    const slots = this.settings.poseAssigner.assign(playersIn(people), people[0]?.imageSize, isMirrored);
    this.#players.see(slots);
    return slots.flatMap(({ pose }) => pose ?? []);
  }

  #missUser() {
    this.#beginAnew();
    this.latestResult = messageResult('coachingNoUserDetected');
  }

  #beginAnew() {
    this.#user = new UserPoses();
    this.#live.forget();
    this.latestResult = undefined;
  }

  #compare(video: VideoPlaybackHandle) {
    const now = this.clock.now();
    if (now - this.lastComparisonAt < (this.#isTogether ? gapMs.together : gapMs.alone)) return;
    this.lastComparisonAt = now;

    const videoTimeMs = video.positionMs;
    const { latest: referencePose, recent: referencePoses } = this.reference;
    const bundle = this.#bundleAt(videoTimeMs);
    const isAsked = isCompared(video, this.settings);
    this.#isScoring = isAsked && referencePose !== undefined;
    if (!this.#isScoring) this.forgive();
    if (!isAsked) return;
    if (!referencePose) {
      this.latestResult = messageResult('coachingStandardPoseNotReady');
    } else {
      const userPose = this.#user.latest!;
      const userPoses = this.#isTogether ? this.#players.recentOf(userPose) : this.#user.recent;
      const poses = { referencePose, referencePoses, userPose, userPoses };
      this.latestResult = this.#live.compare({ now, videoTimeMs, bundle, ...poses });
      this.#players.compare({ now, videoTimeMs, bundle, referencePoses });
      if (this.isUserStill && this.canDeliverCoaching) this.latestAdvice.value = translate('coachingNoValidMotion');
      this.#recorder.updateVideoDurationMs(video.durationMs);
      this.#record({ result: this.latestResult, userPose, referencePoses, videoTimeMs });
      this.#log(now, this.latestResult);
    }
  }

  #bundleAt(videoTimeMs: number): PoseActionBundle {
    const { actionTimeline } = this.settings;
    const bundle = actionTimeline?.resolve(videoTimeMs) ?? PoseActionBundle.empty;
    if (bundle !== this.#bundle) {
      const [label, compare] = [actionTimeline?.labelAt(videoTimeMs), actionTimeline?.compareAt(videoTimeMs)];
      logDebug('ActionTimeline', `${label} → ${bundle.debugLabel} compare=${compare} @${videoTimeMs}ms`);
    }
    return (this.#bundle = bundle);
  }

  #record(comparison: Pick<RecordedComparison, 'result' | 'userPose' | 'referencePoses' | 'videoTimeMs'>) {
    const segment = this.#recorder.record({
      ...comparison,
      targetMotion: this.#live.activity.targetMotion,
      userMotion: this.#live.activity.userMotion,
      userStill: this.isUserStill,
      mayAdvise: this.settings.coachingAdviceEnabled && this.canDeliverCoaching,
    });
    if (!segment) return;
    batch(() => {
      this.latestSegment.value = segment;
      if (segment.advice) this.latestAdvice.value = segment.advice;
    });
  }

  /** Shows where a score comes from. */
  #log(now: number, { similarityScore, instantScore, smoothedScore, bestFrameSimilarity }: PoseComparisonResult) {
    if (now - this.#loggedAt < logGapMs) return;
    this.#loggedAt = now;
    const { motionReady, activity } = this.#live;
    logDebug('RealtimeComparison', {
      targetWindow: this.reference.recent.length,
      userWindow: this.#user.recent.length,
      motionReady,
      readiness: FollowAlongScore.readinessFrom(now - this.startedAt, motionReady),
      instant: instantScore,
      smoothed: smoothedScore,
      display: similarityScore,
      demoRange: activity.demoRange,
      userRange: activity.userRange,
      rawPose: bestFrameSimilarity,
      stillStreak: activity.stillStreak,
      selfBase: activity.selfAmplitude.baseline,
      selfDrop: activity.selfAmplitude.selfDrop,
    });
  }
}

/** In place of a comparison, so that people learn why there is none. */
const messageResult = (key: MessageKey): PoseComparisonResult => ({
  ...nothingCompared,
  suggestions: [translate(key)],
});
