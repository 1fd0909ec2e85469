import type { PostureReport } from '../../detection/posture_baseline';
import { translateText, type MessageKey } from '../../l10n/translate';
import { isJsonMap, type Stored } from '../../platform/json_fields';
import { roundHalfAway } from '../../platform/rounding';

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

/** What a posture test found, fresh or as it was stored. */
export function readPosture({ posture, standFrame }: Stored<PostureReport>) {
  const found: Stored<PostureReport['posture']> = isJsonMap(posture) ? posture : {};
  const verdict = (value: unknown, missing = '未判断') => (typeof value === 'string' ? value : missing);
  return {
    shoulder: verdict(found.shoulder),
    knee: verdict(found.knee),
    pelvis: verdict(found.pelvis, '未检测'),
    symmetry: typeof found.symmetry === 'number' ? roundHalfAway(found.symmetry) : undefined,
    standFrame: isJsonMap(standFrame) ? standFrame : undefined,
  };
}

/** A stored verdict in the person's language */
export const verdictLabel = (verdict: string) => translateText(verdicts[verdict]?.[0] ?? verdict);

/** The colour of a verdict. One that only a later version knows is a finding. */
export const tone = (verdict: string) => verdicts[verdict]?.[1] ?? finding;

export const isFinding = (verdict: string) => tone(verdict) === finding;
