import { signal } from '@preact/signals';
import { beforeEach, expect, test, vi } from 'vitest';
import { CameraService } from '../../detection/camera_service';
import { DetectionEngine } from '../../detection/detection_engine';
import { PoseDetectionService } from '../../detection/pose_detection_service';
import { PosePreviewController } from '../../detection/pose_preview_controller';
import { PoseVideos } from '../../detection/pose_video_session';
import { StartCountdownBeepPlayer } from '../../detection/start_countdown_beep_player';
import { wait } from '../../platform/clock';
import { FakeAudioPlayer } from '../../platform/fake/audio_player';
import { FakeCameras } from '../../platform/fake/camera';
import { FakeClock } from '../../platform/fake/clock';
import { MemoryDisk } from '../../platform/fake/memory_disk';
import { FakePoseDetector, standingPose } from '../../platform/fake/pose_detector';
import { FakeVideoPlayers } from '../../platform/fake/video_player';
import { StorageService } from '../../platform/storage_service';
import { LocalCoachingCopy } from '../../pose/coach/local_coaching_copy';
import { LessonVideo } from './lesson_video';
import type { Phase } from './phase';
import type { SessionArchive } from './report/session_archive';
import { SessionFlow } from './session_flow';
import { TrainingCamera } from './training_camera';

let clock: FakeClock;
let isInForeground = signal(true);
let cameras: FakeCameras;
let detector: FakePoseDetector;
let players: FakeVideoPlayers;
let beep: FakeAudioPlayer;
let engine: DetectionEngine;
let video: LessonVideo;
let camera: TrainingCamera;
let flow: SessionFlow;
let maySpeak: boolean;
/** What happens while the lesson is introduced. */
let introduce: () => Promise<void>;
const keep = vi.fn(async () => {});
const note = vi.fn(async () => {});
const finishMatch = vi.fn(() => undefined);

beforeEach(async () => {
  keep.mockClear();
  note.mockClear();
  clock = new FakeClock();
  isInForeground = signal(true);
  cameras = new FakeCameras();
  const service = new CameraService(cameras, await StorageService.open(new MemoryDisk()));
  detector = new FakePoseDetector();
  detector.camera = [standingPose()];
  const detection = new PoseDetectionService(() => detector, clock);
  engine = new DetectionEngine(detection, service, new LocalCoachingCopy(() => 0), clock);

  players = new FakeVideoPlayers();
  const lesson = { videoUrl: 'https://host/a.mp4', id: undefined, videoMd5: undefined };
  const data = { path: 'a.mp4', md5: '', size: 1, fromCache: true };
  const cache = { getOrDownload: async () => ({ ok: true, data }) as const };
  video = new LessonVideo(lesson, cache, new PoseVideos(players.open, clock), clock);
  await video.load();

  beep = new FakeAudioPlayer();
  const phase = signal<Phase>('idle');
  const preview = new PosePreviewController(detection, service, clock);
  camera = new TrainingCamera(service, preview, detection, engine, phase, clock);
  const step = async () => {};
  introduce = step;
  flow = new SessionFlow({
    phase,
    camera,
    video,
    engine,
    knowledge: { prepare: step, speakIntro: () => introduce(), end: step },
    match: { summary: undefined, finish: finishMatch },
    speech: {
      speak: async () => true,
      stop: () => {},
      resetSession: () => {},
      allowPlayback: () => (maySpeak = true),
      suppressPlayback: () => (maySpeak = false),
    },
    beeps: new StartCountdownBeepPlayer(() => beep, clock),
    clock,
    lifecycle: { isInForeground },
    newArchive: () => ({ keep, note }) as unknown as SessionArchive,
  });
});

async function film(milliseconds: number) {
  for (let ms = 0; ms < milliseconds; ms += 100) {
    cameras.shoot();
    await clock.advance(100);
    if (beep.isPlaying.value) beep.end();
  }
}
const state = () => [flow.phase.value, engine.isRunning, video.isPlaying];

