import { effect, signal, untracked } from '@preact/signals';
import { type Clock, wait } from '../platform/clock';
import { logDebug, logError } from '../platform/log';
import { Newest } from '../platform/newest';
import type { LocalCoachingCopy } from '../pose/coach/local_coaching_copy';
import { hasAssignableTorso } from '../pose/compare/body_checks';
import { PoseAssigner } from '../pose/compare/pose_assigner';
import { PoseBloc } from '../pose/compare/pose_bloc';
import type { PoseActionTimeline } from '../pose/course/pose_action_timeline';
import type { TrainingAnalysisReport } from '../pose/record/training_analysis';
import type { CameraService } from './camera_service';
import { DetectionSession, type SessionSettings } from './detection_session';
import { DetectionWatchdog } from './detection_watchdog';
import { PictureQueue } from './picture_queue';
import type { PoseDetectionService } from './pose_detection_service';
import type { VideoPlaybackHandle } from './pose_video_session';
import { ReferencePoses } from './reference_poses';
import { SteadyClock } from './steady_clock';

/** The coach is looked for first: a slow phone takes long to begin with both. */
const cameraDelayMs = 1000;

/**
 * Follows a lesson: finds the coach in the video and the person before the camera, and has them compared. A screen has
 * one, and calls `stop` when it is left.
 */
export class DetectionEngine implements SessionSettings {
  playerCount = 1;
  readonly poseAssigner = new PoseAssigner(hasAssignableTorso);
  coachingAdviceEnabled = true;
  /** Belongs to the lesson: forgotten when the training ends. */
  actionTimeline: PoseActionTimeline | undefined;
  /** All that views show of a training. */
  readonly display = new PoseBloc();

  readonly #training = signal<{ session: DetectionSession; isRunning: boolean } | undefined>(undefined);
  /** A start that is under way, or the training until its next pause. Who has waited looks whether it is over. */
  readonly #runs = new Newest();
  #run = this.#runs.begin();
  /** A new one for each training, so that its report has the phone's own time. */
  #time: SteadyClock;
  #runningSince = 0;
  #lastPictureAt = 0;
  #isCameraLost = false;
  #video: VideoPlaybackHandle | undefined;
  readonly #pictures: PictureQueue;
  readonly #watchdog: DetectionWatchdog;

  constructor(
    private readonly poseService: PoseDetectionService,
    private readonly camera: CameraService,
    private readonly copy: LocalCoachingCopy,
    private readonly clock: Clock,
  ) {
    this.#time = new SteadyClock(clock);
    this.#pictures = new PictureQueue(this.#look, clock);
    this.#watchdog = new DetectionWatchdog(poseService, () => camera.restartStream(this.#onPicture), clock);
  }

  /** The detector has started: a training can begin without a wait. */
  get isReady() {
    return this.poseService.isReady;
  }

  get isRunning() {
    return this.#training.value?.isRunning === true;
  }

  get isPaused() {
    return this.#training.value?.isRunning === false;
  }

  /** The training that is on or paused. */
  get session() {
    return this.#training.value?.session;
  }

  /** Makes a later `start` with this video quick. Rejects when the detector can't start. */
  async prepare(videoPath?: string) {
    await this.poseService.applyPreviewMaxPoses(this.playerCount);
    // Videos have a detector of their own, which only starts with their first picture.
    if (videoPath) void this.poseService.processVideoAtTime(videoPath, 0);
  }

