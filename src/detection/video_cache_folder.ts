import { strToMd5 } from '../backend/signatures';
import type { Clock } from '../platform/clock';
import type { Files } from '../platform/files';
import { decodeJsonMap, textIn, type JsonMap } from '../platform/json_fields';
import { localIso, storedTime } from '../platform/local_time';
import { logDebug, logError } from '../platform/log';
import { isSameSource, withoutSignature } from './same_source';

export interface CachedVideoFile {
  /** In `Files`. */
  path: string;
  md5: string;
  size: number;
  /** Whether it was there already. */
  fromCache: boolean;
}

/** What a stored video must match. The MD5 decides; without one the address does. */
export interface Origin {
  expectedMd5?: string | undefined;
  sourceUrl?: string | undefined;
}

interface NewVideo extends Required<Origin> {
  downloadUrl: string;
  md5: string;
  size: number;
}

const folder = 'video_cache';
const unfinished = '.download';

const nameOf = (key: string) => `${folder}/${strToMd5(key)}`;
const sideFileOf = (videoPath: string) => videoPath.replace(/mp4$/, 'json');

const plainMd5 = (md5 = '') => md5.trim().toLowerCase();

/** The videos on the phone, each with a side file that tells where it came from and when it was last used. */
export class VideoCacheFolder {
  constructor(
    private readonly files: Files,
    private readonly clock: Clock,
  ) {}

  pathOf(key: string) {
    return `${nameOf(key)}.mp4`;
  }

  temporaryOf(key: string) {
    return this.pathOf(key) + unfinished;
  }

  /** A video that doesn't match is of no use any more and goes. */
  async find(key: string, origin: Origin): Promise<CachedVideoFile | undefined> {
    const path = this.pathOf(key);
    const video = await this.files.read(path);
    if (!video) return undefined;

    const side = await this.#readSideFile(path);
    const fault = faultOf(video, side, origin);
    if (!side || fault) {
      logDebug('VideoCache', `drop key=${withoutSignature(key)}: ${fault}`);
      await this.remove(path);
      return undefined;
    }
    const now = this.#now();
    const used = { cacheKey: key, md5: '', size: video.size, cachedAt: now, ...side, lastAccessedAt: now };
    await this.#writeSideFile(path, used).catch((error: unknown) => logError('VideoCache', error));
    return { path, md5: textIn(side.md5), size: video.size, fromCache: true };
  }

  /**
   * Takes a finished download in. `contentMd5` is what the server calls its MD5, right or wrong: a lesson with a wrong one
   * would otherwise be downloaded each time. The side file goes first: a video without one counts as unknown.
   */
  async add(key: string, { sourceUrl, downloadUrl, expectedMd5, md5, size }: NewVideo): Promise<CachedVideoFile> {
    const path = this.pathOf(key);
    const now = this.#now();
    await this.#writeSideFile(path, {
      cacheKey: key,
      sourceUrl: sourceUrl.trim() || downloadUrl,
      downloadUrl,
      contentMd5: plainMd5(expectedMd5) || md5,
      md5,
      size,
      cachedAt: now,
      lastAccessedAt: now,
    });
    await this.files.rename(this.temporaryOf(key), path);
    return { path, md5, size, fromCache: false };
  }

  /** Gives a video its new key. Whatever fails on the way, the file stands whole under one of the two. */
  async move(oldKey: string, key: string, { sourceUrl = '', expectedMd5 }: Origin) {
    const [from, to] = [this.pathOf(oldKey), this.pathOf(key)];
    await this.#writeSideFile(to, {
      ...(await this.#readSideFile(from)),
      cacheKey: key,
      ...(sourceUrl.trim() && { sourceUrl: sourceUrl.trim() }),
      ...(plainMd5(expectedMd5) && { contentMd5: plainMd5(expectedMd5) }),
    });
    await this.files.rename(from, to);
    await this.files.remove(sideFileOf(from));
    logDebug('VideoCache', `migrated legacy key → ${key}`);
  }

  async videos() {
    const paths = (await this.paths()).filter((path) => path.endsWith('.mp4'));
    return Promise.all(
      paths.map(async (path) => {
        const side = await this.#readSideFile(path);
        const size = (await this.files.read(path))?.size ?? 0;
        return { path, size, lastUsed: storedTime(side?.lastAccessedAt ?? side?.cachedAt) };
      }),
    );
  }

  async unfinished() {
    return (await this.paths()).filter((path) => path.endsWith(unfinished));
  }

  async paths() {
    return (await this.files.list(folder)).map((name) => `${folder}/${name}`);
  }

  async remove(videoPath: string) {
    await this.removeFiles([videoPath, sideFileOf(videoPath)]);
  }

  /** One that can't be removed doesn't keep the others. */
  async removeFiles(paths: string[]) {
    await Promise.all(
      paths.map((path) => this.files.remove(path).catch((error: unknown) => logError('VideoCache', error))),
    );
  }

  /** Empty when there is none, undefined when it can't be read. */
  async #readSideFile(videoPath: string): Promise<JsonMap | undefined> {
    const open = () => this.files.read(sideFileOf(videoPath));
    const file = await open();
    if (!file) return {};
    const readAnew = async () => (await open())?.text(); // What is written anew can't be read to its end.
    try {
      return decodeJsonMap(await file.text().catch(readAnew));
    } catch {
      return undefined;
    }
  }

  #writeSideFile(videoPath: string, side: JsonMap) {
    return this.files.write(sideFileOf(videoPath), new Blob([JSON.stringify(side)]));
  }

  #now() {
    return localIso(this.clock.now());
  }
}

function faultOf({ size }: File, side: JsonMap | undefined, { expectedMd5, sourceUrl = '' }: Origin) {
  const known = side?.size ?? 0;
  if (!side || typeof known !== 'number') return 'invalid side file';
  if (size === 0 || (known >= 1 && Math.trunc(known) !== size)) return `size mismatch actual=${size} expected=${known}`;

  const expected = plainMd5(expectedMd5);
  if (expected) {
    const stored = plainMd5(textIn(side.contentMd5 ?? side.md5));
    return stored === expected ? undefined : `contentMd5 changed cached=${stored} expect=${expected}`;
  }
  const stored = textIn(side.sourceUrl ?? side.downloadUrl);
  return sourceUrl.trim() && !isSameSource(stored, sourceUrl) ? 'sourceUrl changed' : undefined;
}
