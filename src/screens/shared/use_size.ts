import type { RefObject } from 'preact';
import { useLayoutEffect, useRef, useState } from 'preact/hooks';
import type { Size } from '../../detection/contain_layout';

/** How large an element is, in real pixels. Nothing before it lies in the page. */
export function useSize(): [room: RefObject<HTMLDivElement | null>, size: Size | undefined] {
  const room = useRef<HTMLDivElement>(null);
  const [size, setSize] = useState<Size>();
  useLayoutEffect(() => {
    const measure = () => setSize({ width: room.current!.clientWidth, height: room.current!.clientHeight });
    measure();
    const observer = new ResizeObserver(measure);
    observer.observe(room.current!);
    return () => observer.disconnect();
  }, []);
  return [room, size];
}