async function startTraining() {
  void flow.start();
  await film(9000);
  expect(state()).toEqual(['running', true, true]);
}

test('from the tap to the running lesson', async () => {
  const seen: Phase[] = [];
  flow.phase.subscribe((phase) => void seen.push(phase));
  await startTraining();
  expect(seen).toEqual(['idle', 'scanning', 'preparing', 'briefing', 'countdown', 'running']);
  expect(beep.played.length).toBe(4);
});

test.each([0, 500, 1500, 3000, 4500, 6500, 7000])('cancelled after %d ms, and begun anew', async (ms) => {
  void flow.start();
  await film(ms);
  flow.cancel();
  const { length } = beep.played;
  await film(3000);
  expect([...state(), beep.played.length, keep.mock.calls.length]).toEqual(['idle', false, false, length, 0]);
  await startTraining();
});

test.each([0, 700, 2500, 5000])('a cancelled start of %d ms wakes up late and disturbs nothing', async (ms) => {
  let answer = () => {};
  cameras.ready = new Promise<void>((resolve) => (answer = resolve));
  void flow.start();
  if (ms) answer();
  await film(ms);
  void flow.start(); // A second tap.
  flow.cancel();
  const { length } = beep.played;
  void flow.start();
  answer();
  await film(9000);
  expect([...state(), cameras.on.size, beep.played.length - length]).toEqual(['running', true, true, 1, 4]);
});

test.each([
  ['camera', () => (cameras.refusal = 'denied'), 0],
  ['detector', () => (detector.answer = Promise.reject(new Error('no detector'))), 1],
])('without a %s the screen is free again, and shows what the camera sees', async (_, refuse, shown) => {
  void refuse();
  detector.answer.catch(() => {});
  void flow.start();
  await film(500);
  expect([...state(), cameras.on.size]).toEqual(['idle', false, false, shown]);
});

test('paused, resumed and ended: kept once, the camera is off, and the next one can begin', async () => {
  const told = vi.fn();
  flow.onEnded = told;
  detector.video = () => [standingPose()];
  await startTraining();
  await film(3000);
  flow.toggle();
  expect(state()).toEqual(['paused', false, false]);
  flow.toggle();
  await film(300);
  expect([...state(), maySpeak]).toEqual(['running', true, true, true]);

  void flow.end();
  void flow.end();
  await film(300);
  expect([...state(), cameras.on.size]).toEqual(['ended', false, false, 0]);
  expect(keep.mock.calls).toEqual([
    [expect.objectContaining({ report: expect.objectContaining({ hasComparableData: true }) })],
  ]);
  expect(told).toHaveBeenCalledOnce();
  await startTraining();
});

test.each([
  ['camera', () => cameras.on.forEach((one) => one.takeAway())],
  ['video', () => players.opened.at(-1)!.change({ hasFailed: true, positionMs: 20_000 })],
])('the %s is gone in the middle: the training waits, and goes on where it was', async (_, takeAway) => {
  await startTraining();
  takeAway();
  expect(state()).toEqual(['paused', false, false]);
  flow.toggle();
  await film(300);
  expect([...state(), cameras.on.size]).toEqual(['running', true, true, 1]);
  if (players.opened.length > 1) expect(video.positionMs).toBe(20_000);
});

test.each([
  ['scan', 500, 'scanning', 0],
  ['briefing', 3000, 'briefing', 2],
  ['countdown', 6000, 'countdown', 2],
  ['introduction', 7500, 'countdown', 0],
])('a phone that is locked during the %s is silent, and people are counted in when they are back', async (...step) => {
  const [, ms, phase, secondsLeft] = step;
  introduce = () => wait(clock, 1000);
  void flow.start();
  await film(ms);
  expect([flow.phase.value, flow.secondsLeft.value]).toEqual([phase, secondsLeft]);
  isInForeground.value = false;
  const { length } = beep.played;
  await film(20_000);
  expect([engine.isRunning, beep.played.length]).toEqual([false, length]);
  isInForeground.value = true;
  await film(9000);
  expect([...state(), beep.played.length - length]).toEqual(['running', true, true, 4]);
});

