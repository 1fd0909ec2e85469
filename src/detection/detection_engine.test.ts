import { assert, beforeEach, expect, test } from 'vitest';
import { locale, translate } from '../l10n/translate';
import { FakeCameras } from '../platform/fake/camera';
import { FakeClock } from '../platform/fake/clock';
import { MemoryDisk } from '../platform/fake/memory_disk';
import { FakePoseDetector, standingPose } from '../platform/fake/pose_detector';
import type { DetectedPose } from '../platform/pose_detector';
import { StorageService } from '../platform/storage_service';
import { LocalCoachingCopy } from '../pose/coach/local_coaching_copy';
import { PoseActionTimeline } from '../pose/course/pose_action_timeline';
import { poseLandmarkTypes } from '../pose/pose_data';
import { durationOf } from '../pose/record/training_analysis';
import { CameraService } from './camera_service';
import { DetectionEngine } from './detection_engine';
import { PoseDetectionService } from './pose_detection_service';
import type { VideoPlaybackHandle } from './pose_video_session';

/** One who lifts the arms to the side or bends the knees, from 0 to 1. */
function figure({ x = 0.5, arms = 0, knees = 0 }): DetectedPose {
  const { score, landmarks } = standingPose({ x });
  const angle = arms * Math.PI;
  return {
    score,
    landmarks: landmarks.map((landmark, index) => {
      const isArm = index >= 13 && index <= 22;
      const length = isArm ? landmark.y - 0.28 : 0;
      const side = Math.sign(landmark.x - x);
      const kneeWay = index === 25 || index === 26 ? 0.06 * knees : 0;
      return {
        ...landmark,
        x: landmark.x + side * (length * Math.sin(angle) * 1.3 + kneeWay),
        y: landmark.y + length * (Math.cos(angle) - 1) + (index <= 24 ? 0.14 * knees : kneeWay),
      };
    }),
  };
}
/** Up and down again every four seconds. */
const wave = (ms: number) => (1 - Math.cos((ms / 2000) * Math.PI)) / 2;
const raise = (ms: number) => figure({ arms: wave(ms) });
const squat = (ms: number) => figure({ knees: wave(ms) });

let clock: FakeClock;
/** How far the person has set back the phone's clock. */
let setBackMs: number;
let cameras: FakeCameras;
let camera: CameraService;
let detectors: FakePoseDetector[];
/** What goes wrong when the video is to play. */
let playing: Promise<void>;
let video: { -readonly [Key in keyof VideoPlaybackHandle]: VideoPlaybackHandle[Key] };
let engine: DetectionEngine;

beforeEach(async () => {
  locale.value = 'en';
  clock = new FakeClock();
  setBackMs = 0;
  const phoneClock = { ...clock, now: () => clock.now() - setBackMs };
  cameras = new FakeCameras();
  camera = new CameraService(cameras, await StorageService.open(new MemoryDisk()));
  await camera.initialize();
  detectors = [];
  const service = new PoseDetectionService(() => {
    const detector = new FakePoseDetector();
    detector.video = (ms) => [raise(ms)];
    detectors.push(detector);
    return detector;
  }, phoneClock);
  playing = Promise.resolve();
  video = {
    positionMs: 0,
    durationMs: 120_000,
    isPlaying: false,
    isResting: false,
    async play() {
      await playing;
      this.isPlaying = true;
    },
    pause() {
      this.isPlaying = false;
    },
  };
  engine = new DetectionEngine(service, camera, new LocalCoachingCopy(() => 0), phoneClock);
});

/** Shows these people to the camera for a while. */
async function film(seconds: number, people: (ms: number) => DetectedPose[]) {
  for (let ms = 0; ms < seconds * 1000; ms += 70) {
    await clock.advance(70);
    if (video.isPlaying) video.positionMs += 70;
    for (const detector of detectors) detector.camera = people(video.positionMs);
    cameras.shoot();
  }
  await clock.advance(0);
}
const score = () => engine.session?.latestResult?.similarityScore;
const advice = () => engine.session?.latestResult?.suggestions[0];

