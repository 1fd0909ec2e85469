import { signal } from '@preact/signals';
import { beforeEach, expect, test, vi } from 'vitest';
import type {
  TrainingAnalysisReport,
  TrainingAnalysisSegment,
  TrainingComparisonSample,
} from '../../pose/record/training_analysis';
import type { PoseVoiceCommand, PoseVoiceCommandHandler } from '../../voice/pose_voice_commands';
import type { VoiceAssistantService } from '../../voice/voice_assistant_service';
import type { Phase } from './phase';
import type { Measured } from './report/session_report';
import type { TrainingParts } from './training_controller';
import { VoiceControl } from './voice_control';

const phase = signal<Phase>('idle');
const latestSegment = signal<TrainingAnalysisSegment | undefined>(undefined);
const latestAdvice = signal<string | undefined>(undefined);
const latestSegmentSamples: TrainingComparisonSample[] = [];
const done: string[] = [];
const note = (name: string) => async (how?: unknown) => void done.push(how === undefined ? name : `${name} ${how}`);

const training = {
  lesson: { title: '热身', videoUrl: 'https://host/a.mp4' },
  flow: {
    phase,
    start: note('start'),
    resume: note('resume'),
    pause: note('pause'),
    end: ({ isRewound }: { isRewound: boolean }) => note('end')(isRewound ? 'rewound' : 'in place'),
    onMeasured: (_measured: Measured) => {},
  },
  video: { positionMs: 30_900, durationMs: 60_000 },
  camera: { isSkeletonShown: signal(true), switchLens: note('switch camera') },
  engine: { session: { latestSegment, latestAdvice, latestSegmentSamples } },
  mainView: { swap: note('swap') },
  live: { isEnabled: signal(false), setEnabled: note('coaching') },
} as unknown as TrainingParts;

const contextStore = {
  registerPoseTraining: vi.fn(),
  updateProgress: vi.fn(),
  updateLatestSegment: vi.fn(),
  updateLatestCompletedSegment: vi.fn(),
  updateLatestReport: vi.fn(),
};
const assistant = {
  contextStore,
  setPoseTrainingActive: vi.fn(),
  exitPoseTrainingMode: vi.fn(),
  poseVoiceCommandHandler: undefined as PoseVoiceCommandHandler | undefined,
};
let control: VoiceControl;

beforeEach(() => {
  vi.clearAllMocks();
  done.length = 0;
  control = new VoiceControl(assistant as unknown as VoiceAssistantService, training);
  control.onInit();
});

test.each<[PoseVoiceCommand, Phase, string | undefined, string]>([
  ['startDetection', 'idle', 'start', '开始跟练'],
  ['startDetection', 'paused', 'resume', '开始跟练'],
  ['pauseDetection', 'running', 'pause', '已暂停'],
  ['stopDetection', 'running', 'end in place', '已结束跟练'],
  ['enterFullscreen', 'running', undefined, '已全屏'],
  ['toggleCoachingAdvice', 'running', 'coaching true', '已切换教练建议'],
])('%s while %s', async (command, now, action, answer) => {
  phase.value = now;
  expect(await assistant.poseVoiceCommandHandler!(command)).toBe(answer);
  expect(done).toEqual(action ? [action] : []);
});

test('the AI learns of advice, of segments and of the report, but not of a match', () => {
  latestAdvice.value = '动起来';
  expect(contextStore.updateLatestSegment).toHaveBeenCalledWith(latestSegmentSamples, '动起来');
  const segment = { advice: '再蹲低一点' } as TrainingAnalysisSegment;
  latestSegment.value = segment;
  expect(contextStore.updateProgress).toHaveBeenCalledWith(30, 0.515);
  expect(contextStore.updateLatestCompletedSegment).toHaveBeenCalledWith(segment, '再蹲低一点');
  const report = {} as TrainingAnalysisReport;
  training.flow.onMeasured({ report, match: {} as Measured['match'], followedShare: 1 });
  expect(contextStore.updateLatestReport).not.toHaveBeenCalled();
  training.flow.onMeasured({ report, match: undefined, followedShare: 1 });
  expect(contextStore.updateLatestReport).toHaveBeenCalledWith(report);
  latestSegment.value = latestAdvice.value = undefined;
});

test('a lesson that closes late leaves the next one its voice', () => {
  const next = new VoiceControl(assistant as unknown as VoiceAssistantService, training);
  next.onInit();
  control.onClose();
  expect(assistant.exitPoseTrainingMode).not.toHaveBeenCalled();
  next.onClose();
  expect(assistant.exitPoseTrainingMode).toHaveBeenCalledOnce();
});
