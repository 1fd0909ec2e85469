import { translate, translateWithParams } from '../../l10n/translate';
import { WhiteCard } from '../shared/cards';
import type { CheckinStats } from './checkin_stats';
import { type PosterChoices, shareableParts } from './poster_choices';
import { templates } from './poster_templates';
import type { SettlementData } from './settlement_data';
import { Icon, limeMedal, Medal } from './settlement_parts';
import css from './poster_pickers.module.css';

interface Props {
  choices: PosterChoices;
}

interface SharePickProps extends Props {
  data: SettlementData;
  checkin: CheckinStats | undefined;
}

export function SharePick({ choices, data, checkin }: SharePickProps) {
  const parts = [...shareableParts(data, checkin)];
  const shared = choices.sharedParts.value;
  const counts = { chosen: parts.filter(({ part }) => shared.has(part)).length, all: parts.length };
  return (
    <WhiteCard class={css.parts}>
      <p class={css.privacy}>
        <Icon name="icon_share" size={14} />
        {translate('posterPrivacy')}
      </p>
      {parts.map(({ part, title, subtitle }) => (
        <label key={part}>
          <input type="checkbox" checked={shared.has(part)} onChange={() => choices.toggle(part)} />
          <b>{title}</b>
          <small>{subtitle}</small>
        </label>
      ))}
      <p class={css.count}>
        {translateWithParams('posterChosen', counts)
          .split(/(\d+)/)
          .map((text, index) => (index % 2 ? <b key={index}>{text}</b> : text))}
      </p>
    </WhiteCard>
  );
}

export const PosterPick = ({ choices }: Props) => (
  <div class={css.templates} role="group" aria-label={translate('posterTemplates')}>
    {templates.map(({ name, tag, hero }, index) => (
      <button
        key={name}
        type="button"
        aria-pressed={index === choices.templateIndex.value}
        onClick={() => choices.pickTemplate(index)}
      >
        <span class={css.thumb} style={{ background: hero }}>
          {marks[index]}
        </span>
        <b>{translate(name)}</b>
        <small>{translate(tag)}</small>
      </button>
    ))}
  </div>
);

/** What each template puts first */
const marks = [
  <i class={css.figure} />,
  <Medal size={22} colors={limeMedal} />,
  <i class={css.line} />,
  <i class={css.quote}>“</i>,
];

export function SloganPick({ choices }: Props) {
  const { name } = templates[choices.templateIndex.value]!;
  return (
    <WhiteCard class={css.slogans} role="group" aria-label={translate('posterSlogans')}>
      <header>
        <Icon name="ui_sparkle" size={14} />
        {translate('posterSlogansPick')}
        <small>{translateWithParams('posterSloganOf', { name: translate(name) })}</small>
      </header>
      {templates.map(({ slogan, badge }, index) => (
        <button
          key={slogan}
          type="button"
          aria-pressed={index === choices.sloganIndex.value}
          onClick={() => choices.pickSlogan(index)}
        >
          <span>{translate(slogan)}</span>
          <small>{translate(badge)}</small>
        </button>
      ))}
    </WhiteCard>
  );
}