test('who closes the scan while the camera still opens begins at once, too', async () => {
  detector.camera = [];
  cameras.ready = new Promise((resolve) => clock.after(1000, () => resolve(undefined)));
  void flow.start();
  await film(500);
  camera.skipScan();
  await film(1000);
  expect(flow.phase.value).toBe('briefing');
});

test('the camera is taken away while the person steps back: the start is given up', async () => {
  detector.camera = [];
  void flow.start();
  await film(500);
  cameras.refusal = 'failed';
  cameras.on.forEach((one) => one.takeAway());
  await film(100);
  expect(state()).toEqual(['idle', false, false]);
});

test('a training is noted every minute while it plays, and when the app goes to the background', async () => {
  const lookAway = () => {
    isInForeground.value = false;
    isInForeground.value = true;
  };
  lookAway();
  await startTraining();
  expect(note).not.toHaveBeenCalled();
  await film(60_000);
  expect(note).toHaveBeenCalledTimes(1);
  const letGo = video.hold();
  lookAway();
  await clock.advance(3_600_000);
  letGo();
  flow.pause();
  lookAway();
  await clock.advance(3_600_000);
  expect(note).toHaveBeenCalledTimes(3);
  await flow.end();
  lookAway();
  await clock.advance(60_000);
  expect([note.mock.calls.length, keep.mock.calls.length]).toEqual([3, 1]);
});

test('another lens in the middle of a training doesn’t pause it', async () => {
  await startTraining();
  const seen: Phase[] = [];
  flow.phase.subscribe((phase) => void seen.push(phase));
  await camera.switchLens();
  await film(300);
  expect([seen, cameras.on.size, camera.service.lensDirection]).toEqual([['running'], 1, 'back']);
});

test('a phone without another lens forgets nobody', async () => {
  cameras.devices.shift();
  await startTraining();
  await camera.switchLens();
  expect(engine.session!.latestUserPose).toBeDefined();
});

test('a step of the end that fails costs neither the report nor leaves the camera on', async () => {
  await startTraining();
  finishMatch.mockImplementationOnce(() => {
    throw new Error('no scores');
  });
  flow.onMeasured = () => {
    throw new Error('no AI');
  };
  await flow.end();
  expect([...state(), cameras.on.size]).toEqual(['ended', false, false, 0]);
  expect(keep.mock.calls).toEqual([[expect.objectContaining({ match: undefined })]]);
});

test('left before the next countdown ends: the session before is kept once', async () => {
  await startTraining();
  await flow.end();
  void flow.start();
  await film(5000);
  expect(flow.phase.value).toBe('countdown');
  flow.onClose();
  expect(keep).toHaveBeenCalledOnce();
});

test('ended while it resumes: nothing starts again', async () => {
  await startTraining();
  flow.pause();
  void flow.resume();
  void flow.end();
  await film(1000);
  expect([...state(), cameras.on.size]).toEqual(['ended', false, false, 0]);
});

test('the end of the video ends the session; leaving keeps it', async () => {
  await startTraining();
  players.opened[0]!.change({ hasEnded: true, isPlaying: false, positionMs: 60_000 });
  await film(100);
  expect(flow.phase.value).toBe('ended');

  players.opened[0]!.change({ hasEnded: false });
  await startTraining();
  finishMatch.mockImplementationOnce(() => ({ isLive: engine.isRunning }) as never);
  flow.onClose();
  flow.onClose();
  expect([...state(), keep.mock.calls.length]).toEqual(['idle', false, false, 2]);
  // Once the engine has stopped, both players would count as gone.
  expect(keep).toHaveBeenLastCalledWith(expect.objectContaining({ match: { isLive: true } }));
});
