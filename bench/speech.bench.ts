import { chromium } from '@playwright/test';
import { build, preview } from 'vite';
import { findChromium } from '../scripts/chromium.mjs';
import { sherpaOnnx } from '../scripts/sherpa_onnx';
import { median } from '../src/platform/numbers';
import { openCoach } from '../tests/speech/open_coach';
import { tinyVoice } from '../tests/speech/tiny_voice';

const lines = 30;

export async function run() {
  const outDir = 'node_modules/.cache/speech-bench';
  const page = { outDir, target: 'chrome120', rolldownOptions: { input: 'tests/speech/index.html' } };
  const worker = { format: 'es' as const, plugins: () => [sherpaOnnx(true)] };
  await build({ configFile: false, logLevel: 'error', build: page, worker });
  const server = await preview({ configFile: false, build: { outDir }, preview: { host: '127.0.0.1', port: 0 } });
  const browser = await chromium.launch({ executablePath: findChromium() });
  try {
    const tab = await browser.newPage({ baseURL: server.resolvedUrls!.local[0] });
    await openCoach(tab, tinyVoice());
    const times = await tab.evaluate(async (count) => {
      await coach.voice.install();
      await coach.speech.prepareUtteranceCached('你好');
      const waits: number[] = [];
      let askedAt = 0;
      const { start } = AudioBufferSourceNode.prototype;
      AudioBufferSourceNode.prototype.start = function () {
        const { baseLatency, outputLatency } = this.context as AudioContext;
        waits.push(performance.now() - askedAt + (baseLatency + outputLatency) * 1000);
        start.call(this);
      };
      while (waits.length < count) {
        askedAt = performance.now();
        await coach.speech.speak({ text: '你好', kind: 'systemNotice' });
      }
      return waits;
    }, lines);
    console.log(
      `A cached line is heard after ${median(times).toFixed(0)} ms, the slowest of ${lines} after ${Math.max(...times).toFixed(0)} ms (first ${times[0]!.toFixed(0)} ms)`,
    );
  } finally {
    await browser.close();
    await server.close();
  }
}
