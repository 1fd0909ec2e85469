import { signal } from '@preact/signals';
import { beforeEach, expect, test } from 'vitest';
import { FakeClock } from '../../platform/fake/clock';
import type { FakeVideoPlayer } from '../../platform/fake/video_player';
import type { JsonMap } from '../../platform/json_fields';
import { CourseKnowledgeBaseCatalog } from '../../pose/course/course_knowledge_base_catalog';
import type { PoseActionTimeline } from '../../pose/course/pose_action_timeline';
import type { CoachingSpeechService } from '../../speech/coaching_speech_service';
import type { StandInEngine } from '../../speech/stand_in_engine.fixture';
import { CoachPanel } from './coach_panel';
import { KnowledgeCoach } from './knowledge_coach';
import { KnowledgeWarmUp } from './knowledge_warm_up';
import { lessonOnShow } from './lesson_on_show.fixture';
import type { LessonVideo } from './lesson_video';
import type { Phase } from './phase';

const course: JsonMap = {
  intro: { text: '欢迎', speak: true },
  segments: [
    { startMs: 0, endMs: 20_000, name: '深蹲', entryCue: '深蹲', pauseVideo: true },
    { startMs: 20_000, endMs: 30_000, name: '休息', restSec: 3 },
    { startMs: 30_000, endMs: 60_000, name: '弓步', entryCue: '弓步', tips: [{ text: '膝盖对准脚尖' }] },
  ],
};

let clock: FakeClock;
let voice: StandInEngine;
let player: FakeVideoPlayer;
let video: LessonVideo;
let speech: CoachingSpeechService;
let panel: CoachPanel;
let coach: KnowledgeCoach;
let run: AbortController;
const phase = signal<Phase>('idle');
const isInForeground = signal(true);
const engine = { actionTimeline: undefined as PoseActionTimeline | undefined, coachingAdviceEnabled: true };

/** The classroom answers with one document after the other, and stays with the last. */
async function open(...documents: (JsonMap | Promise<JsonMap>)[]) {
  clock = new FakeClock();
  phase.value = 'idle';
  isInForeground.value = true;
  engine.coachingAdviceEnabled = true;
  run = new AbortController();
  const lesson = { id: 'C01-L7', jsonUrl: '/c01.json', jsonMd5: undefined };
  const opened = await lessonOnShow(clock);
  ({ video, player, voice, speech } = opened);
  const catalog = new CourseKnowledgeBaseCatalog(async () => '');
  catalog.remoteLoader = async () => (documents.length > 1 ? documents.shift() : (documents[0] ?? course));
  panel = new CoachPanel();
  const warmUp = new KnowledgeWarmUp(speech, opened.cache, phase, clock);
  const lifecycle = { isInForeground };
  coach = new KnowledgeCoach({ lesson, catalog, warmUp, engine, video, speech, panel, phase, lifecycle, clock });
  void coach.load();
  await clock.advance(0);
}

async function begin() {
  await coach.prepare(run.signal);
  const intro = coach.speakIntro(run.signal);
  await voice.end();
  await intro;
  await video.play();
  phase.value = 'running';
}

/** The video plays up to there. */
async function playTo(positionMs: number) {
  player.change({ positionMs });
  await clock.advance(0);
}

const shown = () => [panel.centreText.value, panel.text.value?.text, video.isPlaying];

beforeEach(() => open());

test('a lesson is introduced, explained and rests, and its lines are heard in time', async () => {
  await begin();
  expect(engine.actionTimeline).toBeDefined();
  await playTo(1000);
  expect(shown()).toEqual(['深蹲', undefined, false]);
  await voice.end();
  expect(shown()).toEqual([undefined, undefined, true]);

  await playTo(20_100);
  expect([...shown(), coach.restSecondsLeft.value]).toEqual(['休息一下吧', undefined, false, 3]);
  await voice.end();
  await clock.advance(2999);
  expect(coach.restSecondsLeft.value).toBe(1);
  await clock.advance(1);
  expect([coach.restSecondsLeft.value, video.positionMs]).toEqual([undefined, 30_000]);
  await playTo(30_100);
  expect(shown()).toEqual([undefined, '弓步', true]);
  await voice.end();
  const heard = ['欢迎', '深蹲', '休息一下吧', '弓步'].map((text) => speech.prepareUtteranceCached(text));
  expect(voice.spoken).toEqual(await Promise.all(heard)); // All were made before they were due.
});

test('whoever leaves the app while the video waits gets the explanation, or the rest, whole when they are back', async () => {
  const leave = async () => {
    isInForeground.value = false;
    speech.stop();
    await clock.advance(600_000);
  };
  await begin();
  await playTo(1000);
  await leave();
  expect([...shown(), voice.spoken.length]).toEqual(['深蹲', undefined, false, 2]);
  isInForeground.value = true;
  await voice.end();
  expect([...shown(), voice.spoken.length]).toEqual([undefined, undefined, true, 3]);

  await playTo(20_100);
  await clock.advance(2000);
  await leave();
  expect([video.positionMs, coach.restSecondsLeft.value]).toEqual([20_100, undefined]);
  isInForeground.value = true;
  await clock.advance(0);
  expect([coach.restSecondsLeft.value, video.isResting]).toEqual([3, true]);
  await clock.advance(3000);
  expect([video.positionMs, video.isPlaying]).toEqual([30_000, true]);
});

