import { batch, signal } from '@preact/signals';
import * as z from 'zod/mini';
import { translate, type MessageKey } from '../l10n/translate';
import type { Camera, CameraDescription, CameraRefusal, Cameras, LensDirection, Turn } from '../platform/camera';
import { Newest } from '../platform/newest';
import type { StorageService } from '../platform/storage_service';
import { lyingSide } from '../pose/compare/body_checks';
import type { PoseData } from '../pose/pose_data';

const preferenceKey = 'pose_prefer_back_camera';

const refusals: Record<CameraRefusal, MessageKey> = {
  denied: 'cameraPermissionDenied',
  dismissed: 'cameraPermissionRequired',
  missing: 'noCameraFound',
  withheld: 'browserWithoutCamera',
  failed: 'cameraInitFailed',
};

/** Who bends down for a moment doesn't lie. */
const lyingMs = 700;

type OnImage = (image: VideoFrame) => void;

/** The phone's camera for one screen, which calls `release` when it is left. */
export class CameraService {
  readonly #controller = signal<Camera | undefined>(undefined);
  readonly #work = signal<'none' | 'initializing' | 'switching'>('none');
  readonly #error = signal<MessageKey | undefined>(undefined);
  /** Who has the pictures, those of a camera that opens later included. */
  #onImage: OnImage | undefined;
  #endStream: (() => void) | undefined;
  #opening: Promise<unknown> | undefined;
  /** Of the front camera's picture. The next camera takes it over. */
  #turn: Turn = 0;
  #lyingSince: number | undefined;
  /** Ended by `release`: a camera that opens later is closed at once. */
  readonly #openings = new Newest();

  constructor(
    private readonly cameras: Cameras,
    private readonly storage: StorageService,
  ) {}

  /** The open camera. */
  get controller() {
    return this.#controller.value;
  }

  get isInitialized() {
    return this.controller !== undefined;
  }

  /** There is no camera, and none is being opened. */
  get isClosed() {
    return !this.isInitialized && this.#work.value === 'none';
  }

  get isInitializing() {
    return this.#work.value === 'initializing';
  }

  get isSwitching() {
    return this.#work.value === 'switching';
  }

  /** Why there is no camera, in the current language. */
  get errorMessage() {
    return this.#error.value && translate(this.#error.value);
  }

  get lensDirection() {
    return this.controller?.lens;
  }

  get aspectRatio() {
    return this.controller?.aspectRatio ?? 0.75;
  }

  /** The outcome is read from `isInitialized` and `errorMessage`. Waits along while the camera is being opened. */
  async initialize() {
    if (this.isClosed) {
      this.#work.value = 'initializing';
      const prefersBack = this.storage.get(preferenceKey, z.boolean());
      this.#opening = this.#open(prefersBack ? 'back' : 'front', (refusal) => refusals[refusal]);
    }
    await this.#opening;
  }

  /** Gives the new camera, or nothing when there is no other. */
  async switchCamera(): Promise<Camera | undefined> {
    const old = this.controller;
    if (!old || this.#work.value !== 'none') return undefined;
    return (this.#opening = this.#switch(old));
  }

  async #switch(old: Camera) {
    const turn = this.#openings.begin();
    this.#work.value = 'switching';
    const others = (await this.cameras.list()).filter(({ name }) => name !== old.name);
    if (turn.aborted) return undefined;

    const next = others.find(({ lens }) => lens !== old.lens) ?? others[0];
    if (!next) {
      this.#work.value = 'none';
      return undefined;
    }
    this.#close(); // Most phones open only one camera at a time.
    return this.#open(next, () => 'cameraSwitchFailed');
  }

  /**
   * Whether someone who is to stand does so in the picture. On a phone that stays upright under a page on its side they
   * seem to lie there: after a moment the picture is turned.
   */
  standsUpright({ landmarks, timestamp }: PoseData): boolean {
    const side = lyingSide(landmarks);
    if (!side) this.#lyingSince = undefined;
    else if (timestamp - (this.#lyingSince ??= timestamp) >= lyingMs && this.controller) {
      this.#lyingSince = undefined;
      this.controller.turn = ((this.controller.turn + (side === 'right' ? 270 : 90)) % 360) as Turn;
    }
    return !side;
  }

  /**
   * From now on the pictures go to `onImage` alone: who had them before gets no more. They go on after a switch of the
   * lens, and begin later when the camera isn't open yet.
   */
  startStream(onImage: OnImage) {
    if (this.isStreamingTo(onImage)) return;
    this.#endStream?.();
    this.#onImage = onImage;
    this.#endStream = this.controller?.watch(onImage);
  }

  /** Does nothing once another has taken the stream. */
  stopStream(onImage: OnImage) {
    if (this.#onImage !== onImage) return;
    this.#endStream?.();
    this.#endStream = undefined;
    this.#onImage = undefined;
  }

  restartStream(onImage: OnImage) {
    this.stopStream(onImage);
    this.startStream(onImage);
  }

  isStreamingTo(onImage: OnImage) {
    return this.#onImage === onImage && this.isInitialized;
  }

  release() {
    this.#openings.cancel();
    this.#work.value = 'none';
    this.#close();
    this.#onImage = undefined;
  }

  async #open(wanted: LensDirection | CameraDescription, explain: (refusal: CameraRefusal) => MessageKey) {
    const turn = this.#openings.begin();
    this.#error.value = undefined;
    const camera = await this.cameras.open(wanted);
    if (turn.aborted) {
      if (typeof camera === 'object') camera.close(); // The screen was left in the meantime.
      return undefined;
    }
    // In one step each: whoever follows `isClosed` sees no moment without a camera, nor one without its reason.
    if (typeof camera === 'string') {
      batch(() => {
        this.#work.value = 'none';
        this.#error.value = explain(camera);
      });
      return undefined;
    }
    camera.turn = seenBy(camera, this.#turn);
    batch(() => {
      this.#work.value = 'none';
      this.#controller.value = camera;
    });
    this.#endStream = this.#onImage && camera.watch(this.#onImage);
    camera.onLost(() => {
      if (this.controller !== camera) return;
      batch(() => {
        this.#close();
        this.#error.value = 'cameraLost';
      });
    });
    void this.storage.save(preferenceKey, camera.lens === 'back');
    return camera;
  }

  #close() {
    this.#endStream?.();
    this.#endStream = undefined;
    if (this.controller) this.#turn = seenBy(this.controller, this.controller.turn);
    this.controller?.close();
    this.#controller.value = undefined;
  }
}

/** The back camera looks the other way: what lies on its left there lies on its right here. */
const seenBy = ({ lens }: Camera, turn: Turn) => (lens === 'front' ? turn : (((360 - turn) % 360) as Turn));
