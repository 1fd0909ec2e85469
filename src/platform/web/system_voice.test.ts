import { beforeEach, expect, test, vi } from 'vitest';

/** Node has no voices, and neither has a browser without a screen. */
class Utterance {
  onend?: () => void;
  onerror?: (event: { error: string }) => void;
  constructor(readonly text: string) {}
}
const synthesis = {
  line: undefined as (Utterance & { voice?: object }) | undefined,
  getVoices: () => [
    { name: 'far', lang: 'zh-CN', localService: false },
    { name: 'near', lang: 'zh-CN', localService: true },
  ],
  speak: (line: Utterance) => void (synthesis.line = line),
  cancel: vi.fn(),
};
vi.stubGlobal('window', { speechSynthesis: synthesis });
vi.stubGlobal('SpeechSynthesisUtterance', Utterance);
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
