import { translate, translateWithParams, type MessageKey } from '../../l10n/translate';
import { localDay } from '../../platform/local_time';
import { CardButton, WhiteCard } from '../shared/cards';
import { GradientButton } from '../shared/gradient_button';
import { SkeletonPainter } from '../shared/pose_skeleton_painter';
import { tone, verdictLabel } from '../shared/posture_verdicts';
import type { PostureRecord, PostureTest } from './profile_controller';
import css from './posture_card.module.css';

/** 03-01; nothing of a time that nobody knows */
export const monthDay = (moment: number | undefined) => (moment === undefined ? '' : localDay(moment).slice(5));

interface Props extends PostureRecord {
  onTest: () => void;
  onOpen: (test: PostureTest) => void;
}

/** How somebody stands now, and how they stood at first. */
export const PostureCard = ({ latest, first, onTest, onOpen }: Props) =>
  latest ? (
    <WhiteCard class={css.card}>
      <header>
        <CardButton class={css.title} onClick={() => onOpen(latest)}>
          {translate('postureRecord')}
        </CardButton>
        {monthDay(latest.measuredAt)}
        <button type="button" class={css.again} onClick={onTest}>
          {translate('postureAgain')} ›
        </button>
      </header>
      <Verdicts of={latest} />
      {first?.standFrame && latest.standFrame && (
        <div class={css.skeletons}>
          <Skeleton of={first} caption="postureFirst" />
          <Skeleton of={latest} caption="postureLatest" />
        </div>
      )}
    </WhiteCard>
  ) : (
    <WhiteCard class={css.invitation}>
      <div>
        <h2 class={css.title}>{translate('posture')}</h2>
        <p>{translate('postureInvitation')}</p>
      </div>
      <GradientButton compact warm onClick={onTest}>
        {translate('beginNow')}
      </GradientButton>
    </WhiteCard>
  );

const Verdicts = ({ of: { shoulder, knee, symmetry } }: { of: PostureTest }) => (
  <dl class={css.verdicts}>
    <Verdict label="postureShoulders" verdict={shoulder} />
    <Verdict label="postureKnees" verdict={knee} />
    {symmetry === undefined ? (
      <Verdict label="postureSymmetry" verdict="未判断" />
    ) : (
      <div>
        <dt>{translate('postureSymmetry')}</dt>
        <dd>{translateWithParams('posturePoints', { score: symmetry })}</dd>
      </div>
    )}
  </dl>
);

const Verdict = ({ label, verdict }: { label: MessageKey; verdict: string }) => (
  <div>
    <dt>{translate(label)}</dt>
    <dd style={{ color: tone(verdict) }}>{verdictLabel(verdict)}</dd>
  </div>
);

const Skeleton = ({ of: test, caption }: { of: PostureTest; caption: MessageKey }) => (
  <figure>
    <figcaption>{translateWithParams(caption, { day: monthDay(test.measuredAt) })}</figcaption>
    <SkeletonPainter frame={test.standFrame} color="#f5c462" />
  </figure>
);
