import type { ComponentChildren } from 'preact';
import { ContainLayout, type MediaFit, type Size } from '../../detection/contain_layout';
import { SkeletonDots, type SeenPerson } from './pose_skeleton_dots';
import { useSize } from './use_size';
import css from './contain_media_view.module.css';

interface Props {
  /** Of the picture, in the pixels that the landmarks refer to. */
  sourceSize: Size;
  fit: MediaFit;
  /** The picture itself. */
  children?: ComponentChildren;
  /** Who is in the picture. Each keeps their own place in the list, also while they aren't seen. */
  people?: readonly (SeenPerson | undefined)[] | undefined;
  /** The picture is shown mirrored. */
  mirror?: boolean;
}

/** A picture that keeps its shape, with a dot on each joint of the people in it. */
export function ContainMediaView({ sourceSize, fit, children, people = [], mirror = false }: Props) {
  const [room, size] = useSize();
  const isKnown = sourceSize.width > 0 && sourceSize.height > 0;
  const source = isKnown ? sourceSize : { width: 16, height: 9 };
  const layout = size && (fit === 'cover' ? ContainLayout.cover(source, size) : ContainLayout.compute(source, size));
  return (
    <div ref={room} class={css.box}>
      {layout && (
        <>
          <div class={css.picture} style={boundsOf(layout)}>
            {children}
          </div>
          {people.map((person, place) => person && <SkeletonDots key={place} {...{ person, layout, mirror }} />)}
        </>
      )}
    </div>
  );
}

function boundsOf({ rect }: ContainLayout) {
  const [width, height] = [rect.right - rect.left, rect.bottom - rect.top];
  return { left: `${rect.left}px`, top: `${rect.top}px`, width: `${width}px`, height: `${height}px` };
}
