import type { CourseData } from '../../../backend/course_net';
import { ImageFromUrl } from '../../../ui/image_from_url';
import { TintedIcon } from '../../../ui/tinted_icon';
import css from './music_cover.module.css';

/** Fills the room it is given. Some music comes without a picture. */
export const MusicCover = ({ track }: { track: CourseData }) => (
  <ImageFromUrl
    address={track.videoPreview}
    fit="cover"
    instead={
      <span class={css.blank}>
        <TintedIcon name="music_menu" size="46%" />
      </span>
    }
  />
);
