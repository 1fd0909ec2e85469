import { effect, untracked } from '@preact/signals';
import type { DetectionEngine } from '../../detection/detection_engine';
import type { AppLifecycle } from '../../platform/app_lifecycle';
import { attempt } from '../../platform/log';
import type { MediaKeys } from '../../platform/media_keys';
import type { Route } from '../../platform/navigator';
import type { CoachPanel } from './coach_panel';
import type { KnowledgeCoach } from './knowledge_coach';
import type { KnowledgeWarmUp } from './knowledge_warm_up';
import type { Lesson } from './lesson';
import type { LessonVideo } from './lesson_video';
import type { LiveCoach } from './live_coach';
import type { MainView } from './main_view';
import type { ReportDelivery } from './report/report_delivery';
import type { SessionFlow } from './session_flow';
import type { TrainingCamera } from './training_camera';
import type { TwoPlayerMatch } from './two_player_match';

/** What the training screen consists of; its views take from here what they show. */
export interface TrainingParts {
  readonly lesson: Lesson;
  readonly flow: SessionFlow;
  readonly video: LessonVideo;
  readonly camera: TrainingCamera;
  readonly engine: DetectionEngine;
  readonly mainView: MainView;
  readonly match: TwoPlayerMatch;
  readonly warmUp: KnowledgeWarmUp;
  readonly knowledge: KnowledgeCoach;
  readonly live: LiveCoach;
  readonly panel: CoachPanel;
  readonly delivery: ReportDelivery;
}

/** Opens and closes the training screen, and keeps it still while nobody looks at it. */
export class TrainingController {
  #endWatches: (() => void)[] = [];

  constructor(
    readonly parts: TrainingParts,
    private readonly lifecycle: AppLifecycle,
    private readonly mediaKeys: MediaKeys,
    private readonly route: Pick<Route, 'isCovered'>,
  ) {}

  onInit() {
    const { flow, video, camera, engine, knowledge, live, delivery } = this.parts;
    const { isUserMissing, isUserStill } = engine.display;
    video.isFollowed = () => engine.isRunning && !isUserMissing.peek() && !isUserStill.peek();
    flow.onEnded = delivery.deliver;
    void video.load();
    void camera.showPreview();
    void knowledge.load();
    this.#endWatches = [
      effect(() => {
        const isInForeground = this.lifecycle.isInForeground.value;
        untracked(() => live.setListened(isInForeground)); // The report is heard while it covers this screen.
        if (isInForeground && !this.route.isCovered.value) return undefined;
        const letGo = video.hold();
        return () => {
          letGo();
          engine.restartCameraStream();
        };
      }),
      // Else they would steer the video alone: it would go on at once as after any interruption, or play under the report.
      this.mediaKeys.take({
        pause: flow.pause,
        // Earphones with a single button say "play" while nothing plays, and mean "pause" when that is a rest.
        play: () => (video.isResting ? flow.pause() : void flow.resume()),
      }),
    ];
  }

  onClose() {
    const { flow, video, camera, mainView, match, warmUp, knowledge, live, delivery } = this.parts;
    // The flow first: it keeps what the others know of the session. One that fails must not leave the camera on.
    for (const part of [flow, delivery, live, knowledge, warmUp, match, mainView, video, camera]) {
      attempt('PoseComparison', () => part.onClose());
    }
    void flow.archive.peek()?.letGo();
    for (const end of this.#endWatches) end();
  }
}
