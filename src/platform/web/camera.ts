import { signal } from '@preact/signals';
import type { Camera, CameraDescription, Cameras, Turn } from '../camera';
import { guarded, logError } from '../log';

/** Missing from the type library for pages; Chromium has it there as well as in workers. */
declare const MediaStreamTrackProcessor: new (init: { track: MediaStreamTrack; maxBufferSize: number }) => {
  readable: ReadableStream<VideoFrame>;
};

const format = {
  width: { ideal: 640 },
  height: { ideal: 480 },
  frameRate: { ideal: 30 },
  resizeMode: 'none', // Else an upright picture is cut to a square.
};

/** From one picture to the next, even on a busy phone. */
const longestGapMs = 1000;

/** Until then the last camera is still on, and most phones open only one at a time. */
let closed: Promise<unknown> = Promise.resolve();

export const webCameras: Cameras = {
  async list() {
    const devices = await navigator.mediaDevices.enumerateDevices();
    return devices
      .filter((device) => device.kind === 'videoinput')
      .sort(byNumber)
      .map((device) => ({
        name: device.deviceId,
        lens: lensOf((device as InputDeviceInfo).getCapabilities().facingMode?.[0]),
      }));
  },

  async open(wanted) {
    if (!('MediaStreamTrackProcessor' in window)) return 'withheld'; // As Firefox and Safari do.
    const camera = (wanted === 'back' && (await mainOnBack())) || wanted;
    const which =
      typeof camera === 'object'
        ? { deviceId: { exact: camera.name } }
        : { facingMode: camera === 'back' ? 'environment' : 'user' };
    await closed;
    try {
      const opened = openedCamera(await navigator.mediaDevices.getUserMedia({ video: { ...format, ...which } }));
      // To whoever allows it anew each time, the phone tells only now which cameras it has.
      const main = camera === 'back' ? await mainOnBack() : undefined;
      if (!main || main.name === opened.name) return opened;
      opened.close();
      return webCameras.open(main);
    } catch (error) {
      const name = error instanceof DOMException ? error.name : '';
      if (name === 'NotFoundError') return 'missing';
      if (name === 'NotAllowedError') return (await isAskedAgain()) ? 'dismissed' : 'denied';
      logError('camera', error);
      return 'failed';
    }
  },
};

const mainOnBack = async () => (await webCameras.list()).find(({ lens }) => lens === 'back');

/**
 * The lowest number belongs to the main camera. Of those on its back, a phone lists it last and opens the first: perhaps
 * one that sees too far to get a whole person into the picture.
 */
const byNumber = (one: MediaDeviceInfo, other: MediaDeviceInfo) =>
  one.label.localeCompare(other.label, 'en', { numeric: true });

/** A webcam doesn't say which way it looks: at the person, as the front camera does. */
const lensOf = (facingMode: string | undefined): CameraDescription['lens'] =>
  facingMode === 'environment' ? 'back' : 'front';

async function isAskedAgain() {
  const permission = await navigator.permissions.query({ name: 'camera' });
  return permission.state === 'prompt';
}

function openedCamera(stream: MediaStream): Camera {
  const track = stream.getVideoTracks()[0]!;
  const { deviceId, facingMode } = track.getSettings();
  const turn = signal<Turn>(0);
  const life = new AbortController();
  let reading: Promise<unknown> = Promise.resolve();
  screen.orientation.addEventListener('change', () => (turn.value = 0), life);
  return {
    name: deviceId ?? track.label,
    lens: lensOf(facingMode),
    stream,
    get turn() {
      return turn.value;
    },
    set turn(value) {
      turn.value = 'rotation' in VideoFrame.prototype ? value : 0;
    },
    get aspectRatio() {
      const { width, height } = track.getSettings();
      if (!width || !height) return 0;
      return turn.value % 180 ? height / width : width / height;
    },
    watch(onImage) {
      const watching = new AbortController();
      const hand = (image: VideoFrame) => {
        if (!turn.peek()) return onImage(image);
        const turned = turnedImage(image, turn.peek());
        try {
          onImage(turned);
        } finally {
          turned.close();
        }
      };
      const end = guarded('camera', () => read(track, hand, AbortSignal.any([life.signal, watching.signal])));
      reading = Promise.all([reading, end]);
      return () => watching.abort();
    },
    onLost: (listener) => track.addEventListener('ended', listener), // Doesn't come after our own `stop`.
    close() {
      life.abort();
      const patience = new Promise((resolve) => setTimeout(resolve, longestGapMs)); // Some stand still.
      closed = Promise.race([reading, patience]).then(() => track.stop());
    },
  };
}

/** Nothing is copied: whoever draws or clones it turns it. The type library doesn't know of this yet. */
const turnedImage = (image: VideoFrame, rotation: Turn) => new VideoFrame(image, { rotation } as VideoFrameInit);

/** Ends between two pictures: nobody could close one that is on its way when the stream or the camera ends. */
async function read(track: MediaStreamTrack, onImage: (image: VideoFrame) => void, life: AbortSignal) {
  const reader = new MediaStreamTrackProcessor({ track, maxBufferSize: 1 }).readable.getReader();
  while (!life.aborted) {
    const { value: image } = await reader.read();
    if (!image) return;
    try {
      if (!life.aborted) onImage(image);
    } catch (error) {
      logError('camera picture', error);
    }
    image.close();
  }
  await reader.cancel();
}
