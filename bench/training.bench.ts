import type { Locator, Page } from '@playwright/test';
import type { Plugin } from 'vite';
import { median } from '../src/platform/numbers';
import { cameraShowing } from '../tests/detection/fake_camera';
import { openLesson } from '../tests/detection/open_lesson';
import { press, reopenTraining, startAtOnce } from '../tests/training/open_training';
import { detectorAlone, inUse, train } from './detection.bench';
import { mainThreadSeconds, onTestPage } from './open_pages';

const seconds = 20;
/** A second of standing still, three of introduction, three of countdown and the last beep. */
const shortestStartMs = 7300;

/** The page that has the engine alone is built beside the app. */
const withLab: Plugin = {
  name: 'lab',
  config: () => ({ build: { rolldownOptions: { input: ['tests/detection/index.html'] } } }),
};

/** What the training screen costs beside the engine that works behind it. */
export const run = () => onTestPage(measure, [withLab], cameraShowing('arm_raises'));

async function measure(page: Page) {
  const before = await withoutScreen(page);
  await page.addInitScript(watch);
  await page.goto('/test');
  const training = await reopenTraining(page);
  await session(training, 30); // Starts the engines, which take more and more memory for half a minute, and keep it.

  const devtools = await page.context().newCDPSession(page);
  await devtools.send('Performance.enable');
  await page.evaluate(() => seen.show(false));
  await press(training, 'Start');
  await training.getByText('Recognised 0/17').waitFor();
  const startMs = await page.evaluate(() => seen.timeStart());
  await page.evaluate(() => seen.follow());
  const busyBefore = await mainThreadSeconds(devtools, 'ThreadTime');
  await page.waitForTimeout(seconds * 1000);
  const busy = (await mainThreadSeconds(devtools, 'ThreadTime')) - busyBefore;
  const untilShown = median(await page.evaluate(() => seen.untilShown));
  await end(training);

  const afterTwo = await inUse(page);
  for (let count = 2; count < 10; count++) await session(training);
  const afterTen = await inUse(page);
  await press(training, 'Exit');
  const after = await withoutScreen(page); // What else the machine does changes by the minute.

  const alone = median([...before.pictures, ...after.pictures]);
  const busyAlone = (before.busy + after.busy) / 2;
  const print = (what: string, value: number, beside: number, unit: string, aim: number) =>
    console.log(
      `${what}: ${value.toFixed(1)} ${unit} beside ${beside.toFixed(1)}, ${(value / beside).toFixed(2)} times (aim: under ${aim})`,
    );
  print('from a camera picture to the new score in the page, beside the detector alone', untilShown, alone, 'ms', 1.3);
  print('main thread busy, beside the same lesson without a screen', busy, busyAlone, 's', 3);
  print('from the whole body in view to the running lesson', startMs / 1000, shortestStartMs / 1000, 's', 1.1);
  print('memory after ten sessions, beside that after two', afterTen.memory, afterTwo.memory, 'MB', 1.05);
}

/** The detector, and a lesson that nobody sees. */
async function withoutScreen(page: Page) {
  const lab = await page
    .context()
    .browser()!
    .newPage({ baseURL: new URL(page.url()).origin });
  await openLesson(lab);
  const pictures = (await lab.evaluate(detectorAlone))['a camera picture']!;
  const devtools = await lab.context().newCDPSession(lab);
  await devtools.send('Performance.enable');
  const busyBefore = await mainThreadSeconds(devtools, 'ThreadTime');
  await lab.evaluate(train, seconds);
  const busy = (await mainThreadSeconds(devtools, 'ThreadTime')) - busyBefore;
  await lab.close();
  return { pictures, busy };
}

async function session(training: Locator, trainedSeconds = 5) {
  await startAtOnce(training);
  await training.getByRole('button', { name: 'Pause' }).waitFor();
  await training.page().evaluate(() => seen.follow());
  await training.page().waitForTimeout(trainedSeconds * 1000);
  await end(training);
}

export async function end(training: Locator) {
  await press(training, 'End session');
  const report = training.page().locator('[data-layer="/training_settlement"]');
  await press(report, 'Back');
  await report.waitFor({ state: 'detached' });
}

interface Seen {
  /** Whether the camera shows anybody. */
  show(isShown: boolean): void;
  /** From the moment somebody steps into the picture until the lesson runs. */
  timeStart(): Promise<number>;
  /** Goes to where the coach moves as the person does. */
  follow(): void;
  /** From each picture of the camera to the score that came of it. */
  untilShown: number[];
}

declare global {
  var seen: Seen;
}

/** Runs in the page, before the app. */
function watch() {
  let camera: MediaStreamTrack;
  let filmedSince = 0;
  const open = navigator.mediaDevices.getUserMedia.bind(navigator.mediaDevices);
  navigator.mediaDevices.getUserMedia = async (wanted) => {
    const stream = await open(wanted);
    [camera] = stream.getVideoTracks() as [MediaStreamTrack];
    filmedSince = performance.now();
    return stream;
  };

  const arrivals = new Map<number, number>();
  const { read } = ReadableStreamDefaultReader.prototype;
  ReadableStreamDefaultReader.prototype.read = async function () {
    const result = await read.call(this);
    if (result.value instanceof VideoFrame) arrivals.set(result.value.timestamp, performance.now());
    return result;
  };
  let lookedAt = 0;
  const watched = new WeakMap<Worker, Map<number, number>>();
  const { postMessage } = Worker.prototype;
  Worker.prototype.postMessage = function (message, more) {
    if (!watched.has(this)) {
      const asked = new Map<number, number>();
      watched.set(this, asked);
      const { onmessage } = this;
      this.onmessage = (event) => {
        lookedAt = asked.get(event.data.id) ?? lookedAt;
        onmessage?.call(this, event);
      };
    }
    const arrivedAt = arrivals.get(message.order?.frame?.timestamp);
    if (arrivedAt) watched.get(this)!.set(message.id, arrivedAt);
    postMessage.call(this, message, more as StructuredSerializeOptions);
  };

  const untilShown: number[] = [];
  const scores = new MutationObserver(() => untilShown.push(performance.now() - lookedAt));
  const labels = ['SCORE', 'Form', 'Steady'];
  globalThis.seen = {
    untilShown,
    show: (isShown) => void (camera.enabled = isShown),
    async timeStart() {
      const start = performance.now();
      camera.enabled = true;
      while (!document.querySelector('main[data-phase=running]')) await new Promise(requestAnimationFrame);
      return performance.now() - start;
    },
    follow() {
      const screen = document.querySelector('main[data-phase=running]')!;
      const lesson = [...screen.querySelectorAll('video')].find((video) => !video.srcObject)!;
      lesson.currentTime = 6 + (((performance.now() - filmedSince) / 1000) % 4);
      untilShown.length = 0;
      scores.disconnect();
      for (const label of screen.querySelectorAll('span')) {
        if (!labels.includes(label.textContent)) continue;
        scores.observe(label.nextElementSibling!, { subtree: true, characterData: true, childList: true });
      }
    },
  };
}
