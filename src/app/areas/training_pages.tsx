import { signal } from '@preact/signals';
import { fetchJson } from '../../backend/fetch_json';
import { CameraService } from '../../detection/camera_service';
import { DetectionEngine } from '../../detection/detection_engine';
import { MainViewAutoSwitcher } from '../../detection/main_view_auto_switcher';
import { MultiPlayerPreviewScorer } from '../../detection/multi_player_preview_scorer';
import { PosePreviewController } from '../../detection/pose_preview_controller';
import { PoseFollowAlongBgm } from '../../detection/pose_video_session';
import { PreviewReferencePoseSampler } from '../../detection/preview_reference_pose_sampler';
import { StartCountdownBeepPlayer } from '../../detection/start_countdown_beep_player';
import { translateWithParams } from '../../l10n/translate';
import { logDebug } from '../../platform/log';
import { webAppLifecycle } from '../../platform/web/app_lifecycle';
import { webCameras } from '../../platform/web/camera';
import { webClock as clock } from '../../platform/web/clock';
import { webMediaKeys } from '../../platform/web/media_keys';
import { webPictures } from '../../platform/web/pictures';
import { WebSoundPlayer } from '../../platform/web/sound_player';
import type { RouteProps } from '../../platform/web/stage';
import { webVideoStills } from '../../platform/web/video_stills';
import { UnifiedPoseComparison } from '../../pose/compare/unified_pose_comparison';
import { CoachPanel } from '../../screens/training/coach_panel';
import { KnowledgeCoach } from '../../screens/training/knowledge_coach';
import { KnowledgeWarmUp } from '../../screens/training/knowledge_warm_up';
import { type Lesson, type LessonArguments, readLesson } from '../../screens/training/lesson';
import { LessonVideo } from '../../screens/training/lesson_video';
import { LiveCoach } from '../../screens/training/live_coach';
import { MainView } from '../../screens/training/main_view';
import type { Phase } from '../../screens/training/phase';
import { ReportDelivery } from '../../screens/training/report/report_delivery';
import { SessionArchive } from '../../screens/training/report/session_archive';
import { SessionFlow } from '../../screens/training/session_flow';
import { TrainingCamera } from '../../screens/training/training_camera';
import { TrainingController, type TrainingParts } from '../../screens/training/training_controller';
import { TrainingPage } from '../../screens/training/training_page';
import { TwoPlayerMatch } from '../../screens/training/two_player_match';
import { VoiceControl } from '../../screens/training/voice_control';
import { CoachingSpeechService } from '../../speech/coaching_speech_service';
import { answerLanguage } from '../../voice/ai_question';
import { services } from '../services';
import {
  coachingCopy as copy,
  courseKnowledge,
  detection,
  poseVideos,
  reportUploads,
  spokenLines,
  trainingHistory,
  videoCache,
  voice,
  voiceWarmup,
} from '../training_services';
import { useController } from '../use_controller';
import { voiceAssistant } from '../voice_services';

// The report comes next. By then the connection may be gone, and an update may have taken this version's files along.
import('./history_pages').catch(() => {}); // Then the report's page offers another try.

export function Training({ route }: RouteProps<'/pose_comparison'>) {
  const training = useController(
    () => new TrainingController(assemble(route.arguments), webAppLifecycle, webMediaKeys, route),
  );
  useController(() => new VoiceControl(voiceAssistant, training.parts));
  return <TrainingPage training={training.parts} onExit={() => route.close()} />;
}

/** By itself, as it outlives the training: what it can see is kept in memory. */
const knowledgeOf = (lesson: Lesson) => async (id: string) =>
  id === lesson.id ? fetchJson(lesson.jsonUrl ?? '') : undefined;

/** From below to above: each part gets those that it calls. */
function assemble(given?: LessonArguments): TrainingParts {
  const { navigator, storage, user } = services;
  const lesson = readLesson(given);
  courseKnowledge.remoteLoader = knowledgeOf(lesson);

  const phase = signal<Phase>('idle');
  const cameras = new CameraService(webCameras, storage);
  const engine = new DetectionEngine(detection, cameras, copy, clock);
  const preview = new PosePreviewController(detection, cameras, clock);
  const camera = new TrainingCamera(cameras, preview, detection, engine, phase, clock);
  const video = new LessonVideo(lesson, videoCache, poseVideos, clock);
  const mainView = new MainView(engine, video, new MainViewAutoSwitcher(clock), copy, phase, clock);
  const scorer = new MultiPlayerPreviewScorer(engine.poseAssigner, new UnifiedPoseComparison(copy), playerLabel);
  const sampler = new PreviewReferencePoseSampler(clock);
  const match = new TwoPlayerMatch({ scorer, sampler, detection, camera, video, engine, phase, clock });

  const panel = new CoachPanel();
  const speech = new CoachingSpeechService(voice, spokenLines, clock);
  const shared = { lesson, engine, video, match, speech, panel, phase, lifecycle: webAppLifecycle, clock };
  const warmUp = new KnowledgeWarmUp(speech, spokenLines, phase, clock);
  const knowledge = new KnowledgeCoach({ ...shared, catalog: courseKnowledge, warmUp });
  const bgm = new PoseFollowAlongBgm();
  const live = new LiveCoach({ ...shared, knowledge, warmup: voiceWarmup, bgm, copy, storage });
  const askAi = () => {
    if (voiceAssistant.canUseReportAnalysis) return voiceAssistant.requestPoseCoaching;
    logDebug('PoseComparison', `the phone writes the report: ${voiceAssistant.describeDialogueCoachingGate}`);
    return undefined;
  };
  const language = () => answerLanguage(globalThis.navigator.language);
  const delivery = new ReportDelivery({ ...shared, navigator, askAi, answerLanguage: language });

  const beeps = new StartCountdownBeepPlayer(() => new WebSoundPlayer(), clock);
  const newArchive = () =>
    new SessionArchive(
      {
        lesson,
        history: trainingHistory,
        uploads: reportUploads,
        takeSnapshot: () => takeSnapshot(video),
        user,
        clock,
      },
      () => knowledge.knowledgeBase.peek(),
    );
  const flow = new SessionFlow({ ...shared, camera, knowledge, beeps, newArchive });
  return { lesson, flow, video, camera, engine, mainView, match, warmUp, knowledge, live, panel, delivery };
}

const playerLabel = (slot: number) => translateWithParams('pkPlayerLabel', { index: slot + 1 });

/** By their picture people tell their sessions apart. Many videos begin with black, and end with a logo or with sound alone. */
async function takeSnapshot({ path, positionMs, isCompleted }: LessonVideo) {
  const picture = await webVideoStills.at(path, (!isCompleted && positionMs) || 800);
  if (!picture) return undefined;
  const jpeg = await webPictures.toJpeg(picture, 0.8, 720);
  picture.close();
  return jpeg;
}
