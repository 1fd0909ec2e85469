import { hashedWrite, type Content } from '../hashed_write';
import { locate } from './files';

export interface Order {
  path: string;
  content: Content;
}
/** The MD5 comes with the last one. */
export type Answer = { bytes: number; md5?: string } | { error: { name: string; message: string } };

const answer = (message: Answer) => postMessage(message);

self.onmessage = async ({ data: { path, content } }: MessageEvent<Order>) => {
  try {
    answer(await hashedWrite(write)(path, content, (bytes) => answer({ bytes })));
  } catch (error) {
    const { name, message } = error as Error;
    answer({ error: { name, message } }); // Not every error can be posted as it is.
  }
};

/** Missing from the type library for pages: only workers have it. */
interface SyncHandle extends FileSystemFileHandle {
  createSyncAccessHandle(): Promise<{
    truncate(bytes: number): void;
    write(chunk: Uint8Array, options: { at: number }): number;
    close(): void;
  }>;
}

/** Three times as fast as the way that is open to pages. */
async function write(path: string, content: Content) {
  const { folder, name } = await locate(path, true);
  const handle = (await folder.getFileHandle(name, { create: true })) as SyncHandle;
  const file = await handle.createSyncAccessHandle();
  let at = 0;
  const sink = new WritableStream<Uint8Array>({
    write(chunk) {
      const written = file.write(chunk, { at });
      // With a full disk, private windows answer with some huge number.
      if (written !== chunk.length) throw new DOMException('No room for the rest', 'QuotaExceededError');
      at += written;
    },
  });
  try {
    file.truncate(0);
    await content.pipeTo(sink);
  } catch (error) {
    file.truncate(0); // At once: Chromium may delete all databases when one of them finds no room.
    throw error;
  } finally {
    file.close();
  }
}
