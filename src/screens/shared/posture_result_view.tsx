import type { ComponentChildren } from 'preact';
import { translate, translateWithParams } from '../../l10n/translate';
import { isJsonMap, type JsonMap } from '../../platform/json_fields';
import { localDateTime } from '../../platform/local_time';
import { roundHalfAway } from '../../platform/rounding';
import { PostureRecommendation, type Classroom } from './posture_recommendation';
import css from './posture_result_view.module.css';
import { tone, verdictLabel } from './posture_verdicts';
import { SkeletonPainter } from './pose_skeleton_painter';

interface Props {
  /** A `PostureReport`, fresh or as it was stored. */
  report: object;
  measuredAt?: number | undefined;
  classroom: Classroom;
  footer?: ComponentChildren;
}

/** What a posture test found, and the course that goes with it. */
export function PostureResultView({ report, measuredAt, classroom, footer }: Props) {
  const { posture, standFrame } = report as JsonMap;
  const found = isJsonMap(posture) ? posture : {};
  const verdict = (key: string, missing = '未判断') => (typeof found[key] === 'string' ? found[key] : missing);
  const [shoulder, knee] = [verdict('shoulder'), verdict('knee')];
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
        <Verdict of={verdict('pelvis', '未检测')} />
        <dt>{translate('postureSymmetry')}</dt>
        {typeof found.symmetry === 'number' ? (
          <dd>{translateWithParams('posturePoints', { score: roundHalfAway(found.symmetry) })}</dd>
        ) : (
          <Verdict of="未判断" />
        )}
      </dl>
      {isJsonMap(standFrame) && (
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
