import { afterEach, expect, test, vi } from 'vitest';
import { type DeviceModel, newDeviceModel } from '../backend/device_model';
import { locale } from '../l10n/translate';
import { Broadcast } from '../platform/broadcast';
import { FakeClock } from '../platform/fake/clock';
import { FakeSockets } from '../platform/fake/socket';
import { goodSample } from '../pose/record/training_sample.fixture';
import { CorvelVoiceSessionApi } from './corvel_voice_session_api';
import { ackFor } from './pose_voice_commands';
import { VoiceAssistantService } from './voice_assistant_service';

afterEach(() => void (locale.value = 'zh-CN'));

const rope = newDeviceModel({ localName: '智能跳绳', icon: '', blueNameTag: '', deviceEnum: 'rope' });

function open({ isGuest = false, devices = [] as DeviceModel[] } = {}) {
  const sockets = new FakeSockets();
  sockets.answer = (socket) => socket.accept();
  const clock = new FakeClock();
  const logouts = new Broadcast<void>();
  const user = {
    isGuest,
    userId: 7 as number | null,
    token: 'first' as string | null,
    onLogout: logouts.subscribe.bind(logouts),
  };
  const stopSpeaking = vi.fn();
  const coach = new VoiceAssistantService({
    user,
    api: new CorvelVoiceSessionApi(sockets.open, clock, { host: 'example.com', printsQuestions: false }),
    devices: () => devices,
    stopSpeaking,
    app: { id: 'com.example', version: '1.0.0' },
    clock,
  });
  const signOut = () => {
    Object.assign(user, { userId: null, token: null });
    logouts.add();
  };
  return { coach, sockets, clock, user, stopSpeaking, signOut };
}

const question = { instruction: 'Write', context: { language: 'zh', courseName: 'Squats', output_language: 'zh-CN' } };

/** Asks, and gives what was sent. */
async function ask({ coach, sockets, clock }: ReturnType<typeof open>) {
  void coach.requestPoseCoaching(question);
  await clock.advance(200);
  return JSON.parse(sockets.last.heard.at(-1)!).data;
}

test('the question brings what is known of the training, the coach and the device', async () => {
  locale.value = 'en';
  const bound = { ...rope, isBind: true, address: 'AA:BB', id: 3 };
  const opened = open({ devices: [rope, bound] });
  const { coach, sockets } = opened;
  coach.contextStore.registerPoseTraining('Warm-up', '');
  coach.contextStore.updateProgress(12, 0.5);
  const sent = await ask(opened);
  expect(sockets.last.address).toMatch(/&client_id=com\.example-android-1\.0\.0&.*&mac=AA%3ABB$/);
  expect(Object.entries(sent.context)).toEqual(
    Object.entries({
      videoTitle: 'Warm-up',
      progress: 0.5,
      elapsedSec: 12,
      language: 'en',
      courseName: 'Squats',
      output_language: 'zh-CN',
      coach: { name: 'Vemi', role: '健身教练', gender: 'female' },
      device: { mac: 'AA:BB', server_id: 3, category: '智能跳绳' },
    }),
  );
  expect(sent).toMatchObject({ language: 'en', locale: 'en', output_language: 'zh-CN', user_text: 'Write' });

  coach.deactivate();
  coach.setDeviceDetailActive(true, { deviceName: 'My rope' });
  expect((await ask(opened)).context.device).toEqual({ name: 'My rope' });
  coach.deactivate();
  coach.setDeviceDetailActive(false);
  expect((await ask(opened)).context.device).toMatchObject({ mac: 'AA:BB' });
});

test('a connection that is there hears of the scene first', async () => {
  const opened = open();
  const first = opened.coach.requestPoseCoaching(question);
  await opened.clock.advance(45_000);
  expect(await first).toBeUndefined();

  opened.coach.contextStore.updateLatestSegment([goodSample], '慢一点');
  opened.coach.contextStore.registerPoseTraining('热身', 'https://example.com/1.mp4');
  await ask(opened);
  expect(opened.sockets.all).toHaveLength(1);
  expect(opened.sockets.last.heard.map((text) => JSON.parse(text).type)).toEqual([
    'analyze',
    'scene_update',
    'analyze',
  ]);
  expect(JSON.parse(opened.sockets.last.heard[1]!).data).toMatchObject({
    scene: 'pose_training',
    context: { videoTitle: '热身', videoUrl: 'https://example.com/1.mp4', coach: { name: '小岚' } },
  });
});

test('a guest opens no connection', async () => {
  const { coach, sockets } = open({ isGuest: true });
  expect(await coach.requestPoseCoaching(question)).toBeUndefined();
  expect([coach.canUseReportAnalysis, coach.describeDialogueCoachingGate]).toEqual([false, 'guest_user']);
  expect(sockets.all).toEqual([]);
});

test.each(['opening', 'open'])('signing out while the connection is %s ends every question', async (state) => {
  const { coach, sockets, clock, user, signOut } = open();
  if (state === 'opening') sockets.answer = undefined;
  const answers = [coach.requestPoseCoaching(question), coach.requestPoseCoaching(question)];
  await clock.advance(0);
  signOut();
  expect(await Promise.all(answers)).toEqual([undefined, undefined]);
  expect([sockets.alive, clock.pending]).toEqual([[], 0]);

  Object.assign(user, { userId: 8, token: 'second' });
  sockets.answer = (socket) => socket.accept();
  void coach.requestPoseCoaching(question);
  await clock.advance(0);
  expect(sockets.last.address).toContain('user_token=second&');
  expect(sockets.last.heard).toHaveLength(1);
});

test('a question waits for the one before, but not for ever', async () => {
  const { coach, sockets, clock } = open();
  const answers = [coach.requestPoseCoaching(question), coach.requestPoseCoaching(question)];
  await clock.advance(40_000);
  const { id } = JSON.parse(sockets.last.heard[0]!);
  sockets.last.say({ type: 'analyze_result', data: { request_id: id, status: 'ok', text: 'Great job!' } });
  await clock.advance(5200);
  expect(await answers[1]).toBeUndefined();
  const retry = JSON.parse(sockets.last.heard[1]!);
  expect(retry.data.context).toMatchObject({ analyzeRetry: true, retryReason: 'english_free_text_under_zh' });

  sockets.last.say({ type: 'analyze_result', data: { request_id: retry.id, status: 'ok', text: '很好' } });
  expect(await answers[0]).toBe('很好');
  expect(sockets.last.heard).toHaveLength(2);
});

test('leaving the training forgets it, once', () => {
  const { coach, stopSpeaking } = open();
  coach.contextStore.registerPoseTraining('热身', '');
  coach.setPoseTrainingActive(true);
  coach.poseVoiceCommandHandler = async (command) => ackFor(command);
  coach.exitPoseTrainingMode();
  coach.exitPoseTrainingMode();
  expect([coach.contextStore.snapshot(), coach.poseVoiceCommandHandler]).toEqual([{}, undefined]);
  expect(stopSpeaking).toHaveBeenCalledOnce();
});
