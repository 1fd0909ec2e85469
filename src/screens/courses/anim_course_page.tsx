import { useLayoutEffect, useRef } from 'preact/hooks';
import { explainDataOf } from '../../backend/course_net';
import { translate } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import { TintedIcon } from '../../ui/tinted_icon';
import { StartBar } from '../shared/bottom_bar';
import { CoverPicture } from '../shared/cover_picture';
import { ExplainSections } from '../shared/explain_sections';
import type { AnimCourseController } from './anim_course_controller';
import { CourseHead } from './course_head';
import { CourseSheet } from './course_sheet';
import { MuscleFigure } from './muscle_figure';
import css from './anim_course_page.module.css';

interface Props {
  route: Route<'/anim_course'>;
  move: AnimCourseController;
}

export function AnimCoursePage({ route, move }: Props) {
  const { data, canExercise } = route.arguments;
  const foot = canExercise && <StartBar onClick={move.startExercise}>{translate('startExercise')}</StartBar>;
  return (
    <CourseSheet route={route} title={data.title} foot={foot}>
      <CourseHead title={data.title} level={data.level}>
        <CoverPicture address={data.imageUrl} class={css.cover} />
        <Clip move={move} />
      </CourseHead>
      <div class={css.body}>
        <ExplainSections
          sections={explainDataOf(data.explain)}
          aboveThird={<MuscleFigure muscleImpact={data.muscleImpact} />}
        />
      </div>
    </CourseSheet>
  );
}

/** Lies over the cover once it plays. A tap halts it, to look at a posture closely. */
function Clip({ move: { player, isPaused, togglePlay } }: { move: AnimCourseController }) {
  const box = useRef<HTMLButtonElement>(null);
  const element = player.value?.element;
  useLayoutEffect(() => {
    if (element) box.current!.prepend(element);
  }, [element]);
  if (!element) return null;
  return (
    <button
      ref={box}
      type="button"
      class={css.clip}
      aria-label={translate(isPaused.value ? 'play' : 'pauseCoaching')}
      onClick={togglePlay}
    >
      {isPaused.value && (
        <span class={css.play}>
          <TintedIcon name="ui_play" size={90} />
        </span>
      )}
    </button>
  );
}
