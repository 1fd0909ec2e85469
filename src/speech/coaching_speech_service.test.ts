import { beforeEach, expect, test, vi } from 'vitest';
import { FakeClock } from '../platform/fake/clock';
import { MemoryDisk } from '../platform/fake/memory_disk';
import { MemoryFiles } from '../platform/fake/memory_files';
import { showToast } from '../ui/toast';
import type { CoachingSpeechKind, CoachingSpeechRequest } from './coaching_speech_request';
import { CoachingSpeechService } from './coaching_speech_service';
import { StandInEngine } from './stand_in_engine.fixture';
import { TtsAudioCache } from './tts_audio_cache';

vi.mock('../ui/toast', () => ({ showToast: vi.fn() }));

const settled = () => new Promise((resolve) => setImmediate(resolve));

let engine: StandInEngine;
let clock: FakeClock;
let disk: MemoryDisk;
let speech: CoachingSpeechService;

beforeEach(() => {
  engine = new StandInEngine();
  clock = new FakeClock();
  disk = new MemoryDisk();
  speech = new CoachingSpeechService(engine, new TtsAudioCache({ disk, files: new MemoryFiles(), clock }), clock);
  vi.mocked(showToast).mockClear();
});

/** Speaks a line to its end; false when it was declined. */
async function say(text: string, kind: CoachingSpeechKind, more?: Partial<CoachingSpeechRequest>) {
  const line = speech.speak({ text, kind, ...more });
  await engine.end();
  return line;
}

test.each<[playing: CoachingSpeechKind, next: CoachingSpeechKind, isHeard: boolean]>([
  ['segmentAdvice', 'courseKbCue', true],
  ['courseKbCue', 'trainingReport', true],
  ['trainingReport', 'systemNotice', true],
  ['systemNotice', 'courseKbCue', false],
  ['courseKbCue', 'segmentAdvice', false],
  ['systemNotice', 'systemNotice', false],
  ['segmentAdvice', 'realtimeHint', false],
])('while a %s is spoken, a %s is heard: %s', async (playing, next, isHeard) => {
  const first = speech.speak({ text: 'first', kind: playing });
  const second = speech.speak({ text: 'second', kind: next });
  await settled();
  expect(speech.currentKind).toBe(isHeard ? next : playing);
  await engine.end();
  expect([await first, await second, speech.isSpeaking]).toEqual([!isHeard, isHeard, false]);
});

test('advice is neither repeated nor crowded; notices always pass', async () => {
  const results: Record<string, boolean> = {};
  const advise = async (when: string, text: string, more?: Partial<CoachingSpeechRequest>) => {
    results[when] = await say(text, 'segmentAdvice', more);
  };
  await advise('first', 'A');
  await clock.advance(60_000);
  await advise('the same a minute later', 'A');
  await advise('another', 'B');
  await clock.advance(4_999);
  await advise('too early', 'A');
  await advise('urgent', 'C', { interrupt: true });
  await advise('urgent but the same', 'C', { interrupt: true });
  await clock.advance(5_000);
  await advise('said 9.999 s ago', 'B');
  await clock.advance(1);
  await advise('said 10 s ago', 'B');
  speech.resetSession();
  await advise('in a new session', 'B');
  results['a notice'] = (await say('N', 'systemNotice')) && (await say('N', 'systemNotice'));
  results['a report twice'] = (await say('R', 'trainingReport')) && (await say('R', 'trainingReport'));

  expect(Object.keys(results).filter((when) => !results[when])).toEqual([
    'the same a minute later',
    'too early',
    'urgent but the same',
    'said 9.999 s ago',
    'a report twice',
  ]);
});

test('a line that could not be played is shown if nothing else shows it, and may be tried again at once', async () => {
  engine.isSilent = true;
  expect(await speech.speak({ text: '动作再大一点', kind: 'segmentAdvice' })).toBe(false);
  expect(showToast).not.toHaveBeenCalled();
  expect(await speech.speak({ text: '看不到你了', kind: 'systemNotice' })).toBe(false);
  expect(showToast).toHaveBeenCalledWith('看不到你了');

  engine.isSilent = false;
  expect(await say('动作再大一点', 'segmentAdvice')).toBe(true);
});

test('each screen hears of its own lines, and stopping frees the music at once', async () => {
  const calls: (number | undefined)[] = [];
  speech.onPlaybackStart = () => 7;
  speech.onSpeakComplete = (token) => void calls.push(token);
  await say('你好', 'courseKbCue');
  expect(calls).toEqual([7]);

  const line = speech.speak({ text: '你好', kind: 'courseKbCue' });
  await settled();
  speech.stop();
  expect([calls, speech.isSpeaking]).toEqual([[7, undefined], false]);
  expect(await line).toBe(false);
  expect(calls).toEqual([7, undefined, 7]);
});

test('whoever waits for a line waits for that one, and not for ever', async () => {
  const order: string[] = [];
  const advice = speech.speakAwaitingCompletion({ text: '一二三四', kind: 'segmentAdvice' });
  const cue = speech.speakAwaitingCompletion({ text: '一二三四五六七八九十', kind: 'courseKbCue' });
  void advice.then(() => order.push('advice'));
  void cue.then(() => order.push('cue'));
  await clock.advance(4_299);
  expect([order, speech.isSpeaking]).toEqual([['advice'], true]);
  await clock.advance(1);
  expect([order, speech.isSpeaking]).toEqual([['advice', 'cue'], false]);

  engine.isStarting = true;
  void speech.speakAwaitingCompletion({ text: '一二三四', kind: 'courseKbCue' }).then(() => order.push('unheard'));
  await clock.advance(18_000);
  expect([order.at(-1), speech.isSpeaking, clock.pending]).toEqual(['unheard', false, 0]);
});

test('notices come from the cache, and a cache that cannot be opened has nothing in it', async () => {
  const path = await speech.prepareUtteranceCached('你好');
  await say('你好', 'systemNotice');
  await say('你好', 'courseKbCue');
  await say('你好', 'courseKbCue', { preparedAudioPath: 'prepared.wav' });
  await say('再见', 'courseKbCue', { preparedAudioPath: 'gone.wav' });
  expect(engine.spoken).toEqual([path, '你好', 'prepared.wav', '再见']);

  disk.readAll = () => Promise.reject(new Error('blocked'));
  const cache = new TtsAudioCache({ disk, files: new MemoryFiles(), clock });
  speech = new CoachingSpeechService(engine, cache, clock);
  expect(await say('你好', 'systemNotice')).toBe(true);
});

test('a line stopped while the cache is searched is not spoken', async () => {
  const line = speech.speak({ text: '你好', kind: 'systemNotice' });
  speech.stop();
  expect(await line).toBe(false);
  expect(engine.spoken).toEqual([]);
});

test('nothing is said while the screen forbids it', async () => {
  speech.suppressPlayback('pause');
  expect(await say('你好', 'systemNotice')).toBe(false);
  speech.allowPlayback('resume');
  speech.enabled = false;
  expect(await say('你好', 'systemNotice')).toBe(false);
  expect(engine.spoken).toEqual([]);
});