test('what couldn’t be had when the screen opened is asked for again by the next start', async () => {
  await open(Promise.reject(new Error('no connection')), course);
  expect(coach.knowledgeBase.value).toBeUndefined();
  await begin();
  expect(coach.knowledgeBase.value?.hasSegments).toBe(true);
});

test('a skipped rest goes on at once; one without an end never leads back', async () => {
  await begin();
  coach.skipRest();
  await playTo(20_100);
  coach.skipRest();
  await clock.advance(0);
  expect([video.positionMs, video.isPlaying]).toEqual([30_000, true]);

  await open({ segments: [{ startMs: 20_000, restSec: 1 }] });
  await begin();
  await playTo(20_100);
  await clock.advance(1000);
  expect([video.positionMs, video.isPlaying]).toEqual([20_100, true]);
});

test('a session that is paused, ended or left during a rest stays still', async () => {
  await begin();
  await playTo(20_100);
  video.pause();
  phase.value = 'paused';
  await clock.advance(3000);
  expect([video.positionMs, video.isPlaying]).toEqual([30_000, false]);

  await open();
  await begin();
  await playTo(20_100);
  video.pause();
  phase.value = 'ending';
  run.abort();
  await coach.end({ isLastLineAwaited: false });
  expect([coach.restSecondsLeft.value, ...shown(), video.positionMs]).toEqual([
    undefined,
    undefined,
    undefined,
    false,
    20_100,
  ]);
});

test('the last line is heard to its end, but not for ever; whoever ends early hears no more', async () => {
  const endAfterLine = async (isLastLineAwaited: boolean) => {
    await open();
    await begin();
    await playTo(33_000);
    phase.value = 'ending';
    run.abort();
    let isOver = false;
    void coach.end({ isLastLineAwaited }).then(() => (isOver = true));
    await clock.advance(0);
    return () => [isOver, speech.isSpeaking, panel.text.value?.text];
  };
  let state = await endAfterLine(true);
  expect(state()).toEqual([false, true, '弓步']);
  await voice.end();
  await clock.advance(0);
  expect(state()).toEqual([true, false, undefined]);

  state = await endAfterLine(true);
  await clock.advance(25_000);
  expect(state()).toEqual([true, false, undefined]);

  state = await endAfterLine(false);
  expect(state()).toEqual([true, false, undefined]);
});

test('without coaching the lesson plays through, and what was due is not said later', async () => {
  engine.coachingAdviceEnabled = false;
  await begin();
  for (const positionMs of [1000, 13_000, 20_100, 29_000, 33_000]) await playTo(positionMs);
  expect([engine.actionTimeline !== undefined, video.isPlaying, voice.spoken]).toEqual([true, true, []]);
  engine.coachingAdviceEnabled = true;
  await playTo(34_000);
  expect(panel.text.value?.text).toBe('弓步');
});

test('a video that refuses to go on after a line doesn’t silence the coach', async () => {
  await begin();
  await playTo(1000);
  player.play = () => Promise.reject(new DOMException('', 'NotAllowedError'));
  await voice.end();
  await playTo(33_000);
  expect(shown()).toEqual([undefined, '弓步', false]);
});

test('on a phone without a voice there is time to read', async () => {
  voice.isSilent = true;
  await begin();
  await playTo(1000);
  expect(shown()).toEqual(['深蹲', undefined, false]);
  await clock.advance(1100);
  expect(shown()).toEqual([undefined, undefined, true]);
});

test('a start waits a while for a slow knowledge base, and then trains without until it is there', async () => {
  let deliver = (_document: JsonMap) => {};
  await open(new Promise((resolve) => (deliver = resolve)));
  let isReady = false;
  void coach.prepare(run.signal).then(() => (isReady = true));
  await clock.advance(4999);
  expect(isReady).toBe(false);
  await clock.advance(1);
  expect([isReady, engine.actionTimeline]).toEqual([true, undefined]);

  await video.play();
  phase.value = 'running';
  deliver(course);
  await clock.advance(0);
  await playTo(33_000);
  expect([engine.actionTimeline !== undefined, ...shown()]).toEqual([true, undefined, '弓步', true]);
});

test('lines are made while nobody trains, and no longer once a start is under way', async () => {
  const made: string[] = [];
  voice.synthesizeToFile = async (text) => {
    made.push(text);
    if (made.length === 2) phase.value = 'preparing';
    return new Blob([`RIFF....WAVE${text}`.padEnd(600)]);
  };
  await clock.advance(3999);
  expect(made).toEqual([]);
  await clock.advance(10_000);
  expect(made).toEqual(['深蹲', '欢迎']);
});
