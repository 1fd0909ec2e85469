import type { HashedWrite } from '../hashed_write';
import { missingCode } from '../missing_code';
import type { Answer, Order } from './hashed_write_worker';

/** In a worker: a hundred megabytes take a phone a second of hashing. */
export const webHashedWrite: HashedWrite = async (path, content, onProgress) => {
  const worker = new Worker(new URL('./hashed_write_worker.ts', import.meta.url), { type: 'module' });
  try {
    return await new Promise((resolve, reject) => {
      worker.onmessage = ({ data }: MessageEvent<Answer>) => {
        if ('error' in data) reject(new DOMException(data.error.message, data.error.name));
        else if (data.md5) resolve({ bytes: data.bytes, md5: data.md5 });
        else onProgress(data.bytes);
      };
      worker.onerror = ({ message }) => {
        missingCode.add(); // Its file may have gone with the last version.
        reject(new Error(`The writing worker failed: ${message}`));
      };
      worker.postMessage({ path, content } satisfies Order, [content]);
    });
  } finally {
    worker.terminate();
  }
};
