import { translate } from '../../l10n/translate';
import css from './muscle_figure.module.css';

/** In the order of the marks in `muscleImpact` */
const muscles = [
  ...['shoulders', 'chest', 'biceps', 'triceps', 'forearms', 'back', 'abdominal', 'lower_back'],
  ...['buttocks', 'quadriceps', 'bicepsFemoris', 'calves', 'traps', 'lats'],
];

/** A 1 marks a muscle that is trained. */
export const selectBodyList = (muscleImpact: string | null) =>
  muscles.filter((_, place) => muscleImpact?.[place] === '1');

/** A body from both sides, on which the trained muscles are coloured */
export const MuscleFigure = ({ muscleImpact }: { muscleImpact: string | null }) => (
  <div class={css.muscles}>
    <h2>{translate('mainMuscles')}</h2>
    <div class={css.figure}>
      {['hide', ...selectBodyList(muscleImpact)].map((muscle) => (
        <img key={muscle} src={`/assets/img/workout_movedetail_${muscle}_243x229_default.png`} alt="" />
      ))}
    </div>
  </div>
);