test('whoever moves along scores, whoever stands still or does something else soon no longer', async () => {
  await engine.start(video, 'lesson.mp4');
  await film(10, (ms) => [raise(ms - 700)]);
  expect(score()).toBeGreaterThan(0.8);
  expect(engine.session!.isUserStill).toBe(false);

  await film(6, () => [figure({})]);
  expect(score()).toBe(0);
  expect(engine.session!.isUserStill).toBe(true);
  expect(engine.session!.latestResult!.bestFrameSimilarity).toBe(0); // Though the coach stands there, too, now and then.
  expect(engine.session!.latestAdvice.value).toBe(translate('coachingNoValidMotion'));

  await film(7, (ms) => [raise(ms - 700)]);
  expect(score()).toBeGreaterThan(0.75);
  await film(7, (ms) => [squat(ms)]);
  expect(score()).toBe(0);

  const report = engine.stop();
  expect(report!.segments).toHaveLength(4);
  expect(report!.samples.filter(({ userStill }) => userStill).length).toBeGreaterThan(15);
});

test('a partner who was found in the place of the person is soon left for them', async () => {
  await engine.start(video, 'lesson.mp4');
  const detector = detectors[0]!;
  const look = detector.processFrame.bind(detector);
  let followed = 0;
  let looksPast = 0;
  // As the real one does, it keeps to whom it has found, and always chooses the same one first.
  detector.processFrame = async (frame, hidden) => {
    const found = await look(frame);
    const isHidden = ({ landmarks: [nose] }: DetectedPose) =>
      hidden !== undefined && nose!.x > hidden.x && nose!.x < hidden.x + hidden.width;
    if (hidden) looksPast++;
    if (!found.poses[followed] || isHidden(found.poses[followed]!)) {
      followed = found.poses.findIndex((pose) => !isHidden(pose));
    }
    return { ...found, poses: found.poses.slice(followed, followed + 1) };
  };
  const partner = figure({ x: 0.8 });
  await film(15, (ms) => [partner, figure({ x: 0.3, arms: wave(ms - 700) })]);
  expect(score()).toBeGreaterThan(0.75);

  detector.video = (ms) => [squat(ms)];
  looksPast = 0;
  await film(10, (ms) => [partner, figure({ x: 0.3, arms: wave(ms) })]);
  expect(looksPast).toBe(0); // Who does something else, however badly, isn't taken for another.
});

/** As if these landmarks were out of the picture. */
const without = (joints: RegExp, pose: DetectedPose): DetectedPose => ({
  ...pose,
  landmarks: pose.landmarks.map((one, index) =>
    joints.test(poseLandmarkTypes[index]!) ? { ...one, visibility: 0.1 } : one,
  ),
});

test.each<[string, (ms: number) => DetectedPose, (ms: number) => DetectedPose, boolean]>([
  [
    'squats score if only the thighs are in view',
    squat,
    (ms) => without(/Knee|Ankle|Heel|Foot/, squat(ms - 700)),
    true,
  ],
  ['raised arms score without their hands', raise, (ms) => without(/Wrist|Pinky|Index|Thumb/, raise(ms - 700)), true],
  ['small squats score, though late', squat, (ms) => figure({ knees: 0.6 * wave(ms - 1800) }), true],
  ['people who are slower score', (ms) => raise(3 * ms), (ms) => raise(2 * ms), true],
  ['people who are far behind score', (ms) => raise(0.8 * ms), (ms) => raise(0.8 * (ms - 2500)), true],
  [
    'a cut after which the coach stands elsewhere costs nothing',
    (ms) => figure({ x: (ms + 2000) % 10_000 < 5000 ? 0.35 : 0.65, knees: wave(ms) }),
    (ms) => squat(ms - 700),
    true,
  ],
  [
    'nor does one while the coach stands there',
    (ms) => figure({ x: ms < 16_500 ? 0.35 : 0.65 }),
    () => figure({}),
    true,
  ],
  ['steps from side to side are no squats', squat, (ms) => figure({ x: 0.4 + 0.2 * wave(ms) }), false],
  ['raised arms are no squats', squat, raise, false],
])('%s', async (_, coach, person, follows) => {
  await engine.start(video, 'lesson.mp4');
  detectors[0]!.video = (ms) => [coach(ms)];
  await film(20, (ms) => [person(ms)]);
  // Nobody who moves is told not to stand there.
  expect([engine.session!.isUserStill, score()! > 0.75]).toEqual([false, follows]);
});

