import { effect } from '@preact/signals';
import type { DetectionEngine } from '../../detection/detection_engine';
import type { AppLifecycle } from '../../platform/app_lifecycle';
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
  #endWatch = () => {};

  constructor(
    readonly parts: TrainingParts,
    private readonly lifecycle: AppLifecycle,
    private readonly route: Pick<Route, 'isCovered'>,
  ) {}

  onInit() {
    const { flow, video, camera, engine, knowledge, delivery } = this.parts;
    const { isUserMissing, isUserStill } = engine.display;
    video.isFollowed = () => engine.isRunning && !isUserMissing.peek() && !isUserStill.peek();
    flow.onEnded = delivery.deliver;
    void video.load();
    void camera.showPreview();
    void knowledge.load();
    this.#endWatch = effect(() => {
      if (this.lifecycle.isInForeground.value && !this.route.isCovered.value) return undefined;
      const letGo = video.hold();
      return () => {
        letGo();
        engine.restartCameraStream();
      };
    });
  }

  onClose() {
    const { flow, video, camera, mainView, match, warmUp, knowledge, live, delivery } = this.parts;
    flow.onClose(); // First: it keeps what the others know of the session.
    this.#endWatch();
    for (const part of [delivery, live, knowledge, warmUp, match, mainView, video]) part.onClose();
    camera.close();
  }
}
