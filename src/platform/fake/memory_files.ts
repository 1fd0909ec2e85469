import type { Files } from '../files';

/** Files that live as long as the test. */
export class MemoryFiles implements Files {
  readonly content = new Map<string, File>();
  free: number | undefined = 10 ** 10;

  async read(path: string) {
    return this.content.get(path);
  }

  async write(path: string, content: Blob | ReadableStream<Uint8Array<ArrayBuffer>>) {
    const blob = content instanceof Blob ? content : await new Response(content).blob();
    this.content.set(path, new File([blob], path.split('/').at(-1)!));
  }

  async rename(from: string, to: string) {
    const file = this.content.get(from);
    if (!file) throw new DOMException(from, 'NotFoundError');
    this.content.delete(from);
    this.content.set(to, file);
  }

  async remove(path: string) {
    this.content.delete(path);
  }

  async list(folder: string) {
    const within = [...this.content.keys()].filter((path) => path.startsWith(`${folder}/`));
    return within.map((path) => path.slice(folder.length + 1)).filter((name) => !name.includes('/'));
  }

  async freeBytes() {
    return this.free;
  }
}
