import type { Files } from '../files';

/** A move that is missing from the type library. */
interface MovableHandle extends FileSystemFileHandle {
  move(folder: FileSystemDirectoryHandle, name: string): Promise<void>;
}

export const webFiles: Files = {
  async read(path) {
    try {
      const { folder, name } = await locate(path, false);
      return await (await folder.getFileHandle(name)).getFile();
    } catch (error) {
      if (isMissing(error)) return undefined;
      throw error;
    }
  },

  async write(path, content) {
    const { folder, name } = await locate(path, true);
    const isNew = (await webFiles.read(path)) === undefined;
    const file = await folder.getFileHandle(name, { create: true });
    const stream = content instanceof Blob ? content.stream() : content;
    try {
      await stream.pipeTo(await file.createWritable());
    } catch (error) {
      if (isNew) await webFiles.remove(path); // An empty one would stay. An old one stays as it was.
      throw error;
    }
  },

  async rename(from, to) {
    const old = await locate(from, false);
    const fresh = await locate(to, true);
    const file = (await old.folder.getFileHandle(old.name)) as MovableHandle;
    try {
      await file.move(fresh.folder, fresh.name);
    } catch (error) {
      if (!(error instanceof DOMException && error.name === 'NotAllowedError')) throw error;
      // Chromium on phones refused every move until version 126.
      await webFiles.write(to, await file.getFile());
      await old.folder.removeEntry(old.name);
    }
  },

  async remove(path) {
    try {
      const { folder, name } = await locate(path, false);
      await folder.removeEntry(name);
    } catch (error) {
      if (!isMissing(error)) throw error;
    }
  },

  async list(path) {
    try {
      const { folder } = await locate(`${path}/-`, false);
      const names: string[] = [];
      for await (const [name, entry] of folder.entries()) if (entry.kind === 'file') names.push(name);
      return names;
    } catch (error) {
      if (isMissing(error)) return [];
      throw error;
    }
  },

  async freeBytes() {
    const { quota, usage } = await navigator.storage.estimate();
    if (quota === undefined || usage === undefined || quota - usage === toldToAll) return undefined;
    return quota - usage;
  },
};

/** Since version 138, Chromium says that 10 GiB are free, whatever is true: nobody is to be known by their disk. */
const toldToAll = 10 * 2 ** 30;

export async function locate(path: string, create: boolean) {
  const folders = path.split('/');
  const name = folders.pop()!;
  let folder = await navigator.storage.getDirectory();
  for (const part of folders) folder = await folder.getDirectoryHandle(part, { create });
  return { folder, name };
}

const isMissing = (error: unknown) => error instanceof DOMException && error.name === 'NotFoundError';
