import { useLayoutEffect, useRef } from 'preact/hooks';
import type { Camera } from '../../platform/camera';
import { guarded } from '../../platform/log';
import css from './camera_preview.module.css';

/** What the camera sees now; people see themselves as in a mirror. */
export function CameraPreview({ camera }: { camera: Camera }) {
  const video = useRef<HTMLVideoElement>(null);
  useLayoutEffect(() => {
    const element = video.current!;
    element.srcObject = camera.stream;
    // A browser that has frozen the page leaves the picture standing when it wakes it.
    const goOn = () => void guarded('camera preview', () => element.play());
    document.addEventListener('resume', goOn);
    return () => {
      document.removeEventListener('resume', goOn);
      element.srcObject = null; // Else it plays on, out of sight, and keeps the whole view in memory.
    };
  }, [camera]);
  return (
    <div class={css.box}>
      <video ref={video} class={css.video} data-lens={camera.lens} data-turn={camera.turn} muted playsInline autoPlay />
    </div>
  );
}
