import { useFittingLetters } from './use_fitting_letters';
import css from './course_kb_center_cue_overlay.module.css';

/** A line that holds the video, large enough to be read from the mat. */
export function CourseKbCenterCueOverlay({ text }: { text: string }) {
  const room = useFittingLetters(text, 42);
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
