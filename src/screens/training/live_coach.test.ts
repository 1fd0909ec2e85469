import { signal } from '@preact/signals';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { PoseFollowAlongBgm } from '../../detection/pose_video_session';
import { FakeClock } from '../../platform/fake/clock';
import { MemoryDisk } from '../../platform/fake/memory_disk';
import type { FakeVideoPlayer } from '../../platform/fake/video_player';
import { StorageService } from '../../platform/storage_service';
import { LocalCoachingCopy } from '../../pose/coach/local_coaching_copy';
import { type DisplaySnapshot, PoseBloc } from '../../pose/compare/pose_bloc';
import type { CourseKnowledgeBase } from '../../pose/course/course_knowledge_base';
import { PoseActionTimeline } from '../../pose/course/pose_action_timeline';
import type { PoseData } from '../../pose/pose_data';
import { type JointDifferences, nothingCompared } from '../../pose/pose_types';
import type { CoachingSpeechService } from '../../speech/coaching_speech_service';
import type { StandInEngine } from '../../speech/stand_in_engine.fixture';
import { CoachPanel } from './coach_panel';
import { lessonOnShow } from './lesson_on_show.fixture';
import type { LessonVideo } from './lesson_video';
import { LiveCoach } from './live_coach';
import type { Phase } from './phase';

vi.mock('../../ui/toast', () => ({ showToast: vi.fn() }));

class StandInDetection {
  readonly display = new PoseBloc();
  readonly latestAdvice = signal<string | undefined>(undefined);
  isUserStill = false;
  isUserMoving = false;
  isUserListening = false;
  readonly session = this as never;
  readonly #isRunning = signal(true);
  playerCount = 1;
  coachingAdviceEnabled = false;
  actionTimeline: PoseActionTimeline | undefined;

  get isRunning() {
    return this.#isRunning.value;
  }

  stop() {
    this.#isRunning.value = false;
    this.display.stopDetection();
  }
}

let clock: FakeClock;
let voice: StandInEngine;
let player: FakeVideoPlayer;
let video: LessonVideo;
let speech: CoachingSpeechService;
let storage: StorageService;
let panel: CoachPanel;
let engine: StandInDetection;
let coach: LiveCoach;
const phase = signal<Phase>('idle');
const userPose = {} as PoseData;
const knowledgeBase = signal<CourseKnowledgeBase | undefined>(undefined);
const players: { scorer: { jointAngleDiffs: JointDifferences[] } } = { scorer: { jointAngleDiffs: [] } };

const newCoach = () =>
  new LiveCoach({
    engine,
    video,
    match: players,
    knowledge: { knowledgeBase },
    speech,
    warmup: { ensureP0: async () => {} },
    bgm: new PoseFollowAlongBgm(),
    panel,
    copy: new LocalCoachingCopy(() => 0),
    storage,
    phase,
    clock,
  });

beforeEach(async () => {
  clock = new FakeClock();
  ({ video, player, voice, speech } = await lessonOnShow(clock));
  await video.play();
  storage = await StorageService.open(new MemoryDisk());
  panel = new CoachPanel();
  engine = new StandInDetection();
  engine.display.startDetection();
  knowledgeBase.value = undefined;
  phase.value = 'running';
  coach = newCoach();
});

afterEach(() => coach.onClose());

/** What is seen from now on, and the lines that this brings, each heard to its end. */
async function see(seen: DisplaySnapshot, forMs = 0) {
  const from = voice.spoken.length;
  engine.display.updateDisplaySnapshot(seen);
  await voice.end();
  for (let ms = 0; ms < forMs; ms += 1000) {
    await clock.advance(1000);
    await voice.end();
  }
  return voice.spoken.slice(from);
}

