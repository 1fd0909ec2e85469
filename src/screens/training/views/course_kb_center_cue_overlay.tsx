import css from './course_kb_center_cue_overlay.module.css';
import { useFittingLetters } from './use_fitting_letters';

/** A line that holds the video, large enough to be read from the mat. */
export function CourseKbCenterCueOverlay({ text }: { text: string }) {
  const room = useFittingLetters(text, ({ height }) => Math.max(42, height / 5.2));
  return (
    <div class={css.veil}>
      <div class={css.room} ref={room}>
        <p class={css.text} role="status">
          {text}
        </p>
      </div>
    </div>
  );
}
