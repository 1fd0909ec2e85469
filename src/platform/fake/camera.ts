import type { Camera, CameraDescription, CameraRefusal, Cameras, Turn } from '../camera';
import { FakeVideoFrames } from './video_frames';

export class FakeCameras implements Cameras {
  devices: CameraDescription[] = [
    { name: 'camera 0', lens: 'back' },
    { name: 'camera 1', lens: 'front' },
  ];
  /** What the next openings end in. */
  refusal?: CameraRefusal | undefined;
  /** Openings wait for this. */
  ready: Promise<unknown> = Promise.resolve();
  /** Those whose light is on. */
  readonly on = new Set<FakeCamera>();
  readonly frames = new FakeVideoFrames();

  async list() {
    return this.devices;
  }

  async open(wanted: Parameters<Cameras['open']>[0]) {
    await this.ready;
    if (this.refusal) return this.refusal;
    const found =
      typeof wanted === 'object' ? wanted : (this.devices.find(({ lens }) => lens === wanted) ?? this.devices[0]);
    return found ? new FakeCamera(found, this) : 'missing';
  }

  /** Each open camera delivers a picture. */
  shoot() {
    for (const camera of this.on) camera.shoot();
  }
}

class FakeCamera implements Camera {
  readonly name: string;
  readonly lens: Camera['lens'];
  turn: Turn = 0;
  readonly aspectRatio = 0.75;
  readonly stream = {} as MediaStream;
  readonly #watchers = new Set<(image: VideoFrame) => void>();
  #lost = () => {};

  constructor(
    { name, lens }: CameraDescription,
    private readonly cameras: FakeCameras,
  ) {
    this.name = name;
    this.lens = lens;
    cameras.on.add(this);
  }

  watch(onImage: (image: VideoFrame) => void) {
    this.#watchers.add(onImage);
    return () => void this.#watchers.delete(onImage);
  }

  shoot() {
    for (const onImage of this.#watchers) {
      const image = this.cameras.frames.make();
      onImage(image);
      image.close();
    }
  }

  onLost(listener: () => void) {
    this.#lost = listener;
  }

  /** Another app takes the camera. */
  takeAway() {
    this.cameras.on.delete(this);
    this.#lost();
  }

  close() {
    this.cameras.on.delete(this);
  }
}
