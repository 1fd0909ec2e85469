import { PoseLandmarker, type PoseLandmarkerOptions } from '@mediapipe/tasks-vision';
import wasmLoaderPath from '@mediapipe/tasks-vision/vision_wasm_module_internal.js?url';
import wasmBinaryPath from '@mediapipe/tasks-vision/vision_wasm_module_internal.wasm?url';
import { logError } from '../log';
import { mean } from '../numbers';
import type { Area, Detection } from '../pose_detector';
import { keepOffline } from './keep_offline';

export type Order = { options: PoseLandmarkerOptions } | { frame: VideoFrame; hidden: Area | undefined };
export type Answer = { detection?: Detection } | { error: string };

const modelAssetPath = new URL('../../../node_modules/.cache/pose/pose_lite.task', import.meta.url).href;

const longestSide = 480;
const canvas = new OffscreenCanvas(1, 1);
const drawing = canvas.getContext('2d', { alpha: false })!;

/** The detector reads all pictures through it. Once the phone has taken that away, it would see the last one for ever. */
const graphics = new OffscreenCanvas(1, 1);
graphics.addEventListener('webglcontextlost', () => {
  throw new Error('The phone has taken the graphics away');
});

let options: PoseLandmarkerOptions = {};
let landmarker: Promise<PoseLandmarker> | undefined;
let lastTime = 0;

self.onmessage = async ({ data }: MessageEvent<{ id: number; order: Order }>) => {
  const answer: Answer = await carryOut(data.order).catch((error: unknown) => ({ error: String(error) }));
  postMessage({ id: data.id, answer });
};

async function carryOut(order: Order): Promise<Answer> {
  if ('frame' in order) return { detection: await detect(order) };

  options = order.options;
  if (landmarker) await (await landmarker).setOptions(options);
  else await start();
  return {};
}

function start() {
  landmarker = PoseLandmarker.createFromOptions(
    { wasmLoaderPath, wasmBinaryPath },
    { ...options, canvas: graphics, baseOptions: { modelAssetPath, delegate: 'CPU' } },
  );
  landmarker
    // The worker itself, too: an update takes it away from pages that are still open, and they may start another.
    .then(() => keepOffline([self.location.href, wasmLoaderPath, wasmBinaryPath, modelAssetPath]))
    .catch((error: unknown) => logError('pose worker', error));
  return landmarker;
}

async function detect({ frame, hidden }: Extract<Order, { frame: VideoFrame }>): Promise<Detection> {
  try {
    const finder = await landmarker!;
    const begin = performance.now();
    const picture = shrink(frame);
    if (hidden) {
      const { width, height } = picture;
      drawing.fillRect(hidden.x * width, hidden.y * height, hidden.width * width, hidden.height * height);
    }
    // A time that doesn't grow breaks the detector for good, and the camera's own starts again with each stream.
    lastTime = Math.max(lastTime + 1, begin);
    const { landmarks } =
      options.runningMode === 'VIDEO' ? finder.detectForVideo(picture, lastTime) : finder.detect(picture);
    return {
      poses: landmarks.map((found) => ({
        score: mean(found.map(({ visibility }) => visibility)),
        landmarks: found,
      })),
      processingTimeMs: Math.round(performance.now() - begin),
      imageWidth: frame.displayWidth,
      imageHeight: frame.displayHeight,
    };
  } finally {
    frame.close();
  }
}

/** The detector takes frames as they come, but reads large ones two to three times as slowly as a small drawing. */
function shrink(frame: VideoFrame) {
  const scale = Math.min(1, longestSide / Math.max(frame.displayWidth, frame.displayHeight));
  canvas.width = Math.round(frame.displayWidth * scale);
  canvas.height = Math.round(frame.displayHeight * scale);
  drawing.drawImage(frame, 0, 0, canvas.width, canvas.height);
  return canvas;
}