  /**
   * Begins a training, or goes on with the paused one. Rejects when the detector or the video can't start, and all is as
   * before. A pause, a stop or another start in the meantime overtakes it.
   */
  async start(video: VideoPlaybackHandle, videoPath: string) {
    if (this.isRunning) return;
    const run = this.#runs.begin();
    this.#video = video;
    try {
      await this.prepare();
      if (!run.aborted) await video.play();
    } catch (error) {
      if (!run.aborted) throw error;
    }
    if (run.aborted) return;

    const session = this.session ?? this.#newSession();
    this.#run = run;
    session.forgive();
    this.#training.value = { session, isRunning: true };
    this.display.startDetection();
    this.camera.startStream(this.#onPicture);
    run.addEventListener('abort', effect(this.#followCamera));
    run.addEventListener(
      'abort',
      effect(() => session.countTime(video)),
    );
    void session.reference.follow(video, videoPath, run, this.#show);
    void this.#watch(session, run);
  }

  pause() {
    this.#halt();
    if (this.session) this.#training.value = { session: this.session, isRunning: false };
    this.display.pauseDetection();
    this.#show();
  }

  /** Ends the training, in whatever state it is. Gives its report, or nothing if there was nothing to compare. */
  stop(): TrainingAnalysisReport | undefined {
    const { session } = this;
    this.#halt();
    this.#training.value = undefined;
    this.actionTimeline = undefined;
    this.display.stopDetection();
    try {
      const report = session?.finish();
      if (session && !report) logDebug('DetectionEngine', 'finish report skipped (no comparable data)');
      return report;
    } catch (error) {
      logError('DetectionEngine', error);
      return undefined;
    }
  }

  /** For a screen that comes back to the foreground: phones may have stopped the camera's pictures meanwhile. */
  restartCameraStream() {
    if (this.isRunning) this.#watchdog.restartCamera();
  }

  /** When the camera has changed: nobody should see the poses of the old picture over the new one. */
  forgetUser() {
    this.session?.forgetUser();
    this.#show();
  }

  #newSession() {
    this.poseAssigner.configureSlots(this.playerCount);
    this.poseAssigner.reset();
    this.#time = new SteadyClock(this.clock);
    return new DetectionSession(new ReferencePoses(this.poseService, this.#time), this, this.#time, this.copy);
  }

  /** While it is away, nobody is seen. The one that comes next brings its pictures here by itself. */
  readonly #followCamera = () => {
    const { isInitialized, isClosed } = this.camera;
    untracked(() => {
      if (isInitialized) this.#runningSince = this.#time.now();
      else this.session?.forgetUser();
      this.#isCameraLost = isClosed;
      this.#show();
    });
  };

  #halt() {
    this.#runs.cancel();
    this.#video?.pause();
    this.session?.countTime(this.#video!);
    this.camera.stopStream(this.#onPicture);
    this.#pictures.clear();
  }

  readonly #onPicture = (picture: VideoFrame) => {
    this.#lastPictureAt = this.#time.now();
    if (this.#lastPictureAt - this.#runningSince < cameraDelayMs) return;
    this.#pictures.add(picture, this.playerCount);
  };

  readonly #look = async (picture: VideoFrame) => {
    const run = this.#run;
    const found = await this.poseService.processCameraPlanes(picture);
    if (run.aborted) return;
    const isMirrored = this.camera.lensDirection === 'front';
    const people = found.map((pose) => ({ ...pose, isMirrored, timestamp: this.#time.now() }));
    this.session!.see(people, isMirrored, this.#video!);
    this.#show();
  };

  readonly #show = () => {
    const { session, isRunning } = this;
    if (!session) return;
    try {
      this.display.updateDisplaySnapshot({
        targetPose: session.reference.latest,
        userPose: session.latestUserPose,
        comparisonResult: session.latestResult,
        isUserMissing: isRunning && session.isUserMissing,
        isUserStill: isRunning && session.isUserStill,
        userAmplitudeDropped: isRunning && session.userAmplitudeDropped,
        isCameraLost: isRunning && this.#isCameraLost,
      });
    } catch (error) {
      logError('DetectionEngine', error); // What is drawn wrongly once mustn't end the lesson.
    }
  };

  async #watch(session: DetectionSession, run: AbortSignal) {
    let doubt = 0;
    for (;;) {
      await wait(this.clock, 1000, run);
      if (run.aborted) return;
      session.countTime(this.#video!);
      if (!this.camera.isInitialized) continue;
      const now = this.#time.now();
      doubt = session.doubt && doubt + session.doubt;
      if (doubt >= 100) {
        doubt = 0;
        this.poseService.lookPast(session.latestUserPose!);
      }
      const since = (moment = 0) => now - Math.max(moment, this.#runningSince);
      this.#watchdog.check({
        start: now - session.startedAt,
        detectorCall: Math.min(this.poseService.callMs, since()),
        picture: since(this.#lastPictureAt),
        userPose: since(session.lastUserPoseAt),
        comparison: since(session.lastComparisonAt),
        referencePose: since(session.reference.lastFoundAt),
        isUserSeen: session.latestUserPose !== undefined,
      });
    }
  }
}
