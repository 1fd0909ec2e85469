import { useLayoutEffect, useRef } from 'preact/hooks';
import type { PoseVideoSession } from './pose_video_session';
import css from './pose_video_view.module.css';

/** Shows a video in its own shape. Shown in another place, it moves there and plays on. */
export function PoseVideoView({ session }: { session: PoseVideoSession }) {
  const box = useRef<HTMLDivElement>(null);
  useLayoutEffect(() => box.current!.replaceChildren(session.player.element), [session]);
  return <div ref={box} class={css.box} style={{ aspectRatio: session.aspectRatio }} />;
}
