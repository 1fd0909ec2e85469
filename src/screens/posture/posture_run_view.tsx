import { useContext } from 'preact/hooks';
import { translate } from '../../l10n/translate';
import { KoLoadingView } from '../../ui/ko_loading_view';
import { Surroundings } from '../../ui/surroundings';
import { TintedIcon } from '../../ui/tinted_icon';
import { CameraPreview } from '../shared/camera_preview';
import { ContainMediaView } from '../shared/contain_media_view';
import { GradientButton } from '../shared/gradient_button';
import { steps, type PostureRun } from './posture_run';
import css from './posture_run_view.module.css';

export function PostureRunView({ run }: { run: PostureRun }) {
  const { navigator } = useContext(Surroundings);
  const current = run.step.value;
  return (
    <main class={css.page}>
      <Sight run={run} />
      <header class={css.top}>
        <button type="button" aria-label={translate('close')} onClick={() => navigator.back()}>
          <TintedIcon name="ui_close" />
        </button>
        <ol>
          {steps.map(({ title }, step) => (
            <li key={title} aria-current={step === current && 'step'}>
              0{step + 1}
            </li>
          ))}
        </ol>
      </header>
      {!run.problem && (
        <section class={css.card}>
          <h1>
            0{current + 1} {translate(steps[current]!.title)}
          </h1>
          <Hint run={run} />
          <b role="timer">{run.secondsLeft}</b>
        </section>
      )}
    </main>
  );
}

/** Drawn again with each picture that the camera delivers. */
function Sight({ run }: { run: PostureRun }) {
  const { problem, pose } = run;
  const { controller, aspectRatio, lensDirection } = run.camera;
  if (problem) {
    return (
      <div class={css.notice} role="alert">
        <p>{problem}</p>
        <GradientButton compact onClick={run.resume}>
          {translate('retry')}
        </GradientButton>
      </div>
    );
  }
  if (!controller) {
    return (
      <div class={css.notice}>
        <KoLoadingView size={126} />
      </div>
    );
  }
  return (
    <ContainMediaView
      sourceSize={pose?.imageSize ?? { width: aspectRatio, height: 1 }}
      fit="cover"
      people={pose && [pose]}
      mirror={lensDirection === 'front'}
    >
      <CameraPreview camera={controller} />
    </ContainMediaView>
  );
}

function Hint({ run }: { run: PostureRun }) {
  if (run.camera.isInitialized && !run.pose) return <p>{translate('postureNobody')}</p>;
  return <p>{translate(run.isReading ? 'postureGetReady' : steps[run.step.value]!.how)}</p>;
}
