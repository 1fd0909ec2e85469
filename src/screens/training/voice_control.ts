import { effect, untracked } from '@preact/signals';
import { ackFor, type PoseVoiceCommand, type PoseVoiceCommandHandler } from '../../voice/pose_voice_commands';
import type { VoiceAssistantService } from '../../voice/voice_assistant_service';
import type { Measured } from './report/session_report';
import type { TrainingParts } from './training_controller';

/** Tells the coach's AI how the training goes, and has ready what people may say one day: nothing listens to them yet. */
export class VoiceControl {
  #endWatch = () => {};

  constructor(
    private readonly assistant: VoiceAssistantService,
    private readonly training: Pick<
      TrainingParts,
      'lesson' | 'flow' | 'video' | 'camera' | 'engine' | 'mainView' | 'live'
    >,
  ) {}

  onInit() {
    const { assistant } = this;
    const { lesson, flow, engine } = this.training;
    assistant.contextStore.registerPoseTraining(lesson.title, lesson.videoUrl);
    assistant.setPoseTrainingActive(true);
    assistant.poseVoiceCommandHandler = this.#carryOut;
    flow.onMeasured = this.#tellReport;
    this.#endWatch = effect(() => {
      const { session } = engine;
      const segment = session?.latestSegment.value;
      const advice = session?.latestAdvice.value; // Comes before the first segment, too: to those who stand still.
      if (!session || !(segment || advice)) return;
      untracked(() => {
        this.#tellProgress();
        if (segment) assistant.contextStore.updateLatestCompletedSegment(segment, segment.advice);
        else assistant.contextStore.updateLatestSegment(session.latestSegmentSamples, advice);
      });
    });
  }

  /** The next lesson may have begun to listen already. */
  onClose() {
    this.#endWatch();
    this.training.flow.onMeasured = () => {};
    if (this.assistant.poseVoiceCommandHandler === this.#carryOut) this.assistant.exitPoseTrainingMode();
  }

  readonly #carryOut: PoseVoiceCommandHandler = async (command) => {
    await this.#actions[command]();
    return ackFor(command);
  };

  /** What can't be done just now is ignored. */
  readonly #actions: Record<PoseVoiceCommand, () => unknown> = {
    startDetection: () => {
      const { flow } = this.training;
      if (flow.phase.peek() === 'paused') return flow.resume();
      void flow.start(); // Ends only when the lesson begins, after scan and countdown.
      return undefined;
    },
    pauseDetection: () => this.training.flow.pause(),
    resumeDetection: () => this.training.flow.resume(),
    stopDetection: () => this.training.flow.end({ isRewound: false }),
    togglePoseSkeleton: () => this.#showSkeleton(!this.training.camera.isSkeletonShown.peek()),
    showPoseSkeleton: () => this.#showSkeleton(true),
    hidePoseSkeleton: () => this.#showSkeleton(false),
    switchCamera: () => this.training.camera.switchLens(),
    toggleMainView: () => this.training.mainView.swap(),
    // The page fills the phone anyway, and browsers let only a touch change that.
    enterFullscreen: () => {},
    exitFullscreen: () => {},
    toggleCoachingAdvice: () => this.training.live.setEnabled(!this.training.live.isEnabled.peek()),
    enableCoachingAdvice: () => this.training.live.setEnabled(true),
    disableCoachingAdvice: () => this.training.live.setEnabled(false),
  };

  #showSkeleton(isShown: boolean) {
    this.training.camera.isSkeletonShown.value = isShown;
  }

  readonly #tellReport = ({ report, match }: Measured) => {
    if (!report || match) return;
    this.#tellProgress();
    this.assistant.contextStore.updateLatestReport(report);
  };

  #tellProgress() {
    const { positionMs, durationMs } = this.training.video;
    if (durationMs) this.assistant.contextStore.updateProgress(Math.trunc(positionMs / 1000), positionMs / durationMs);
  }
}
