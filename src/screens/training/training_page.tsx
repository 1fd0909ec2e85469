import { useComputed } from '@preact/signals';
import { showsHud } from './phase';
import type { TrainingParts } from './training_controller';
import { CoachLayer } from './views/coach_layer';
import { CourseBriefing } from './views/course_briefing';
import { HudLayer } from './views/hud';
import { MediaLayer } from './views/media_layer';
import { PrepareOverlay } from './views/prepare_overlay';
import { ReportGenerating } from './views/report_generating';
import { StanceScan } from './views/stance_scan';
import { TopBar } from './views/top_bar';
import css from './training_page.module.css';

/** Layers over each other, the picture first. Each takes from `training` what it shows. */
export function TrainingPage({ training, onExit }: { training: TrainingParts; onExit: () => void }) {
  const { flow, panel } = training;
  const phase = flow.phase.value;
  const isReportLoading = useComputed(() => panel.text.value?.kind === 'report' && panel.text.value.isLoading);
  return (
    <main class={css.page} data-phase={phase} data-veiled={phase === 'preparing' || isReportLoading.value}>
      <MediaLayer training={training} isReportLoading={isReportLoading.value}>
        {showsHud(phase) ? <HudLayer training={training} /> : <TopBar training={training} onExit={onExit} />}
      </MediaLayer>
      <CoachLayer training={training} />
      {phase === 'preparing' && <PrepareOverlay training={training} />}
      {phase === 'briefing' && <CourseBriefing training={training} />}
      {phase === 'scanning' && <StanceScan training={training} />}
      {isReportLoading.value && <ReportGenerating />}
    </main>
  );
}
