export type LensDirection = 'front' | 'back';

export interface CameraDescription {
  name: string;
  lens: LensDirection;
}

/** What keeps a camera from opening. Only after `denied` will the phone not ask the person again. */
export type CameraRefusal = 'denied' | 'dismissed' | 'missing' | 'failed';

export interface Cameras {
  /** Complete only once a camera was opened: before, phones don't tell which way one looks. */
  list(): Promise<CameraDescription[]>;
  /** Opens the camera described, or the first that looks the way asked for, or else any. Asks for permission first. */
  open(wanted: LensDirection | CameraDescription): Promise<Camera | CameraRefusal>;
}

export interface Camera extends CameraDescription {
  /** Width by height of the upright picture, as the phone is held now. */
  readonly aspectRatio: number;
  /** For a `<video>` to show. */
  readonly stream: MediaStream;
  /**
   * Calls back with each picture, upright and not mirrored, until the returned end is called. The picture is closed
   * after the callback: `clone()` keeps it without copying. A camera stands still when a few are left open.
   */
  watch(onImage: (image: VideoFrame) => void): () => void;
  /** Calls back when the phone takes the camera away: for another app, or because it was unplugged. */
  onLost(listener: () => void): void;
  close(): void;
}
