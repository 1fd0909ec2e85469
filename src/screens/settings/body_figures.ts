import type { LoginResponse } from '../../backend/login_response';
import { translate, translateWithParams, type MessageKey } from '../../l10n/translate';
import { wholeNumberIn } from '../../platform/numbers';
import { roundHalfAway } from '../../platform/rounding';

/** What follows from a person's height and weight. Undefined is what nobody knows. */
export function bodyFigures(record: LoginResponse, currentKg: number) {
  const height = wholeNumberIn(record.height);
  const weight = currentKg > 0 ? roundHalfAway(currentKg) : undefined;
  const hasHeight = height !== undefined && height >= 1;
  const goal = wholeNumberIn(record.goalBodyWeight);
  return {
    height,
    weight,
    bmi: hasHeight && weight !== undefined ? weight / (height / 100) ** 2 : undefined,
    goal: goal ?? (hasHeight ? suggestGoalKg(height) : undefined),
    isGoalSuggested: goal === undefined && hasHeight,
    minutes: wholeNumberIn(record.sportMinutes),
  };
}

const idealBmi = 22;

const suggestGoalKg = (heightCm: number) => roundHalfAway((heightCm / 100) * idealBmi * (heightCm / 100));

/** Up to which BMI each category goes */
const categories: readonly [below: number, name: MessageKey][] = [
  [18.5, 'bmiUnderweight'],
  [24, 'bmiStandard'],
  [28, 'bmiOverweight'],
  [Infinity, 'bmiObese'],
];

/** The standard range, as people know it from their check-up: its upper edge isn't where the next category begins. */
const [standardFrom, standardTo] = [18.5, 23.9];

export function bmiNote(bmi: number): string {
  const category = translate(categories.find(([below]) => bmi < below)![1]);
  if (bmi < standardFrom) return `${category} · ${away('bmiBelowStandard', standardFrom - bmi)}`;
  if (bmi > standardTo) return `${category} · ${away('bmiAboveStandard', bmi - standardTo)}`;
  return category;
}

const away = (key: MessageKey, by: number) => translateWithParams(key, { by: by.toFixed(1) });
