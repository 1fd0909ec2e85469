import { TintedIcon } from './tinted_icon';
import css from './gallery.module.css';

/** Those that belong to no area. */
const names = (
  'back forward up close check add search filter refresh restore delete download settings person calendar card ' +
  'book bookmark bookmark_filled star star_filled sparkle medal trophy flag bolt dumbbell walk play pause stop ' +
  'sound_wave microphone switch_camera full_screen full_screen_exit lock warning error system_update'
).split(' ');

export const Icons = () => (
  <div class={css.icons}>
    {names.map((name) => (
      <figure key={name}>
        <TintedIcon name={`ui_${name}`} size={72} />
        <figcaption>{name}</figcaption>
      </figure>
    ))}
  </div>
);
