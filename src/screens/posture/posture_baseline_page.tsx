import { translate } from '../../l10n/translate';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { GradientButton } from '../shared/gradient_button';
import { PostureResultView } from '../shared/posture_result_view';
import type { PostureBaselineController } from './posture_baseline_controller';
import { steps } from './posture_run';
import { PostureRunView } from './posture_run_view';
import css from './posture_baseline_page.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/posture_baseline': {};
  }
}

/** A test of one minute before the camera: how the person stands, squats and raises the arms. */
export function PostureBaselinePage({ posture }: { posture: PostureBaselineController }) {
  const phase = posture.phase.value;
  if (phase === 'run') return <PostureRunView run={posture.run} />;
  return (
    <div class={css.page}>
      <CustomAppBar title={translate('posture')} />
      <main class={css.body}>
        {phase === 'intro' ? (
          <Introduction onStart={posture.start} />
        ) : (
          <PostureResultView
            report={phase.report}
            measuredAt={phase.endedAt}
            classroom={posture.classroom}
            footer={<SaveState posture={posture} />}
          />
        )}
      </main>
    </div>
  );
}

const Introduction = ({ onStart }: { onStart: () => void }) => (
  <div class={css.introduction}>
    <h2>{translate('postureHeadline')}</h2>
    <p>{translate('postureIntroduction')}</p>
    <ol>
      {steps.map(({ title, how }, index) => (
        <li key={title}>
          <b>0{index + 1}</b>
          <h3>{translate(title)}</h3>
          <p>{translate(how)}</p>
        </li>
      ))}
    </ol>
    <p>{translate('posturePelvisNote')}</p>
    <GradientButton onClick={onStart}>{translate('postureBegin')}</GradientButton>
  </div>
);

function SaveState({ posture }: { posture: PostureBaselineController }) {
  switch (posture.saving.value) {
    case 'notMeasured':
      return <button onClick={posture.start}>{translate('postureNotMeasured')}</button>;
    case 'failed':
      return <button onClick={posture.save}>{translate('postureSaveFailed')}</button>;
    case 'guest':
      return <span>{translate('postureGuest')}</span>;
    case 'running':
      return <span role="status">{translate('postureSaving')}</span>;
    case 'saved':
      return <span role="status">{translate('postureSaved')}</span>;
  }
}
