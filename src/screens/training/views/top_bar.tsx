import { translate } from '../../../l10n/translate';
import { KoSwitch } from '../../../ui/ko_switch';
import { TintedIcon } from '../../../ui/tinted_icon';
import type { TrainingParts } from '../training_controller';
import { DetectionControlBar } from './detection_control_bar';
import { TrainingModeMenu } from './training_mode_menu';
import css from './top_bar.module.css';

/** Between the sessions: the way out, the lesson's title, the settings, and the button that starts. */
export function TopBar({ training, onExit }: { training: TrainingParts; onExit: () => void }) {
  const { lesson, live } = training;
  return (
    <>
      <header class={css.bar}>
        <button type="button" class={css.exit} onClick={onExit}>
          <TintedIcon name="ui_back" size="16px" />
          {translate('exit')}
        </button>
        <h1>{lesson.title}</h1>
        <ViewReportChip training={training} />
        <TrainingModeMenu camera={training.camera} phase={training.flow.phase} />
        <div class={css.switch} data-on={live.isEnabled}>
          <small>{translate('coachingAdvice')}</small>
          <KoSwitch isOn={live.isEnabled} label={translate('coachingAdvice')} scale={0.78} onChange={live.setEnabled} />
        </div>
      </header>
      {training.flow.phase.value !== 'ending' && <DetectionControlBar training={training} />}
      {training.video.state.value === 'ready' && <VideoProgress training={training} />}
    </>
  );
}

function ViewReportChip({ training: { flow, delivery } }: { training: TrainingParts }) {
  const archive = flow.archive.value;
  if (!archive?.id.value || flow.phase.value === 'ending') return null;
  return (
    <button
      type="button"
      class={css.report}
      disabled={delivery.isOpening.value}
      onClick={() => void delivery.open(archive)}
    >
      <TintedIcon name="ui_report" size="16px" />
      {translate('viewFullTrainingReport')}
    </button>
  );
}

const VideoProgress = ({ training: { video } }: { training: TrainingParts }) => (
  <i class={css.progress} style={{ '--progress': video.progress.value }} />
);