/** Raises the arms after three seconds and keeps them up. */
const thenHeld = (ms: number) => raise(Math.min(Math.max(0, ms - 3000), 2000));

test('while the coach keeps the arms up, whoever does so scores, and whoever stands there soon no longer', async () => {
  await engine.start(video, 'lesson.mp4');
  detectors[0]!.video = (ms) => [thenHeld(ms)];
  await film(20, (ms) => [thenHeld(ms - 700)]);
  expect([engine.session!.isUserStill, score()! > 0.9]).toEqual([false, true]);
  await film(5, () => [figure({})]);
  expect([engine.session!.isUserStill, score()]).toEqual([true, 0]);
});

test('whoever goes into a held position in step with the coach is never told to move', async () => {
  const told = new Set<string | undefined>();
  await engine.start(video, 'lesson.mp4');
  detectors[0]!.video = (ms) => [thenHeld(ms)];
  await film(12, (ms) => (told.add(advice()), [thenHeld(ms)]));
  expect(told).not.toContain(translate('coachingCommandMove'));
});

test('whoever stands there with the coach, or does something else, is neither still nor moving along', async () => {
  const seen = () => [engine.session!.isUserStill, engine.session!.isUserMoving];
  await engine.start(video, 'lesson.mp4');
  detectors[0]!.video = (ms) => [raise(ms < 12_000 ? ms : 0)];
  await film(12, () => [figure({})]);
  expect(seen()).toEqual([true, false]);
  await film(8, () => [figure({})]);
  expect(seen()).toEqual([false, false]);
  detectors[0]!.video = (ms) => [raise(ms)];
  await film(10, (ms) => [raise(ms - 700)]);
  expect(seen()).toEqual([false, true]);
  detectors[0]!.video = (ms) => [squat(ms)];
  await film(10, (ms) => [raise(ms)]);
  expect(seen()).toEqual([false, false]);
});

test('whoever shifts their weight from foot to foot is told to move, and never in between that all is well', async () => {
  const still: boolean[] = [];
  await engine.start(video, 'lesson.mp4');
  await film(30, (ms) => (still.push(engine.session!.isUserStill), [figure({ x: 0.5 + 0.22 * wave(ms) })]));
  expect(still.filter((isStill, index) => isStill !== (still[index - 1] ?? false))).toEqual([true]);
});

test.each([5, 0.5])('whoever keeps up is active all the time, also far away: speed %d', async (speed) => {
  const move = (ms: number) => raise(speed * ms);
  const farAway = (pose: DetectedPose): DetectedPose => ({
    ...pose,
    landmarks: pose.landmarks.map((one) => ({ ...one, x: 0.3 + 0.4 * one.x, y: 0.3 + 0.4 * one.y })),
  });
  await engine.start(video, 'lesson.mp4');
  detectors[0]!.video = (ms) => [move(ms)];
  await film(20, (ms) => [farAway(move(ms - 700))]);
  expect(engine.stop()!.activeRatio).toBeGreaterThan(0.9);
});

test('whoever stood there with the coach, and then does something else, is never told to move', async () => {
  const told = new Set<unknown>();
  await engine.start(video, 'lesson.mp4');
  detectors[0]!.video = (ms) => [squat(Math.max(0, ms - 12_000))];
  await film(25, (ms) => (told.add(engine.session!.isUserStill), [raise(Math.max(0, ms - 14_400))]));
  expect([...told, score()! > 0.2]).toEqual([false, true]);
});

test('whoever does something else has no more for it when they come back into view', async () => {
  const scores: number[] = [];
  await engine.start(video, 'lesson.mp4');
  detectors[0]!.video = (ms) => [squat(ms)];
  await film(15, (ms) => [raise(ms)]);
  await film(4, () => []);
  await film(5, (ms) => (scores.push(score()!), [raise(ms)]));
  expect(Math.max(...scores)).toBeLessThan(0.4);
});

test.each([
  ['moves the hands a little', (ms: number) => figure({ arms: 0.15 * wave(ms) }), true],
  ['raises the arms', raise, false],
  ['holds a position', thenHeld, false],
])('whether a coach who %s may be explaining something', async (_, coach, isUserListening) => {
  await engine.start(video, 'lesson.mp4');
  detectors[0]!.video = (ms) => [coach(ms)];
  await film(15, () => [figure({})]);
  expect([engine.session!.isUserStill, engine.session!.isUserListening]).toEqual([true, isUserListening]);
});

