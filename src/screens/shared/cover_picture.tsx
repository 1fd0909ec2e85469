import type { ComponentChildren } from 'preact';
import { ImageFromUrl } from '../../ui/image_from_url';
import css from './cover_picture.module.css';

interface Props {
  /** Empty for a course without picture */
  address: string;
  /** Says how large it is, and what its corners and its ground are like. */
  class?: string | undefined;
  /** Stands on the ground where there is no picture. */
  instead?: ComponentChildren;
  /** Lies on the picture: badges, a number, a gradient. */
  children?: ComponentChildren;
}

/** The picture of a course, plan or series, cropped to the room it has. */
export const CoverPicture = ({ address, class: more = '', instead, children }: Props) => (
  <span class={`${css.cover} ${more}`}>
    {address ? <ImageFromUrl address={address} fit="cover" /> : instead}
    {children}
  </span>
);
