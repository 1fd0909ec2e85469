import { translateText, type MessageKey } from '../../l10n/translate';

const unknown = '#9da0a4';
const good = '#7e8c00';
const finding = '#d2764a';

const verdicts: Record<string, [label: MessageKey, tone: string]> = {
  未判断: ['postureUnknown', unknown],
  未检测: ['postureNotTested', unknown],
  正常: ['postureNormal', good],
  双肩基本水平: ['postureShouldersLevel', good],
  左肩较高: ['postureLeftShoulderHigher', finding],
  右肩较高: ['postureRightShoulderHigher', finding],
  膝内扣倾向: ['postureKneesCaveIn', finding],
};

/** A stored verdict in the person's language */
export const verdictLabel = (verdict: string) => translateText(verdicts[verdict]?.[0] ?? verdict);

/** The colour of a verdict. One that only a later version knows is a finding. */
export const tone = (verdict: string) => verdicts[verdict]?.[1] ?? finding;

export const isFinding = (verdict: string) => tone(verdict) === finding;
