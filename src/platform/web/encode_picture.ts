// oxlint-disable-next-line import/default -- Vite makes the worker, within this file: it has to be there without a connection.
import EncodingWorker from './encode_picture_worker?worker&inline';
import type { Order } from './encode_picture_worker';

/**
 * Takes the canvas' content with it. In a worker: on the page, Chromium writes a picture only in spare moments, and with
 * anything moving a poster takes seven seconds. By then, the tap on "Share" no longer opens the phone's sheet.
 */
export async function encodePicture(canvas: OffscreenCanvas, options: ImageEncodeOptions): Promise<Blob> {
  const picture = canvas.transferToImageBitmap();
  const worker = new EncodingWorker();
  try {
    return await new Promise((resolve, reject) => {
      worker.onmessage = ({ data }: MessageEvent<Blob | undefined>) =>
        data ? resolve(data) : reject(new Error('The picture could not be encoded'));
      worker.onerror = ({ message }) => reject(new Error(`The encoding worker failed: ${message}`));
      worker.postMessage({ picture, options } satisfies Order, [picture]);
    });
  } finally {
    worker.terminate();
  }
}