test('two people who listen to the coach are told from two who stand there', async () => {
  const listeners = [0.25, 0.75].map((x) => figure({ x }));
  engine.playerCount = 2;
  await engine.start(video, 'lesson.mp4');
  detectors[0]!.video = (ms) => [figure({ arms: 0.15 * wave(ms) })];
  // Now one of them is seen more clearly, now the other.
  await film(15, (ms) =>
    listeners.map((one, slot) => ({ ...one, score: Math.floor(ms / 500) % 2 === slot ? 0.9 : 0.8 })),
  );
  expect([engine.session!.isUserStill, engine.session!.isUserListening]).toEqual([true, true]);
});

test('a coach who pauses between two gestures may go on explaining, but whoever moves then doesn’t just listen', async () => {
  const seen = new Set<unknown>();
  await engine.start(video, 'lesson.mp4');
  detectors[0]!.video = (ms) => [figure({ arms: ms % 8000 < 4000 ? 0.15 * wave(ms) : 0 })];
  await film(8, () => [figure({})]);
  await film(24, () => (seen.add(engine.session!.isUserListening), [figure({})]));
  expect([...seen]).toEqual([true]);
  await film(12, (ms) => [raise(ms)]);
  expect(engine.session!.isUserListening).toBe(false);
});

test('small movements count if the coach makes no larger ones', async () => {
  const little = (ms: number) => [figure({ arms: 0.15 * wave(ms) })];
  await engine.start(video, 'lesson.mp4');
  detectors[0]!.video = little;
  await film(10, (ms) => little(ms - 700));
  expect([engine.session!.isUserStill, score()! > 0.9]).toEqual([false, true]);
  await film(7, () => [figure({})]);
  expect(score()).toBe(0);
});

test('the video is looked at again and again while it plays, and at most once while it stands', async () => {
  const looks: number[] = [];
  await engine.start(video, 'lesson.mp4');
  detectors[0]!.video = (ms) => (looks.push(ms), [raise(ms)]);
  await film(7, (ms) => [raise(ms)]);
  expect(looks.length).toBeGreaterThanOrEqual(6);

  video.pause();
  const before = looks.length;
  await film(5, (ms) => [raise(ms)]);
  expect(looks.length).toBeLessThanOrEqual(before + 1);
  expect(engine.session!.reference.latest!.videoTimeMs).toBe(video.positionMs);
});

test('a video that stands on a picture without a coach is looked at once', async () => {
  let looks = 0;
  await engine.start(video, 'lesson.mp4');
  detectors[0]!.video = () => (looks++, []);
  await film(2, () => []);
  video.pause();
  const before = looks;
  await film(5, () => []);
  expect(looks).toBeLessThanOrEqual(before + 1);
});

test('a phone that is slow to look at the video has as much time for the person', async () => {
  const looks: number[] = [];
  await engine.start(video, 'lesson.mp4');
  await film(1, () => []);
  detectors[0]!.video = (ms) => (looks.push(ms), []);
  const detect = detectors[0]!.detectPoseAtVideoTime.bind(detectors[0]);
  detectors[0]!.detectPoseAtVideoTime = async (path, ms) => {
    await new Promise<void>((resolve) => clock.after(2000, resolve));
    return detect(path, ms);
  };
  await film(13, () => []);
  expect(looks).toHaveLength(3);
});

test('whoever draws the poses may fail, and the training goes on', async () => {
  await engine.start(video, 'lesson.mp4');
  await film(3, (ms) => [raise(ms)]);
  const { value: before } = engine.display.targetPose;
  const end = engine.display.targetPose.subscribe((pose) => assert(pose === before));
  await film(3, (ms) => [raise(ms)]);
  end();
  expect(video.positionMs - engine.session!.reference.latest!.videoTimeMs!).toBeLessThan(700);
  expect(clock.now() - engine.session!.lastComparisonAt).toBeLessThan(500);
});

