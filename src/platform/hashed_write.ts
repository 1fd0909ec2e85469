import { md5 } from '@noble/hashes/legacy.js';
import { bytesToHex } from '@noble/hashes/utils.js';

export type Content = ReadableStream<Uint8Array<ArrayBuffer>>;

/**
 * Writes what arrives to a path in `Files` and tells its MD5, in lower-case hexadecimal. Rejects with the content's own
 * error when that breaks off, and with a `QuotaExceededError` when there is no room.
 */
export type HashedWrite = (
  path: string,
  content: Content,
  onProgress: (bytes: number) => void,
) => Promise<{ bytes: number; md5: string }>;

export const hashedWrite =
  (write: (path: string, content: Content) => Promise<void>): HashedWrite =>
  async (path, content, onProgress) => {
    const digest = md5.create();
    let bytes = 0;
    const watched = new TransformStream<Uint8Array<ArrayBuffer>, Uint8Array<ArrayBuffer>>({
      transform(chunk, onward) {
        digest.update(chunk);
        bytes += chunk.length;
        onward.enqueue(chunk);
        onProgress(bytes);
      },
    });
    await write(path, content.pipeThrough(watched));
    return { bytes, md5: bytesToHex(digest.digest()) };
  };
