import { expect, test } from 'vitest';
import { ensurePeriod, forSpeech, normalize, prepareUtterances, splitSentences } from './matcha_tts_text';

const chinese = (length: number) => '练'.repeat(length);

test.each([
  ['**注意** 心率 72.6% 请看 https://example.com/a?b', '注意 心率 73 请看'],
  ['Great, keep going.', 'Great,keep going.'],
  ['~~每组~~ 8~12 次，心率 60% ～ 80%', '每组 8到12 次，心率 60到80'],
  ['Do 8~12 reps', 'Do 8 to 12 reps'],
  ['一\r\n二\n\n三', '一。二。三'],
  ['  \n ', ''],
])('%j is read as %j', (text, expected) => {
  expect(normalize(text)).toBe(expected);
});

test.each([
  ['sentences', '第一句。第二句！', ['第一句。', '第二句。']],
  ['a plain point', 'One. Two.', ['One.Two.']],
  ['nothing to say', '** https://example.com', []],
  ['at its last comma', `${chinese(30)}，${chinese(29)}`, [`${chinese(30)}。`, `${chinese(29)}。`]],
  ['a comma too early', `${chinese(10)}，${chinese(49)}`, [`${chinese(10)}，${chinese(37)}。`, `${chinese(12)}。`]],
  [
    'between English words',
    'Keep your back straight and push your hips behind you slowly',
    ['Keep your back straight and push your hips,', 'behind you slowly.'],
  ],
  [
    'after English sentences, not after abbreviations or numbers',
    'Your left knee was 12.5 degrees off. Hold it for 30 sec. and breathe, e.g. through your nose. Dr. Lee does it, too.',
    [
      'Your left knee was 13 degrees off.',
      'Hold it for 30 sec.and breathe,',
      'e.g.through your nose.Dr.Lee does it,too.',
    ],
  ],
  ['an endless word', 'a'.repeat(60), [`${'a'.repeat(48)},`, `${'a'.repeat(12)}.`]],
])('cuts %s', (_, text, expected) => {
  expect(prepareUtterances(text)).toEqual(expected);
});

test('marks stay with their sentences, and each text gets one', () => {
  expect(splitSentences('第一句。第二句！')).toEqual(['第一句。', '第二句！']);
  expect(['你好', 'hello', '你好！', ' '].map(ensurePeriod)).toEqual(['你好。', 'hello.', '你好！', '']);
});

test('a spoken report is kept short', () => {
  const report = `${chinese(40)}。`.repeat(25);
  expect(forSpeech(report, { compact: true })).toBe(`${chinese(28)}。${chinese(12)}。`.repeat(8));
  expect(prepareUtterances(report)).toHaveLength(20);
});

test('a number at the end of a sentence stays apart from one that begins the next, also for the engine', () => {
  const spoken = (text: string) => prepareUtterances(forSpeech(text, { compact: true }));
  const recap = 'The crown goes to P2. 5 rounds ahead.';
  expect(spoken(recap)).toEqual([recap]);
  expect(spoken('The crown goes to P2\n5 rounds ahead')).toEqual([recap]);
  const cut = ['The crown of the evening goes by a hair to P2.', '5 rounds ahead.'];
  expect(spoken(cut.join(' '))).toEqual(cut);
});