test('whoever leaves the picture is told at once and every 8 seconds, and welcomed back once', async () => {
  expect(await see({ isUserMissing: true })).toEqual([expect.stringContaining('镜头')]);
  expect((await see({ isUserMissing: true }, 17_000)).length).toBe(2);
  expect(await see({ userPose }, 20_000)).toEqual([expect.stringContaining('继续')]);
  expect((await see({ isUserStill: true }, 7000)).length).toBe(1);
  expect((await see({ userAmplitudeDropped: true }, 23_000)).length).toBe(2);
  expect(await see({ userPose }, 20_000)).toEqual([]);
});

test('whoever comes back while they are being called is welcomed after it', async () => {
  engine.display.updateDisplaySnapshot({ isUserMissing: true });
  await clock.advance(1000);
  expect(await see({ userPose }, 5000)).toEqual([expect.stringContaining('继续')]);

  coach.setEnabled(true);
  await see({ isUserMissing: true });
  engine.latestAdvice.value = '再蹲低一点'; // The segment before ends with their return.
  expect(await see({ userPose }, 5000)).toEqual([expect.stringContaining('继续')]);
});

test('only who has begun to move is praised for it, not who stands there while the coach rests', async () => {
  await see({ userPose, isUserStill: true });
  expect(await see({ userPose }, 10_000)).toEqual([]);
  await see({ userPose, isUserStill: true });
  engine.isUserMoving = true;
  expect(await see({ userPose }, 10_000)).toEqual([expect.stringContaining('继续')]);
  for (const notice of [{ isUserMissing: true }, { userPose, isUserStill: true }]) {
    await see(notice);
    expect(await see({}, 10_000)).toEqual([]); // Another camera, which hasn't seen anybody yet.
  }
});

test('whoever moves so little that they seem to stop again and again is called and welcomed only once', async () => {
  engine.isUserMoving = true;
  const heard: string[] = [];
  for (let round = 0; round < 8; round++) {
    heard.push(...(await see({ userPose, isUserStill: true }, 5000)), ...(await see({ userPose }, 6000)));
  }
  expect(heard).toEqual([expect.stringContaining('示范'), expect.stringContaining('继续')]);
  expect((await see({ userPose, isUserStill: true }, 9000)).length).toBe(1); // Now they do stand there.
  expect(await see({ userPose }, 20_000)).toEqual([expect.stringContaining('继续')]);
  expect((await see({ userPose, isUserStill: true })).length).toBe(1);
});

test('nobody is called on to move while the coach explains, nor praised for beginning after it', async () => {
  engine.isUserListening = true;
  expect(await see({ userPose, isUserStill: true }, 10_000)).toEqual([]);
  engine.isUserMoving = true;
  panel.text.value = { kind: 'advice', text: '不要只站着看' };
  expect([await see({ userPose }, 10_000), panel.text.value]).toEqual([[], undefined]);
  const advice = (panel.text.value = { kind: 'advice', text: '左膝再弯一点' });
  await see({ userPose, userAmplitudeDropped: true });
  await see({ userPose });
  expect(panel.text.value).toBe(advice);
  await see({ userPose, isUserStill: true });
  engine.isUserListening = false;
  expect((await see({ userPose, isUserStill: true }, 10_000)).length).toBe(1);
});

test('smaller movements are no reason to cut off another line; a missing person is', async () => {
  const cue = speech.speak({ text: '膝盖对准脚尖', kind: 'courseKbCue' });
  await clock.advance(0);
  engine.display.updateDisplaySnapshot({ userAmplitudeDropped: true });
  await clock.advance(0);
  expect(speech.currentKind).toBe('courseKbCue');
  engine.display.updateDisplaySnapshot({ isUserMissing: true });
  await clock.advance(0);
  expect([speech.currentKind, await cue]).toEqual(['systemNotice', false]);
});

