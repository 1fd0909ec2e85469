import { clamp } from '../platform/numbers';
import type { Size } from './contain_layout';

interface CameraDisplayMetrics {
  /** Of the camera's picture as this screen shows it. */
  aspectRatio: number;
  /** What the landmarks drawn over it refer to. */
  overlaySourceSize: Size;
  /** Of the small camera picture that floats over the video. */
  pipWidth: number;
}

/** The picture lies the way the screen does, whichever way the camera reported it. */
export function resolveCameraDisplayMetrics(given: {
  screen: Size;
  cameraAspectRatio: number;
  /** Of the picture in which landmarks were found, if there was one. */
  pictureSize?: Size | undefined;
  isVideoFullScreen: boolean;
}): CameraDisplayMetrics {
  const { screen, pictureSize, isVideoFullScreen } = given;
  const isLandscape = screen.width > screen.height;
  const reported = given.cameraAspectRatio > 0 ? given.cameraAspectRatio : 0.75;
  const aspectRatio = isLandscape ? Math.max(reported, 1 / reported) : Math.min(reported, 1 / reported);

  const shortest = Math.min(screen.width, screen.height);
  const longest = Math.max(screen.width, screen.height);
  const pipWidth = !isVideoFullScreen
    ? shortest * 0.36
    : isLandscape
      ? clamp(shortest * 0.4, 140, longest * 0.42)
      : shortest * 0.38;

  return { aspectRatio, overlaySourceSize: overlaySize(pictureSize, aspectRatio), pipWidth };
}

function overlaySize(picture: Size | undefined, aspectRatio: number): Size {
  if (!picture || picture.width <= 0 || picture.height <= 0) return { width: aspectRatio * 100, height: 100 };
  const liesTheSameWay = picture.width >= picture.height === aspectRatio >= 1;
  return liesTheSameWay ? picture : { width: picture.height, height: picture.width };
}