test('two people are told apart and both are there to be scored', async () => {
  engine.playerCount = 2;
  await engine.start(video, 'lesson.mp4');
  await film(4, (ms) => [figure({ x: 0.75 }), figure({ x: 0.25, arms: wave(ms) })]);
  expect(detectors[0]!.config!.maxPoses).toBe(2);
  const places = engine.poseAssigner.lastSnapshots.map(({ pose }) => Math.round(pose!.landmarks[0]!.x));
  expect(places).toEqual([360, 120]); // The front camera's picture is shown mirrored.

  await film(1, () => []);
  expect(engine.poseAssigner.lastSnapshots.map(({ pose }) => pose)).toEqual([undefined, undefined]);

  await film(1, () => [figure({ x: 0.75 }), figure({ x: 0.25 })]);
  await camera.switchCamera();
  expect(engine.poseAssigner.lastSnapshots.map(({ pose }) => pose)).toEqual([undefined, undefined]);
});

test('two people may stand further away than one alone', async () => {
  const smaller = (pose: DetectedPose): DetectedPose => ({
    ...pose,
    landmarks: pose.landmarks.map((one) => ({ ...one, x: 0.46 * one.x, y: 0.46 * one.y })),
  });
  engine.playerCount = 2;
  await engine.start(video, 'lesson.mp4');
  await film(9, () => [smaller(figure({ x: 0.5 })), smaller(figure({ x: 1.5 }))]);
  expect([engine.session!.isUserMissing, engine.session!.playerShares.length]).toEqual([false, 2]);
});

test('of two people, only who moves along keeps the score, and nobody is judged while the video waits', async () => {
  engine.playerCount = 2;
  const standing = figure({ x: 0.75 });
  await engine.start(video, 'lesson.mp4');
  await film(12, (ms) => [standing, figure({ x: 0.25, arms: wave(ms - 700) })]);
  expect([engine.session!.playerShares, engine.session!.isUserStill]).toEqual([[0, 1], false]);
  await film(12, () => [standing, figure({ x: 0.25 })]);
  expect([engine.session!.playerShares, engine.session!.isUserStill]).toEqual([[0, 0], true]);
  video.pause();
  await film(1, () => [standing, figure({ x: 0.25 })]);
  expect([engine.session!.playerShares, engine.session!.isUserStill]).toEqual([[], false]);
});

test('nobody is called on to move because the one who does is missed for a moment', async () => {
  const standing = figure({ x: 0.75 });
  engine.playerCount = 2;
  await engine.start(video, 'lesson.mp4');
  await film(12, (ms) => [standing, figure({ x: 0.25, arms: wave(ms - 700) })]);
  await film(1, () => [standing]);
  expect(engine.session!.isUserStill).toBe(false);
  await film(2, () => [standing]);
  expect(engine.session!.isUserStill).toBe(true);
});

test('two people who both follow are praised, whichever of them is seen more clearly', async () => {
  engine.playerCount = 2;
  await engine.start(video, 'lesson.mp4');
  await film(18, (ms) =>
    [0.25, 0.75].map((x, slot) => ({
      ...figure({ x, arms: wave(ms - 700) }),
      score: Math.floor(ms / 500) % 2 === slot ? 0.9 : 0.8,
    })),
  );
  expect(engine.session!.latestAdvice.value).toBe(translate('coachingMatchGreat'));
});

test('someone who leaves the picture, or is only half in it, is told after a while', async () => {
  const half = standingPose();
  half.landmarks.forEach((landmark, index) => (landmark.visibility = index < 23 ? 0.9 : 0.1));
  await engine.start(video, 'lesson.mp4');
  for (const people of [[], [half]]) {
    await film(6, (ms) => [raise(ms)]);
    await film(1.9, () => people);
    expect(score()).toBeGreaterThan(0);
    await film(1, () => people);
    expect([advice(), score()]).toEqual([translate('coachingNoUserDetected'), 0]);
    expect([engine.session!.isUserMissing, engine.display.userPose.value]).toEqual([true, undefined]);
    expect(engine.display.isUserMissing.value).toBe(true);
    await film(0.5, (ms) => [raise(ms - 700)]);
    expect(score()).toBeGreaterThan(0.9); // They follow the coach of a moment ago, as before.
  }
});

