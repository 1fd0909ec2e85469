import { expect, test } from '@playwright/test';
import { openCoach } from './speech/open_coach';
import { tinyVoice } from './speech/tiny_voice';

test('the coach speaks with a voice of its own, and says again what it knows without waiting for it', async ({
  page,
  context,
}) => {
  await openCoach(page, tinyVoice());
  expect(await page.evaluate(() => coach.voice.install())).toBe(true);

  const pauses = await page.evaluate(async () => {
    const wave = await coach.voice.synthesizeToFile('你好。开始3深蹲，good job！保持');
    const samples = new Int16Array(await wave!.slice(44).arrayBuffer());
    const silences = samples.join('').match(/0{3000,}/g);
    return silences?.map(({ length }) => length / 16_000);
  });
  expect(pauses).toEqual([expect.closeTo(0.22, 2), expect.closeTo(0.22, 2)]);
  expect(await page.evaluate(() => coach.voice.synthesizeToFile('** https://example.com'))).toBeUndefined();

  const calls = await page.evaluate(async () => {
    const noted: unknown[] = [];
    coach.speech.onPlaybackStart = () => (noted.push('quieter'), 7);
    coach.speech.onSpeakComplete = (token) => void noted.push(token);
    noted.push(await coach.speech.speak({ text: '深蹲', kind: 'courseKbCue' }));
    await coach.speech.prepareUtteranceCached('你好');
    return noted;
  });
  expect(calls).toEqual(['quieter', 7, true]);

  const later = await context.newPage();
  await openCoach(later, {});
  const heard = await later.evaluate(async () => [
    await coach.speech.speak({ text: '你好', kind: 'systemNotice' }),
    coach.voice.isReady,
  ]);
  expect(heard).toEqual([true, false]);
});

test('music plays on after a pause, and tells its end from an interruption', async ({ page }) => {
  await openCoach(page, {});
  const events = await page.evaluate(async () => {
    const { music } = coach;
    const states: unknown[] = [];
    music.isPlaying.subscribe((isPlaying) => void states.push(isPlaying));
    await music.load('/assets/audio/other/beep2.mp3');
    await music.play();
    const paused = music.finished();
    music.pause();
    states.push(await paused);
    await music.play();
    states.push(await music.finished());

    await music.play();
    const replaced = music.finished();
    await music.load('/assets/audio/other/beep1.mp3');
    states.push(await replaced, await music.load('/nothing.mp3').catch(() => 'unplayable'));
    return states;
  });
  expect(events).toEqual([false, true, false, false, true, false, true, true, false, false, 'unplayable']);
});

test('music whose connection broke says so, and goes on once that is back', async ({ page }) => {
  await openCoach(page, {});
  const track = '/assets/audio/other/training_training_systemmusic.mp3';
  let isBroken = true;
  await page.route(`**${track}`, (route) => (isBroken ? route.abort() : route.fallback()));
  const play = () =>
    page.evaluate(async () => {
      await coach.music.play().catch(() => {});
      return coach.music.isPlaying.value;
    });
  await page.evaluate((address) => coach.music.load(address).catch(() => {}), track);
  expect(await play()).toBe(false);
  isBroken = false;
  expect(await play()).toBe(true);
});

test('a sound that is stopped while the phone wakes its loudspeaker is never heard', async ({ page }) => {
  await openCoach(page, {});
  const ends = await page.evaluate(async () => {
    const { sound } = coach;
    let speaker: AudioContext;
    const { start } = AudioBufferSourceNode.prototype;
    AudioBufferSourceNode.prototype.start = function () {
      speaker = this.context as AudioContext;
      start.call(this);
    };
    await sound.load('/assets/audio/other/beep2.mp3');
    await sound.play();
    const heard = await sound.finished();

    await speaker!.suspend();
    const waking = sound.play();
    sound.stop();
    await waking;
    return [heard, await sound.finished()];
  });
  expect(ends).toEqual([true, false]);
});
