import { showsHud } from '../phase';
import type { TrainingParts } from '../training_controller';
import { CoachAvatarBadge } from './coach_avatar_badge';
import { CourseKbCenterCueOverlay } from './course_kb_center_cue_overlay';
import { TrainingAnalysisFloatingPanel } from './training_analysis_floating_panel';
import css from './coach_layer.module.css';

/** What the coaches have to say: the text or the portrait in the corner, the large text in the middle. */
export function CoachLayer({ training }: { training: TrainingParts }) {
  const { panel, live } = training;
  const centreText = live.isEnabled.value && panel.centreText.value;
  return (
    <>
      <Corner training={training} />
      {centreText && <CourseKbCenterCueOverlay text={centreText} />}
    </>
  );
}

function Corner({ training: { flow, panel, live, delivery } }: { training: TrainingParts }) {
  const isBesideHud = showsHud(flow.phase.value);
  const isSpeaking = panel.isSpeaking.value;
  const content = panel.text.value;
  const isWanted = content?.kind !== 'advice' || live.isEnabled.value;
  if (content?.text && isWanted && !content.isLoading) {
    const archive = flow.archive.value;
    const hasReport = !isBesideHud && archive?.id.value !== undefined;
    return (
      <TrainingAnalysisFloatingPanel
        content={content}
        isSpeaking={isSpeaking}
        isBesideHud={isBesideHud}
        onViewReport={hasReport ? () => void delivery.open(archive) : undefined}
      />
    );
  }
  if (!isSpeaking && !isBesideHud) return null;
  return (
    <div class={css.avatar}>
      <CoachAvatarBadge size={62} isActive />
    </div>
  );
}
