import { translate, translateWithParams } from '../l10n/translate';
import type { ClearableCache } from '../platform/caches';
import type { Clock } from '../platform/clock';
import { type Files, isStorageFull } from '../platform/files';
import type { HashedWrite } from '../platform/hashed_write';
import { logDebug, logError } from '../platform/log';
import { clamp } from '../platform/numbers';
import { loadable } from '../platform/safe_address';
import { VideoCacheFolder, type CachedVideoFile, type Origin } from './video_cache_folder';

interface WantedVideo extends Origin {
  cacheKey: string;
  /** What earlier versions kept it under. */
  legacyKey?: string;
}

export interface VideoCacheProgress {
  received: number;
  /** Unknown when the server doesn't say. */
  total: number | undefined;
  fromCache: boolean;
}

export type VideoDownload = { ok: true; data: CachedVideoFile } | VideoFailure;

/** Nothing is kept of a failed download. `message` can be shown to the person as it is. */
interface VideoFailure {
  ok: false;
  why: 'cancelled' | 'invalidAddress' | 'refused' | 'connectionLost' | 'storageFull' | 'failed';
  message: string;
}

interface DownloadOptions {
  /** Its end cancels the download. */
  life: AbortSignal;
  onProgress?(progress: VideoCacheProgress): void;
}

const mebibyte = 2 ** 20;
const gibibyte = 2 ** 30;
const reserveBytes = 8 * gibibyte;
const mostBytes = 64 * gibibyte;
const fallbackBytes = 16 * gibibyte;
const alwaysKept = 32;

/** Public networks answer everything with their own login page, and some servers refuse with a status of success. */
const notVideo = /^(text|application)\/(html|json|xml)/;

const progressGapMs = 200;
const speedLogGapMs = 5000;

const inMb = (bytes: number | undefined) => (bytes === undefined ? '?' : `${(bytes / mebibyte).toFixed(0)}MB`);

/** The video of a lesson. A course's own key lets its preview and its training share one file. */
export function lessonVideo({ url, courseId, md5 }: { url: string; courseId?: string; md5?: string }): WantedVideo {
  const id = courseId?.trim();
  return { cacheKey: id ? `course:${id}` : url, legacyKey: url, sourceUrl: url, expectedMd5: md5 };
}

/** Keeps reference videos on the phone, where they play without a connection and can be looked at picture by picture. */
export class VideoCacheService implements ClearableCache {
  readonly #folder: VideoCacheFolder;
  /** By the path of the temporary file. */
  readonly #running = new Map<string, Promise<unknown>>();

  constructor(
    private readonly files: Files,
    private readonly write: HashedWrite,
    private readonly clock: Clock,
  ) {
    this.#folder = new VideoCacheFolder(files, clock);
  }

