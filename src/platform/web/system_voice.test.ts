import { beforeEach, expect, test, vi } from 'vitest';

/** Node has no voices, and neither has a browser without a screen. */
class Utterance {
  onend?: () => void;
  onerror?: (event: { error: string }) => void;
  constructor(readonly text: string) {}
}
let voices = [
  { name: 'far', lang: 'zh-CN', localService: false },
  { name: 'near', lang: 'zh-CN', localService: true },
];
const synthesis = {
  line: undefined as (Utterance & { voice?: object }) | undefined,
  getVoices: () => voices,
  speak: (line: Utterance) => void (synthesis.line = line),
  cancel: vi.fn(),
};
vi.stubGlobal('window', { speechSynthesis: synthesis });
vi.stubGlobal('SpeechSynthesisUtterance', Utterance);
vi.stubGlobal('navigator', { languages: ['en-GB', 'en', 'zh'] });
const { webSystemVoice } = await import('./system_voice');

const speak = (life = new AbortController()) =>
  webSystemVoice.speak('你好', { language: 'zh', volume: 0.8, speed: 1.12 }, life.signal);

beforeEach(() => void (synthesis.line = undefined));

test("speaks in one of the phone's own voices to the end", async () => {
  expect([webSystemVoice.canSpeak('zh'), webSystemVoice.canSpeak('en')]).toEqual([true, false]);
  const line = speak();
  expect(synthesis.line).toMatchObject({ text: '你好', volume: 0.8, rate: 1.12, voice: { name: 'near' } });
  synthesis.line!.onend!();
  await line;
  expect(synthesis.cancel).not.toHaveBeenCalled();
});

test('is cut off, fails, or never begins', async () => {
  const life = new AbortController();
  const line = speak(life);
  life.abort();
  await line;
  expect(synthesis.cancel).toHaveBeenCalledOnce();

  const failing = speak();
  synthesis.line!.onerror!({ error: 'audio-busy' });
  await expect(failing).rejects.toThrow('audio-busy');

  synthesis.line = undefined;
  await speak(life);
  expect(synthesis.line).toBeUndefined();
});

test.each([
  ['zh', ['zh_TW', 'zh_CN_#Hans'], 'zh_CN_#Hans'],
  ['en', ['en_AU', 'en_GB', 'en_US'], 'en_GB'],
  ['en', ['en_AU', 'en_US'], 'en_US'],
] as const)('speaks %s with the accent that fits best: of %j', (language, langs, expected) => {
  voices = langs.map((lang) => ({ name: '', lang, localService: true }));
  void webSystemVoice.speak('Up', { language, volume: 1, speed: 1 }, new AbortController().signal);
  expect(synthesis.line).toMatchObject({ lang: expected });
});
