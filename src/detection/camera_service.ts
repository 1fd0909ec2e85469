import { signal } from '@preact/signals';
import * as z from 'zod/mini';
import { translate, type MessageKey } from '../l10n/translate';
import type { Camera, CameraDescription, CameraRefusal, Cameras, LensDirection } from '../platform/camera';
import { Newest } from '../platform/newest';
import type { StorageService } from '../platform/storage_service';

const preferenceKey = 'pose_prefer_back_camera';

const refusals: Record<CameraRefusal, MessageKey> = {
  denied: 'cameraPermissionDenied',
  dismissed: 'cameraPermissionRequired',
  missing: 'noCameraFound',
  failed: 'cameraInitFailed',
};

type OnImage = (image: VideoFrame) => void;

/** The phone's camera for one screen, which calls `release` when it is left. */
export class CameraService {
  readonly #controller = signal<Camera | undefined>(undefined);
  readonly #work = signal<'none' | 'initializing' | 'switching'>('none');
  readonly #error = signal<MessageKey | undefined>(undefined);
  /** Who has the pictures, those of a camera that opens later included. */
  #onImage: OnImage | undefined;
  #endStream: (() => void) | undefined;
  #initializing: Promise<unknown> | undefined;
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

  /** The outcome is read from `isInitialized` and `errorMessage`. */
  async initialize() {
    if (this.isInitialized || this.isSwitching) return;
    if (!this.isInitializing) {
      this.#work.value = 'initializing';
      const prefersBack = this.storage.get(preferenceKey, z.boolean());
      this.#initializing = this.#open(prefersBack ? 'back' : 'front', (refusal) => refusals[refusal]);
    }
    await this.#initializing;
  }

  /** Gives the new camera, or nothing when there is no other. */
  async switchCamera(): Promise<Camera | undefined> {
    const old = this.controller;
    if (!old || this.#work.value !== 'none') return undefined;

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
    this.#work.value = 'none';
    if (typeof camera === 'string') {
      this.#error.value = explain(camera);
      return undefined;
    }
    this.#controller.value = camera;
    this.#endStream = this.#onImage && camera.watch(this.#onImage);
    camera.onLost(() => {
      if (this.controller !== camera) return;
      this.#close();
      this.#error.value = 'cameraInitFailed';
    });
    void this.storage.save(preferenceKey, camera.lens === 'back');
    return camera;
  }

  #close() {
    this.#endStream?.();
    this.#endStream = undefined;
    this.controller?.close();
    this.#controller.value = undefined;
  }
}
