import { untracked } from '@preact/signals';
import type { MultiPlayerScoreEntry } from '../../detection/multi_player_preview_scorer';
import { translate } from '../../l10n/translate';
import type { StepBarStyle } from '../../pose/course/course_knowledge_base';
import { jointName } from '../../pose/joint_name';
import type { Correction } from './main_view';
import { isPreparing, isTraining, type Phase } from './phase';
import type { TrainingParts } from './training_controller';
import type { RoundWon } from './two_player_match';

/** All that stands over the picture during a session. */
export interface HudContent {
  readonly phase: Phase;
  readonly title: string;
  readonly positionMs: number;
  /** Of the video, from 0 to 1. */
  readonly progress: number;
  /** Of the countdown. */
  readonly secondsLeft: number | undefined;
  readonly restSecondsLeft: number | undefined;
  /** From 0 to 1, like the next two. */
  readonly score: number;
  readonly formScore: number;
  readonly steadyScore: number;
  readonly combo: { readonly count: number; readonly isMilestone: boolean };
  readonly isUserMissing: boolean;
  /** Not while people may be listening to the coach. */
  readonly isUserStill: boolean;
  readonly hasAmplitudeDropped: boolean;
  /** What is waited for while nothing is scored. */
  readonly statusHint: string | undefined;
  readonly kcal: number | undefined;
  /** From 0 to 1. */
  readonly kcalProgress: number;
  /** The steps of the lesson; none without a knowledge base. */
  readonly stepStyles: readonly StepBarStyle[];
  /** 2.5 is the middle of the third. */
  readonly stepPosition: number;
  readonly nowAction: string;
  /** `''` for none. */
  readonly nextAction: string;
  /** The joint that is furthest off, and what to do. */
  readonly alert: { readonly name: string; readonly degrees: number; readonly text: string } | undefined;
  /** Of a match. */
  readonly players: readonly MultiPlayerScoreEntry[] | undefined;
  readonly roundWon: RoundWon | undefined;
  readonly isVideoReady: boolean;
  readonly isCameraBusy: boolean;
  readonly isCameraSwitching: boolean;
  readonly onToggle: () => void;
  readonly onEnd: (() => void) | undefined;
  readonly onSwitchCamera: () => void;
  readonly onSkipRest: (() => void) | undefined;
}

/** Reads signals: called while a view is drawn, it is called again when something changes. */
export function hudContent(parts: TrainingParts): HudContent {
  const { lesson, flow, video, camera, engine, mainView, match, knowledge, live } = parts;
  const { display } = engine;
  const phase = flow.phase.value;
  const result = display.comparisonResult.value;
  const isAlone = camera.playerCount === 1;
  const played = playedOf(video);
  const rest = knowledge.restSecondsLeft.value;
  const kcal = lesson.kcal && lesson.kcal > 0 ? Math.round(lesson.kcal * played.followedShare) : undefined;
  return {
    phase,
    title: lesson.courseTitle ?? lesson.title,
    positionMs: played.positionMs,
    progress: played.progress,
    secondsLeft: (phase === 'countdown' && flow.secondsLeft.value) || undefined,
    restSecondsLeft: rest,
    score: result?.similarityScore ?? 0,
    formScore: result?.positionalSimilarity ?? 0,
    steadyScore: result?.angularSimilarity ?? 0,
    combo: live.combo.value,
    isUserMissing: isAlone && display.isUserMissing.value,
    isUserStill: isAlone && display.isUserStill.value && !engine.session?.isUserListening,
    hasAmplitudeDropped: isAlone && display.userAmplitudeDropped.value,
    statusHint: statusHint(phase, parts),
    kcal,
    kcalProgress: played.followedShare,
    ...stepsAt(played.positionMs, parts),
    alert: alertOf(mainView.correction.value),
    players: isAlone ? undefined : match.players,
    roundWon: isAlone ? undefined : match.roundWon.value,
    isVideoReady: video.state.value === 'ready',
    isCameraBusy: camera.service.isInitializing || camera.service.isSwitching,
    isCameraSwitching: camera.service.isSwitching,
    onToggle: flow.toggle,
    onEnd: isTraining(phase) ? () => void flow.end() : undefined,
    onSwitchCamera: camera.switchLens,
    onSkipRest: rest === undefined ? undefined : knowledge.skipRest,
  };
}

/** Followed by the second only: the video moves on several times in each, and the whole HUD would be drawn as often. */
function playedOf(video: TrainingParts['video']) {
  void video.secondsPlayed.value;
  return untracked(() => ({
    positionMs: video.positionMs,
    progress: video.progress.value,
    followedShare: video.followedShare.value,
  }));
}

const alertOf = (correction: Correction | undefined) =>
  correction && { ...correction, name: jointName(correction.joint) };

function stepsAt(positionMs: number, { lesson, knowledge }: TrainingParts) {
  const lessonTitle = lesson.lessonTitle ?? lesson.title;
  const base = knowledge.knowledgeBase.value;
  if (!base?.hasSegments) {
    return { stepStyles: [], stepPosition: 0, nowAction: lessonTitle, nextAction: lesson.nextLessonTitle ?? '' };
  }
  const { nowAction, nextAction } = base.actionsAt(positionMs);
  const { stepPosition } = base.stepProgress(positionMs);
  return { stepStyles: base.stepBarStyles(), stepPosition, nowAction: nowAction || lessonTitle, nextAction };
}

function statusHint(phase: Phase, { engine, camera }: TrainingParts): string | undefined {
  const { targetPose, userPose, comparisonResult } = engine.display;
  if (phase === 'preparing') return translate('bootStatusInitializing');
  if (isPreparing(phase)) return undefined;
  if (phase === 'paused') return camera.service.errorMessage ?? translate('continueCoaching');
  // Beside a score there is nothing to wait for. Who reads the poses here draws the whole HUD again with each picture.
  if (phase !== 'running' || (comparisonResult.value?.similarityScore ?? 0) >= 0.01) return undefined;
  if (engine.session && !engine.session.canDeliverCoaching) return translate('calculatingComparison');
  if (!targetPose.value) return translate('detectingVideoPose');
  if (!userPose.value) return translate('waitingForUserInFrame');
  return comparisonResult.value ? undefined : translate('calculatingComparison');
}
