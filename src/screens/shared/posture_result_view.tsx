import type { ComponentChildren } from 'preact';
import type { PostureReport } from '../../detection/posture_baseline';
import { translate, translateWithParams } from '../../l10n/translate';
import type { Stored } from '../../platform/json_fields';
import { localDateTime } from '../../platform/local_time';
import { SkeletonPainter } from './pose_skeleton_painter';
import { PostureRecommendation, type Classroom } from './posture_recommendation';
import { readPosture, tone, verdictLabel } from './posture_verdicts';
import css from './posture_result_view.module.css';

interface Props {
  report: Stored<PostureReport>;
  measuredAt?: number | undefined;
  classroom: Classroom;
  footer?: ComponentChildren;
}

/** What a posture test found, and the course that goes with it. */
export function PostureResultView({ report, measuredAt, classroom, footer }: Props) {
  const { shoulder, knee, pelvis, symmetry, standFrame } = readPosture(report);
  return (
    <div class={css.view}>
      {measuredAt !== undefined && (
        <p>{translateWithParams('postureMeasuredAt', { time: localDateTime(measuredAt).slice(0, 16) })}</p>
      )}
      <dl class={css.verdicts}>
        <dt>{translate('postureShoulders')}</dt>
        <Verdict of={shoulder} />
        <dt>{translate('postureKnees')}</dt>
        <Verdict of={knee} />
        <dt>{translate('posturePelvis')}</dt>
        <Verdict of={pelvis} />
        <dt>{translate('postureSymmetry')}</dt>
        {symmetry === undefined ? (
          <Verdict of="未判断" />
        ) : (
          <dd>{translateWithParams('posturePoints', { score: symmetry })}</dd>
        )}
      </dl>
      {standFrame && (
        <figure class={css.skeleton}>
          <SkeletonPainter frame={standFrame} color="#f5c462" />
          <figcaption>{translate('postureSkeleton')}</figcaption>
        </figure>
      )}
      <PostureRecommendation classroom={classroom} knee={knee} shoulder={shoulder} />
      <p>{translate('postureDisclaimer')}</p>
      {footer && <div class={css.footer}>{footer}</div>}
    </div>
  );
}

const Verdict = ({ of: verdict }: { of: string }) => <dd style={{ color: tone(verdict) }}>{verdictLabel(verdict)}</dd>;
