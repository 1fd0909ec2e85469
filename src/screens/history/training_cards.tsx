import { formatVideoMs } from '../../l10n/ko_date_time_util';
import { type MessageKey, translate, translateWithParams } from '../../l10n/translate';
import { type Stored, textIn } from '../../platform/json_fields';
import { roundHalfAway } from '../../platform/rounding';
import { jointName } from '../../pose/joint_name';
import type { WorstFrame } from '../../report/settlement_frames';
import type { ActionGroup } from '../../report/training_settlement';
import { AxesView } from '../shared/axes_view';
import { WhiteCard } from '../shared/cards';
import { SkeletonPainter } from '../shared/pose_skeleton_painter';
import type { TrainingResult } from './settlement_data';
import { Icon } from './settlement_parts';
import css from './training_cards.module.css';

export const RadarCard = ({ data: { axes, prevAxes } }: { data: TrainingResult }) => (
  <WhiteCard class={css.radar}>
    <header>
      <h2>{translate('settlementAbilities')}</h2>
      {translate(prevAxes.size > 0 ? 'settlementCompared' : 'settlementThisTime')}
    </header>
    <AxesView axes={axes} prev={prevAxes} />
    {prevAxes.size > 0 && <footer>{translate('settlementLines')}</footer>}
  </WhiteCard>
);

/** The worst moment of a session beside how it should have looked. */
export function FrameCompare({ frame, userLabel }: { frame: Stored<WorstFrame>; userLabel: string }) {
  const time = formatVideoMs(typeof frame.tMs === 'number' ? frame.tMs : 0);
  const joint = textIn(frame.joint);
  const degrees = typeof frame.diff === 'number' ? Math.abs(roundHalfAway(frame.diff)) : undefined;
  return (
    <div class={css.frames}>
      <Shot
        look="demo"
        label={translate('settlementFrameDemo')}
        frame={frame.demo}
        title={translateWithParams('settlementFrameDemoTime', { time })}
        caption={translate('settlementFrameDemoHint')}
      />
      <Shot
        look="user"
        label={userLabel}
        frame={frame.user}
        joint={joint}
        title={translateWithParams('settlementFrameScore', { score: textIn(frame.score) || '--' })}
        caption={
          joint && degrees !== undefined
            ? translateWithParams('settlementFrameAngle', { joint: jointName(joint), degrees })
            : translate('settlementFrameHintYou')
        }
      />
    </div>
  );
}

interface ShotProps {
  look: 'demo' | 'user';
  label: string;
  frame: unknown;
  joint?: string;
  title: string;
  caption: string;
}

const Shot = ({ look, label, frame, joint, title, caption }: ShotProps) => (
  <WhiteCard class={css.shot} data-look={look}>
    <div class={css.figure}>
      <SkeletonPainter
        frame={frame}
        color={look === 'demo' ? '#c4d600' : 'rgb(255 255 255 / 85%)'}
        highlightJoint={joint}
      />
      <span class={css.badge}>{label}</span>
    </div>
    <h3>{title}</h3>
    <p>{caption}</p>
  </WhiteCard>
);

export const AdviceCard = ({ text }: { text: string }) => (
  <WhiteCard class={css.advice}>
    <span>
      <Icon name="ui_sparkle" size={15} />
    </span>
    <p>{text}</p>
  </WhiteCard>
);

/** Regions of the body are stored in Chinese. */
const regions: Record<string, MessageKey> = {
  手部: 'bodyRegionHands',
  肩部: 'bodyRegionShoulders',
  手臂: 'bodyRegionArms',
  髋部: 'bodyRegionHips',
  腿部: 'bodyRegionLegs',
  躯干: 'bodyRegionTorso',
};

export const ActionGroupsCard = ({ groups }: { groups: readonly Stored<ActionGroup>[] }) => (
  <WhiteCard class={css.groups}>
    <ul>
      {groups.map((group, index) => (
        <ActionGroupRow key={index} group={group} />
      ))}
    </ul>
  </WhiteCard>
);

function ActionGroupRow({ group }: { group: Stored<ActionGroup> }) {
  const isProblem = group.problem === true;
  const region = textIn(group.weakRegion);
  const name = textIn(group.name) || translate('settlementGroupUnnamed');
  const result = translateWithParams('settlementGroup', { score: textIn(group.score) || '--', name });
  return (
    <li data-problem={isProblem}>
      <b>{textIn(group.setNo)}</b>
      <div>
        <h3>{isProblem ? `${result} · ${translate('settlementGroupProblem')}` : result}</h3>
        {region && (
          <p>
            {translateWithParams('settlementWeakRegion', {
              region: regions[region] ? translate(regions[region]) : region,
            })}
          </p>
        )}
      </div>
    </li>
  );
}
