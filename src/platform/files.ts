/** The app's own files. Paths look like `courses/12/intro.mp4`; folders come and go with their files. */
export interface Files {
  read(path: string): Promise<File | undefined>;
  /** The file appears whole or not at all. */
  write(path: string, content: Blob | ReadableStream<Uint8Array<ArrayBuffer>>): Promise<void>;
  /** Takes the place of what stood under the new name. */
  rename(from: string, to: string): Promise<void>;
  remove(path: string): Promise<void>;
  /** The names of the files in a folder; none when there is no such folder. */
  list(folder: string): Promise<string[]>;
  /** Bytes that may still be stored, as far as the phone tells. */
  freeBytes(): Promise<number | undefined>;
}

/** Whether something couldn't be written because there is no room for it. */
export const isStorageFull = (error: unknown) => error instanceof DOMException && error.name === 'QuotaExceededError';
