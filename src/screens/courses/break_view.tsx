import { translate } from '../../l10n/translate';
import type { CourseVideoController } from './course_video_controller';
import css from './break_view.module.css';

/** Between two clips: what comes next, or how the bike is rebuilt for it, and how much time is left. */
export function BreakView({ session }: { session: CourseVideoController }) {
  const material = session.modeMaterial.value;
  return (
    <section class={css.break}>
      {material?.name ? (
        <div class={css.rebuild}>
          <img src={`/${material.icon}`} alt="" />
          <h2>{translate(material.name)}</h2>
          <p>{translate('rebuildHint')}</p>
        </div>
      ) : (
        <div class={css.next}>
          <p>{translate('moveNext')}</p>
          <h2>{session.progress.currentAnim.value.title}</h2>
        </div>
      )}
      <div class={css.time}>
        <h1>{translate(material ? 'moveStartsSoon' : 'timeToPrepare')}</h1>
        <p role="timer">{session.breakTimeStr}</p>
        <button type="button" onClick={session.jumpBreakTime}>
          {translate('skipBreak')}
        </button>
      </div>
    </section>
  );
}
