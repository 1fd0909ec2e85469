import { batch, signal } from '@preact/signals';
import { translate, translateWithParams } from '../../l10n/translate';
import { axisName } from '../shared/axes_view';
import type { CheckinStats } from './checkin_stats';
import { verdict } from './result_top';
import { pkHeadline, pkScoreLine, pkWinsLine, type SettlementData } from './settlement_data';

type Part = 'score' | 'radar' | 'frame' | 'rounds' | 'advice' | 'checkin';

/** What a person puts onto their poster, and how it looks. Forgotten when the settlement closes. */
export class PosterChoices {
  /** The advice tells what somebody does wrong: it only goes out when they ask for it. */
  readonly sharedParts = signal<ReadonlySet<Part>>(new Set<Part>(['score', 'radar', 'frame', 'rounds', 'checkin']));
  readonly templateIndex = signal(0);
  /** Every template has a slogan, which goes with the others too. */
  readonly sloganIndex = signal(0);

  toggle = (part: Part) => {
    const parts = new Set(this.sharedParts.value);
    if (!parts.delete(part)) parts.add(part);
    this.sharedParts.value = parts;
  };

  pickTemplate = (index: number) =>
    batch(() => {
      this.templateIndex.value = index;
      this.sloganIndex.value = index;
    });

  pickSlogan = (index: number) => {
    this.sloganIndex.value = index;
  };
}

interface ShareablePart {
  part: Part;
  title: string;
  subtitle: string;
}

/** What there is to share of a session. */
export function* shareableParts(data: SettlementData, checkin: CheckinStats | undefined): Generator<ShareablePart> {
  yield* data.kind === 'match' ? partsOfMatch(data) : partsOfTraining(data);

  const title = translate('posterPartCheckin');
  if (checkin) {
    const { streakDays: days, sessionCount: count, totalMinutes: minutes } = checkin;
    yield { part: 'checkin', title, subtitle: translateWithParams('posterPartCheckinHint', { days, count, minutes }) };
  } else {
    yield { part: 'checkin', title, subtitle: translate('posterCounting') };
  }
}

function* partsOfTraining(data: SettlementData & { kind: 'training' }): Generator<ShareablePart> {
  const { scorePercent, kcal, axes, worstFrame, summary } = data;
  const score = translateWithParams('posterPartScoreHint', { score: scorePercent, verdict: verdict(scorePercent) });
  const burned = kcal === undefined ? '' : ` · ${translateWithParams('posterPartKcal', { count: kcal })}`;
  yield { part: 'score', title: translate('posterPartScore'), subtitle: score + burned };

  if (axes.size > 0) {
    const names = [...axes.keys()].map(axisName).join(' / ');
    yield { part: 'radar', title: translate('settlementAbilities'), subtitle: names };
  }
  if (worstFrame) {
    yield { part: 'frame', title: translate('settlementFrame'), subtitle: translate('posterPartFrameHint') };
  }
  if (summary) {
    yield { part: 'advice', title: translate('settlementAdvice'), subtitle: translate('posterPartAdviceHint') };
  }
}

function* partsOfMatch({ pk, summary }: SettlementData & { kind: 'match' }): Generator<ShareablePart> {
  const result = pk ? `${pkHeadline(pk)} · ${pkScoreLine(pk)}` : translate('settlementUnreadable');
  yield { part: 'score', title: translate('posterPartMatchScore'), subtitle: result };

  if (pk && pk.totalRounds > 0) {
    yield { part: 'rounds', title: translate('settlementRounds'), subtitle: pkWinsLine(pk) };
  }
  if (summary) {
    const subtitle = translate('posterPartMatchAdviceHint');
    yield { part: 'advice', title: translate('settlementMatchAdvice'), subtitle };
  }
}
