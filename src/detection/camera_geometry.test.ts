import { expect, test } from 'vitest';
import { resolveCameraDisplayMetrics } from './camera_display_metrics';
import { ContainLayout } from './contain_layout';

test('a picture lies whole in a box, or covers it', () => {
  const picture = { width: 200, height: 100 };
  const box = { width: 50, height: 50 };
  expect(ContainLayout.compute(picture, box).rect).toEqual({ left: 0, top: 12.5, right: 50, bottom: 37.5 });
  const covering = ContainLayout.cover(picture, box);
  expect(covering.rect).toEqual({ left: -25, top: 0, right: 75, bottom: 50 });
  expect(covering.mapLandmark(false, 150, 50)).toEqual({ x: 50, y: 25 });
  expect(covering.mapLandmark(true, 0, 0)).toEqual({ x: 75, y: 0 });

  const unknown = ContainLayout.cover({ width: 0, height: 100 }, box);
  expect(unknown.rect).toEqual({ left: 0, top: 0, right: 0, bottom: 0 });
  expect(unknown.mapLandmark(true, 5, 5)).toEqual({ x: 0, y: 0 });
});

const upright = { width: 400, height: 900 };
const onItsSide = { width: 900, height: 400 };

test.each([
  ['no camera yet', upright, { cameraAspectRatio: 0 }, [0.75, { width: 75, height: 100 }, 144]],
  [
    'full screen',
    upright,
    { cameraAspectRatio: 4 / 3, isVideoFullScreen: true },
    [0.75, { width: 75, height: 100 }, 152],
  ],
  [
    'turned since the last picture',
    onItsSide,
    { cameraAspectRatio: 0.5, pictureSize: { width: 480, height: 640 } },
    [2, { width: 640, height: 480 }, 144],
  ],
  [
    'full screen on its side',
    onItsSide,
    { cameraAspectRatio: 2, pictureSize: { width: 640, height: 480 }, isVideoFullScreen: true },
    [2, { width: 640, height: 480 }, 160],
  ],
])('the camera picture on a phone: %s', (_, screen, given, [aspectRatio, overlaySourceSize, pipWidth]) => {
  expect(resolveCameraDisplayMetrics({ screen, isVideoFullScreen: false, ...given })).toEqual({
    aspectRatio,
    overlaySourceSize,
    pipWidth,
  });
});
