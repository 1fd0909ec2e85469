export type LensDirection = 'front' | 'back';

export interface CameraDescription {
  name: string;
  lens: LensDirection;
}

/** What keeps a camera from opening. Only after `denied` will the phone not ask the person again. */
export type CameraRefusal = 'denied' | 'dismissed' | 'missing' | 'withheld' | 'failed';

export interface Cameras {
  /** The main ones first. Complete only once a camera was opened: before, phones don't tell which way one looks. */
  list(): Promise<CameraDescription[]>;
  /** Opens the camera described, or the first that looks the way asked for, or else any. Asks for permission first. */
  open(wanted: LensDirection | CameraDescription): Promise<Camera | CameraRefusal>;
}

/** In degrees, clockwise. */
export type Turn = 0 | 90 | 180 | 270;

export interface Camera extends CameraDescription {
  /**
   * How far the pictures are turned before anyone gets them. Whoever sets it knows better than the phone how it is held.
   * Back at 0 when the screen turns, for then the phone turns the pictures itself. Followed inside a view or an effect.
   */
  turn: Turn;
  /** Width by height of the upright picture, as the phone is held now. */
  readonly aspectRatio: number;
  /** For a `<video>` to show, which turns it by itself. */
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
