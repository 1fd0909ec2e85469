import { sha256 } from '@noble/hashes/sha2.js';
import { bytesToHex, utf8ToBytes } from '@noble/hashes/utils.js';
import * as z from 'zod/mini';
import type { ClearableCache } from '../platform/caches';
import type { Clock } from '../platform/clock';
import type { Files } from '../platform/files';
import { localIso } from '../platform/local_time';
import { logDebug, logError } from '../platform/log';
import type { Disk } from '../platform/storage_service';

/** The voice in which lines are spoken. What was made with another voice or speed is made again. */
export const ttsCacheConfig = { engineVersion: 'matcha-icefall-zh-en@v1', speakerId: 0, speechSpeed: 1.12 };

/** Makes a wave file in memory, or nothing when that isn't possible. */
type Synthesize = (text: string) => Promise<Blob | undefined>;

const ttsCacheEntry = z.object({
  cacheKey: z.string(),
  text: z.string(),
  relativePath: z.string(),
  sizeBytes: z.number(),
  cachedAt: z.string(),
  lastAccessedAt: z.string(),
  engineVersion: z.string(),
  speed: z.number(),
});
type TtsCacheEntry = z.infer<typeof ttsCacheEntry>;

interface TtsWarmupResult {
  /** Where the sound of each text lies. */
  paths: Map<string, string>;
  hits: number;
  misses: number;
  failed: number;
}

export interface TtsWarmupProgress {
  done: number;
  total: number;
}

export interface WarmupOptions {
  synthesize: Synthesize;
  /** Ends the warm-up before the next text. */
  life?: AbortSignal;
  priorityTexts?: string[];
  onProgress?(progress: TtsWarmupProgress): void;
}

const maxBytes = 256 * 2 ** 20;
const shortestWaveBytes = 512;

export function ttsCacheKeyFor(text: string): string {
  const { engineVersion: engine, speechSpeed: speed, speakerId: sid } = ttsCacheConfig;
  return bytesToHex(sha256(utf8ToBytes(JSON.stringify({ text: text.trim(), engine, speed, sid }))));
}

/** Keeps the sound of lines that are known in advance, so that they are heard without a wait. */
export class TtsAudioCache implements ClearableCache {
  readonly #disk: Disk;
  readonly #files: Files;
  readonly #clock: Clock;
  #entries = new Map<string, TtsCacheEntry>();
  #opening?: Promise<void>;

  constructor({ disk, files, clock }: { disk: Disk; files: Files; clock: Clock }) {
    this.#disk = disk;
    this.#files = files;
    this.#clock = clock;
  }

  /** Where the sound of the text lies. Never fails: a cache that can't be read has nothing cached. */
  async lookup(text: string): Promise<string | undefined> {
    await this.#open();
    const entry = this.#entries.get(ttsCacheKeyFor(text));
    if (!entry) return undefined;
    if (!(await this.#isValid(entry))) {
      await this.#remove(entry.cacheKey);
      return undefined;
    }
    this.#save({ ...entry, lastAccessedAt: this.#now() });
    return entry.relativePath;
  }

  /** The same, but a missing sound is made and kept first. */
  async ensure(text: string, synthesize: Synthesize): Promise<string | undefined> {
    return (await this.lookup(text)) ?? (await this.#make(text.trim(), synthesize));
  }

  async ensureAll(texts: string[], options: WarmupOptions): Promise<TtsWarmupResult> {
    const { synthesize, life, priorityTexts = [], onProgress } = options;
    const lines = new Set([...priorityTexts, ...texts].map((text) => text.trim()).filter(Boolean));
    const result: TtsWarmupResult = { paths: new Map(), hits: 0, misses: 0, failed: 0 };
    let done = 0;
    for (const line of lines) {
      if (life?.aborted) break;
      const known = await this.lookup(line);
      const path = known ?? (await this.#make(line, synthesize));
      if (known) result.hits++;
      else result.misses++;
      if (path) result.paths.set(line, path);
      else result.failed++;
      onProgress?.({ done: ++done, total: lines.size });
    }
    return result;
  }

  async bytes() {
    await this.#open();
    let sum = 0;
    for (const { sizeBytes } of this.#entries.values()) sum += sizeBytes;
    return sum;
  }

  async clear() {
    await this.#open();
    await Promise.all([...this.#entries.keys()].map((key) => this.#remove(key)));
  }

  #open() {
    this.#opening ??= this.#readIndex().catch((error: unknown) => logError('TtsCache', error));
    return this.#opening;
  }

  /** Reads no sound: with two thousand of them, the first training of each run would begin many seconds later. */
  async #readIndex() {
    const stored = await this.#disk.readAll();
    await Promise.all(
      Array.from(stored, async ([key, value]) => {
        const entry = z.safeParse(ttsCacheEntry, value).data;
        if (entry) this.#entries.set(key, entry);
        if (!entry || !isInTodaysVoice(entry)) await this.#remove(key);
      }),
    );
    logDebug('TtsCache', 'ready count=', this.#entries.size);
  }

  /** Whether the file is there, whole and a wave file. */
  async #isValid({ relativePath, sizeBytes }: TtsCacheEntry) {
    try {
      const file = await this.#files.read(relativePath);
      if (!file || file.size < shortestWaveBytes || file.size !== sizeBytes) return false;
      const head = await file.slice(0, 12).text();
      return head.startsWith('RIFF') && head.endsWith('WAVE');
    } catch {
      return false; // A damaged disk. Whoever looks for a line waits for the answer and must get one.
    }
  }

  async #make(text: string, synthesize: Synthesize) {
    const wave = text ? await synthesize(text) : undefined;
    if (!wave || wave.size < shortestWaveBytes) return undefined;

    const cacheKey = ttsCacheKeyFor(text);
    const relativePath = `tts_cache/${cacheKey}.wav`;
    try {
      await this.#files.write(relativePath, wave);
    } catch (error) {
      logError('TtsCache', error);
      return undefined;
    }
    const { engineVersion, speechSpeed: speed } = ttsCacheConfig;
    const now = this.#now();
    this.#save({
      cacheKey,
      text,
      relativePath,
      sizeBytes: wave.size,
      cachedAt: now,
      lastAccessedAt: now,
      engineVersion,
      speed,
    });
    await this.#evict();
    return relativePath;
  }

  /** Those that weren't heard for the longest time make room. */
  async #evict() {
    let bytes = await this.bytes();
    const byAge = [...this.#entries.values()].sort((a, b) => (a.lastAccessedAt < b.lastAccessedAt ? -1 : 1));
    for (const entry of byAge) {
      if (bytes <= maxBytes) return;
      bytes -= entry.sizeBytes;
      await this.#remove(entry.cacheKey);
    }
  }

  #save(entry: TtsCacheEntry) {
    this.#entries.set(entry.cacheKey, entry);
    this.#write(entry.cacheKey, entry);
  }

  async #remove(key: string) {
    const path = this.#entries.get(key)?.relativePath;
    this.#entries.delete(key);
    this.#write(key, undefined);
    if (path) await this.#files.remove(path).catch((error: unknown) => logError('TtsCache', error));
  }

  #write(key: string, entry: TtsCacheEntry | undefined) {
    void this.#disk.write({ [key]: entry }).catch((error: unknown) => logError('TtsCache', error));
  }

  #now() {
    return localIso(this.#clock.now());
  }
}

const isInTodaysVoice = ({ engineVersion, speed }: TtsCacheEntry) =>
  engineVersion === ttsCacheConfig.engineVersion && Math.abs(speed - ttsCacheConfig.speechSpeed) <= 0.001;