const rest = new PoseActionTimeline('', [
  { actionGroupIds: [], startMs: 0, endMs: 6000, label: 'raise', compare: true },
  { actionGroupIds: [], startMs: 6000, endMs: 40_000, label: 'rest', compare: false },
]);

test.each<[string, () => unknown]>([
  ['a rest in the lesson', () => (engine.actionTimeline = rest)],
  ['a video that waits while the coach explains something', () => video.pause()],
])('%s leaves the score alone, and nobody takes it for a fault', async (_, begins) => {
  await engine.start(video, 'lesson.mp4');
  await film(6, (ms) => [raise(ms)]);
  begins();
  const before = engine.session!.latestResult;
  await film(30, () => [figure({})]);
  expect(engine.session!.latestResult).toBe(before);
  expect(engine.session!.isUserStill).toBe(false);
  expect(detectors).toHaveLength(1);
});

test.each<[string, { isFree?: boolean; wait?: () => void }]>([
  ['a part in which nothing is compared', { isFree: true }],
  ['a line that holds the video', { wait: () => video.pause() }],
  ['their own pause', { wait: () => engine.pause() }],
])('after %s, nobody is asked for what the coach did before', async (_, { isFree = false, wait }) => {
  const coach = (ms: number) => (ms < 12_000 ? raise(ms) : squat(Math.max(0, ms - 13_000)));
  const part = { actionGroupIds: [], label: '' };
  engine.actionTimeline = new PoseActionTimeline('', [
    { ...part, startMs: 0, endMs: 12_000, compare: !isFree },
    { ...part, startMs: 12_000, endMs: 40_000, compare: true },
  ]);
  await engine.start(video, 'lesson.mp4');
  detectors[0]!.video = (ms) => [coach(ms)];
  await film(12, (ms) => [isFree ? figure({}) : coach(ms - 700)]);
  if (wait) {
    wait();
    await film(4, () => [figure({})]);
    await engine.start(video, 'lesson.mp4');
    await video.play();
  }
  const told = new Set<unknown>();
  await film(8, (ms) => (told.add(advice()).add(engine.session!.isUserStill), [coach(Math.max(12_000, ms - 700))]));
  expect([told.has(true), told.has(translate('coachingCommandMove'))]).toEqual([false, false]);
});

test('after a rest whose pictures are left out, people may begin late', async () => {
  const told = new Set<unknown>();
  await engine.start(video, 'lesson.mp4');
  await film(12.5, (ms) => [raise(ms - 700)]);
  video.pause();
  await film(8, () => [figure({})]);
  video.positionMs = 20_000;
  await video.play();
  await film(8, (ms) => (told.add(engine.session!.isUserStill), [raise(Math.max(20_000, ms - 1500))]));
  expect([...told]).toEqual([false]);
});

/** By how many degrees the joint is off that is off most, while people aren't told to move. */
function furthestOff() {
  const { isUserStill, latestResult } = engine.session!;
  return isUserStill ? 0 : Math.max(0, ...Object.values(latestResult?.jointAnglesDifference ?? {}).map(Math.abs));
}

test('whoever stood still and follows again is not corrected for having stood there', async () => {
  const off: number[] = [];
  await engine.start(video, 'lesson.mp4');
  await film(12, () => [figure({})]);
  expect(engine.session!.isUserStill).toBe(true);
  await film(6, (ms) => (off.push(furthestOff()), [raise(ms - 700)]));
  expect(Math.max(...off)).toBeLessThan(30);
});

test.each<[string, () => unknown]>([
  ['a pause', () => engine.pause()],
  ['a line that holds the video', () => video.pause()],
])('whoever stood still before %s, and follows after it, scores at once', async (_, wait) => {
  await engine.start(video, 'lesson.mp4');
  await film(12, () => [figure({})]);
  wait();
  await film(2, () => [figure({})]);
  await engine.start(video, 'lesson.mp4');
  await video.play();
  await film(2.5, (ms) => [raise(ms - 700)]);
  expect([engine.session!.isUserStill, score()! > 0.8, furthestOff() < 20]).toEqual([false, true, true]);
});