  async tryGetCached({ cacheKey, legacyKey = '', ...origin }: WantedVideo): Promise<CachedVideoFile | undefined> {
    const found = await this.#folder.find(cacheKey, origin);
    if (found || !legacyKey.trim() || legacyKey.trim() === cacheKey.trim()) return found;
    if (!(await this.#folder.find(legacyKey, origin))) return undefined;
    await this.#folder.move(legacyKey, cacheKey, origin).catch(logFault);
    return (await this.#folder.find(cacheKey, origin)) ?? this.#folder.find(legacyKey, origin);
  }

  /** Never rejects. A second caller for the same video waits for the first and finds its file. */
  async getOrDownload(downloadUrl: string, video: WantedVideo, options: DownloadOptions): Promise<VideoDownload> {
    const temporary = this.#folder.temporaryOf(video.cacheKey);
    const givenUp = new Promise((resolve) => options.life.addEventListener('abort', resolve));
    while (this.#running.has(temporary) && !options.life.aborted) {
      await Promise.race([this.#running.get(temporary), givenUp]);
    }
    if (options.life.aborted) return cancelled();

    const download = this.#getOrDownload(downloadUrl, video, options)
      .catch(async (error: unknown) => {
        // Browsers rarely tell how much room there is. Here it turns out.
        if (!isStorageFull(error) || !(await this.#evictIfNeeded(0, 0))) throw error;
        return this.#getOrDownload(downloadUrl, video, options);
      })
      .catch((error: unknown) => failureOf(error, options.life))
      .finally(async () => {
        await this.#folder.removeFiles([temporary]);
        this.#running.delete(temporary);
      });
    this.#running.set(temporary, download);
    return download;
  }

  async clear() {
    const paths = await this.#folder.paths();
    await this.#folder.removeFiles(paths.filter((path) => !this.#running.has(path)));
  }

  async #getOrDownload(
    downloadUrl: string,
    video: WantedVideo,
    { life, onProgress }: DownloadOptions,
  ): Promise<VideoDownload> {
    const { cacheKey, sourceUrl = '', expectedMd5 = '' } = video;
    const cached = await this.tryGetCached(video);
    if (cached) {
      onProgress?.({ received: cached.size, total: cached.size, fromCache: true });
      return { ok: true, data: cached };
    }
    if (!/^https?:\/\//.test(downloadUrl)) return failure('invalidAddress', translate('invalidVideoUrl'));

    const begin = this.clock.now();
    const response = await fetch(loadable(downloadUrl), { signal: life, cache: 'no-store' }); // Or the browser keeps a copy, too.
    const isVideo = !notVideo.test(response.headers.get('content-type') ?? '');
    if (!response.ok || !response.body || !isVideo) {
      void response.body?.cancel();
      return failure('refused', translateWithParams('videoRefused', { code: response.status }));
    }
    const total = announcedBytes(response);
    await this.#evictIfNeeded(total ?? 0);
    logDebug('VideoCache', `start host=${new URL(downloadUrl).host} total=${inMb(total)}`);

    const report = this.#throttle(total, onProgress);
    const { bytes, md5 } = await this.write(this.#folder.temporaryOf(cacheKey), response.body, report);
    if (bytes < (total ?? 1)) return failure('connectionLost', translate('videoConnectionLost'));

    const data = await this.#folder.add(cacheKey, { sourceUrl, downloadUrl, expectedMd5, md5, size: bytes });
    await this.#evictIfNeeded(0).catch(logFault); // Its length may not have been known before.
    logDebug('VideoCache', `downloaded size=${inMb(bytes)} time=${this.clock.now() - begin}ms`);
    return { ok: true, data };
  }

  #throttle(total: number | undefined, onProgress: DownloadOptions['onProgress']) {
    let reportedAt = -Infinity;
    let logged = { at: this.clock.now(), received: 0 };
    return (received: number) => {
      const now = this.clock.now();
      const sinceLog = now - logged.at;
      if (sinceLog >= speedLogGapMs) {
        const speed = (received - logged.received) / mebibyte / (sinceLog / 1000);
        logDebug('VideoCache', `${inMb(received)}/${inMb(total)} now=${speed.toFixed(2)}MB/s`);
        logged = { at: now, received };
      }
      if (now - reportedAt < progressGapMs && received !== total) return;
      reportedAt = now;
      onProgress?.({ received, total, fromCache: false });
    };
  }

  /** Videos that nobody has watched for the longest time make room. Answers whether any did. */
  async #evictIfNeeded(incomingBytes: number, knownFree?: number) {
    const leftovers = await this.#folder.unfinished();
    await this.#folder.removeFiles(leftovers.filter((path) => !this.#running.has(path)));

    const videos = (await this.#folder.videos()).sort((a, b) => b.lastUsed - a.lastUsed);
    let cached = videos.reduce((sum, { size }) => sum + size, 0);
    const budget = budgetOf(cached, knownFree ?? (await this.files.freeBytes()));
    const { length } = videos;
    while (incomingBytes + cached > budget && videos.length > alwaysKept) {
      const { path, size } = videos.pop()!;
      await this.#folder.remove(path);
      cached -= size;
      logDebug('VideoCache', `evicted ${path} keep=${videos.length} total≈${inMb(cached)} budget≈${inMb(budget)}`);
    }
    return videos.length < length;
  }
}

const budgetOf = (cached: number, free: number | undefined) =>
  free === undefined ? fallbackBytes : clamp(free + cached - reserveBytes, 0, mostBytes);

const logFault = (error: unknown) => logError('VideoCache', error);

function announcedBytes({ headers }: Response) {
  if (headers.has('content-encoding')) return undefined; // Then it is the length of the packed file.
  return Number(headers.get('content-length')) || undefined;
}

const cancelled = () => failure('cancelled', translate('videoDownloadCancelled'));

const failure = (why: VideoFailure['why'], message: string): VideoFailure => ({ ok: false, why, message });

function failureOf(error: unknown, life: AbortSignal) {
  if (life.aborted) return cancelled();
  logFault(error);
  const name = error instanceof Error ? error.name : '';
  if (isStorageFull(error)) return failure('storageFull', translate('videoStorageFull'));
  // `fetch` and its content report a broken connection this way.
  if (name === 'TypeError') return failure('connectionLost', translate('videoConnectionLost'));
  return failure('failed', translate('videoLoadFailed'));
}