test('nobody is called while the video waits, in a pause or after the end', async () => {
  const letGo = video.hold();
  expect(await see({ isUserMissing: true }, 10_000)).toEqual([]);
  letGo();
  expect((await see({ isUserMissing: true })).length).toBe(1);
  phase.value = 'paused';
  expect(await see({ isUserMissing: true }, 10_000)).toEqual([]);
  phase.value = 'running';
  await voice.end();
  engine.stop();
  expect(await see({}, 10_000)).toEqual([]);
});

test('the switch silences the coach at once and is remembered', async () => {
  expect([coach.isEnabled.value, engine.coachingAdviceEnabled]).toEqual([false, false]);
  coach.setEnabled(true);
  expect(engine.coachingAdviceEnabled).toBe(true);
  coach.onClose();
  phase.value = 'idle';
  coach = newCoach();
  expect(coach.isEnabled.value).toBe(true);

  speech.allowPlayback('test');
  panel.text.value = { kind: 'knowledge', text: '深蹲' };
  panel.centreText.value = '深蹲';
  void speech.speak({ text: '深蹲', kind: 'courseKbCue' });
  await clock.advance(0);
  expect([panel.isSpeaking.value, player.volume]).toEqual([true, 0.12]);
  coach.setEnabled(false);
  expect([panel.text.value, panel.centreText.value, speech.isSpeaking]).toEqual([undefined, undefined, false]);
  expect([panel.isSpeaking.value, player.volume]).toEqual([false, 1]);
});

test('a segment brings advice only if that is wanted and the authors wrote nothing', async () => {
  const close = async (advice: string) => {
    engine.latestAdvice.value = advice;
    await voice.end();
    return panel.text.value?.text;
  };
  expect(await close('放慢一点')).toBeUndefined();
  coach.setEnabled(true);
  expect([await close('再蹲低一点'), voice.spoken]).toEqual(['再蹲低一点', ['再蹲低一点。']]);
  const sentence = `${'再'.repeat(50)}。`;
  expect(await close(sentence + '慢'.repeat(99))).toBe(sentence); // There is little room beside the portrait.
  engine.isUserStill = true; // They are told to move, and would hear only the beginning.
  expect([await close('左膝再弯一点'), voice.spoken.length]).toEqual(['左膝再弯一点', 2]);
  engine.isUserListening = true;
  expect(await close('动得有点少啊')).toBe('左膝再弯一点');
  knowledgeBase.value = {} as CourseKnowledgeBase;
  expect([await close('手臂抬高'), voice.spoken.length]).toEqual(['左膝再弯一点', 2]);
});

test('good moments are counted and the dots pulse, but not in a rest, and until the training pauses', async () => {
  const jointAnglesDifference = { leftElbow: 3, rightElbow: 4, leftKnee: 5, rightKnee: 6 };
  const good = { ...nothingCompared, similarityScore: 0.9, jointAnglesDifference };
  engine.display.updateDisplaySnapshot({ comparisonResult: good });
  await clock.advance(100);
  expect(coach.pulse.value?.[0]).toEqual(jointAnglesDifference);
  engine.display.updateDisplaySnapshot({ comparisonResult: { ...good, jointAnglesDifference: {} } });
  await clock.advance(300);
  expect(coach.pulse.value?.[0]).toEqual(jointAnglesDifference);
  await clock.advance(2300);
  expect([coach.pulse.value, coach.combo.value]).toEqual([undefined, { count: 3, isMilestone: true }]);

  engine.display.updateDisplaySnapshot({ comparisonResult: good });
  const endRest = video.hold();
  await clock.advance(5000);
  expect([coach.pulse.value, coach.combo.value.count]).toEqual([undefined, 3]);
  endRest();

  engine.playerCount = 2;
  players.scorer.jointAngleDiffs = [{}, jointAnglesDifference];
  await clock.advance(100);
  expect(coach.pulse.value?.slice(0, 2)).toEqual([{}, jointAnglesDifference]);
  phase.value = 'paused';
  expect([coach.pulse.value, coach.combo.value.count]).toEqual([undefined, 0]);
});