test.each([
  ['', 12, 1],
  [' while the coach slowly turns round', 15.5, 0.5],
])(
  'whoever stood still before a line that holds the video, and stands there after it, has no score%s',
  async (_, seconds, speed) => {
    const scores: number[] = [];
    await engine.start(video, 'lesson.mp4');
    detectors[0]!.video = (ms) => [raise(speed * ms)];
    await film(seconds, () => [figure({})]);
    video.pause();
    await film(5, () => [figure({})]);
    await video.play();
    await film(5, () => (scores.push(score()!), [figure({})]));
    expect(Math.max(...scores)).toBe(0);
  },
);

test('while the video shows no coach, nobody has to move, and whoever goes on with the coach scores at once', async () => {
  const told = new Set<unknown>();
  await engine.start(video, 'lesson.mp4');
  detectors[0]!.video = (ms) => (ms > 12_000 && ms < 22_000 ? [] : [raise(ms)]);
  await film(12.7, (ms) => [raise(ms - 700)]);
  await film(9.3, () => (told.add(engine.session!.isUserStill), [figure({})]));
  await film(2.5, (ms) => [raise(ms - 700)]);
  expect([[...told], score()! > 0.7]).toEqual([[false], true]);
});

test.each<[string, () => unknown]>([
  ['the video shows no coach', () => (detectors[0]!.video = () => [])],
  ['the lesson rests', () => (engine.actionTimeline = rest)],
])('whoever only moved their hands is not taken to follow once %s', async (_, change) => {
  const fidget = (ms: number) => [figure({ arms: 0.2 * wave(ms / 2) })];
  const seen = () => [engine.session!.isUserStill, engine.session!.isUserMoving];
  await engine.start(video, 'lesson.mp4');
  await film(15, fidget);
  expect(seen()).toEqual([true, false]);
  change();
  await film(6, fidget);
  expect(seen()).toEqual([false, false]);
});

test('whoever rests with the coach is not told to move by a slow phone, which looks at the coach every 2.4 s', async () => {
  const told = new Set<unknown>();
  await engine.start(video, 'lesson.mp4');
  const [detector] = detectors;
  const look = detector!.detectPoseAtVideoTime.bind(detector);
  detector!.detectPoseAtVideoTime = async (...moment) => {
    await new Promise<void>((resolve) => void clock.after(1200, resolve));
    return look(...moment);
  };
  const coach = (ms: number) => raise(Math.min(ms, 16_000));
  detector!.video = (ms) => [coach(ms)];
  await film(30, (ms) => (told.add(engine.session!.isUserStill), [coach(ms - 700)]));
  expect([...told]).toEqual([false]);
});

test('whoever waits with the video and begins late after it keeps the score', async () => {
  const scores: number[] = [];
  await engine.start(video, 'lesson.mp4');
  await film(15, (ms) => [raise(ms - 1800)]);
  video.pause();
  await film(5, () => [figure({})]);
  await video.play();
  await film(1.8, () => [figure({})]);
  await film(4, (ms) => (scores.push(engine.session!.latestResult!.smoothedScore!), [raise(ms - 1800)]));
  expect(Math.min(...scores)).toBeGreaterThan(0.7);
});

test('a detector that hangs is replaced, and goes on looking for both players', async () => {
  engine.playerCount = 2;
  const people = (ms: number) => [figure({ x: 0.25, arms: wave(ms) }), figure({ x: 0.75, arms: wave(ms) })];
  await engine.start(video, 'lesson.mp4');
  await film(6, people);
  detectors[0]!.answer = new Promise(() => {});
  await film(9, people);
  expect(detectors).toHaveLength(1);
  await film(5, people);
  expect(detectors.map(({ isDisposed, config }) => [isDisposed, config!.maxPoses])).toEqual([
    [true, 2],
    [false, 2],
  ]);
  expect(clock.now() - engine.session!.lastComparisonAt).toBeLessThan(500);
  expect(clock.now() - engine.session!.reference.lastFoundAt!).toBeLessThan(700);
});

test('a detector that hangs is replaced although nobody was ever seen', async () => {
  await engine.start(video, 'lesson.mp4');
  await film(2, () => []);
  detectors[0]!.answer = new Promise(() => {});
  await film(9, () => []);
  expect(detectors).toHaveLength(1);
  await film(3, () => []);
  expect(detectors).toHaveLength(2);
});

test('a training whose camera is taken away says so, and goes on with the next', async () => {
  await engine.start(video, 'lesson.mp4');
  await film(6, (ms) => [raise(ms)]);
  for (const one of cameras.on) one.takeAway();
  const { display } = engine;
  const shown = () => [display.isCameraLost, display.userPose, display.comparisonResult].map(({ value }) => !!value);
  expect(shown()).toEqual([true, false, false]);
  await film(30, () => []);
  expect(detectors).toHaveLength(1);

  await camera.initialize();
  expect(shown()).toEqual([false, false, false]);
  await film(6, (ms) => [raise(ms)]);
  expect([shown(), score()! > 0.8]).toEqual([[false, true, true], true]);
});

test('a training goes on when the clock of the phone is set back', async () => {
  await engine.start(video, 'lesson.mp4');
  await film(6, (ms) => [raise(ms)]);
  setBackMs = 3_600_000;
  await film(6, () => [figure({})]);
  expect([score(), engine.display.isUserStill.value]).toEqual([0, true]);
  await film(7, (ms) => [raise(ms)]);
  expect([score()! > 0.7, engine.display.isUserStill.value]).toEqual([true, false]);
  expect([engine.session!.canDeliverCoaching, detectors.length]).toEqual([true, 1]);

  const { startedAt, endedAt } = engine.stop()!;
  expect(endedAt - startedAt).toBeLessThan(20_000);
  await engine.start(video, 'lesson.mp4');
  expect(engine.session!.startedAt).toBe(clock.now() - setBackMs);
});

test('a pause keeps the training, and a start that fails leaves it paused', async () => {
  await engine.start(video, 'lesson.mp4');
  await film(6, (ms) => [raise(ms)]);
  const { session } = engine;
  engine.pause();
  playing = Promise.reject(new Error('touch first'));
  await expect(engine.start(video, 'lesson.mp4')).rejects.toThrow('touch first');
  expect([engine.isPaused, engine.isRunning, engine.session === session]).toEqual([true, false, true]);

  playing = Promise.resolve();
  await engine.start(video, 'lesson.mp4');
  expect([engine.isRunning, engine.session === session, session!.canDeliverCoaching]).toEqual([true, true, true]);
  await film(5, (ms) => [raise(ms)]);
  expect(engine.stop()!.endedAt - session!.startedAt).toBeGreaterThan(10_000);
});

test('a training lasts as long as people train, not until they come back to their phone', async () => {
  await engine.start(video, 'lesson.mp4');
  await film(6, (ms) => [raise(ms)]);
  video.pause(); // A call
  await clock.advance(110_000);
  await video.play();
  await film(5, (ms) => [raise(ms)]);
  video.pause();
  video.isResting = true;
  await clock.advance(122_500);
  video.isResting = false;
  await video.play();
  await film(1, (ms) => [raise(ms)]);
  engine.pause();
  await clock.advance(4000);
  await engine.start(video, 'lesson.mp4');
  await film(6, (ms) => [raise(ms)]);
  engine.pause();
  await clock.advance(9 * 3_600_000);
  expect(durationOf(engine.stop()!)).toBe(140); // All but the call, the pause and the night
});

test.each<[string, () => unknown]>([
  ['stopped at once', () => engine.stop()],
  ['paused at once', () => engine.pause()],
  ['paused and started again at once', () => (engine.pause(), void engine.start(video, 'lesson.mp4'))],
  ['left without its camera', () => camera.release()],
  ['left with a picture at the detector', () => film(3, (ms) => [raise(ms)])],
  ['paused later', () => film(3, (ms) => [raise(ms)]).then(() => engine.pause())],
  ['its report fails', () => film(3, (ms) => [raise(ms)]).then(() => (engine.session!.finish = () => assert.fail()))],
  ['the detector is gone', () => film(3, (ms) => [raise(ms)]).then(() => detectors[0]!.dispose())],
])('nothing goes on after the end of a training: %s', async (_, happens) => {
  const started = engine.start(video, 'lesson.mp4');
  await happens();
  cameras.shoot();
  engine.stop();
  await started;
  await film(2, () => [figure({})]);
  expect([engine.isRunning, engine.isPaused, engine.session]).toEqual([false, false, undefined]);
  expect([clock.pending, cameras.frames.open, video.isPlaying]).toEqual([0, 0, false]);
});
