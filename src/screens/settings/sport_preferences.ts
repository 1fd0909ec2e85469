import type { MessageKey } from '../../l10n/translate';

interface SportPreference {
  /** As accounts store it */
  key: string;
  label: MessageKey;
  description: MessageKey;
  /** Which `OmbrelStickFigure` shows it */
  figure: number;
  /** In lower case. Courses whose categories hold one of them fit. */
  keywords: readonly string[];
}

interface TimeSlot {
  key: string;
  name: MessageKey;
  hours: string;
}

export const sportPreferences: readonly SportPreference[] = [
  { key: 'strength', label: 'sportStrength', description: 'sportStrengthHow', figure: 0, keywords: ['力量'] },
  { key: 'cardio', label: 'sportCardio', description: 'sportCardioHow', figure: 3, keywords: ['有氧'] },
  { key: 'hiit', label: 'sportHiit', description: 'sportHiitHow', figure: 1, keywords: ['hiit', '间歇'] },
  { key: 'yoga', label: 'sportYoga', description: 'sportYogaHow', figure: 2, keywords: ['瑜伽', '普拉提'] },
  { key: 'stretch', label: 'sportStretch', description: 'sportStretchHow', figure: 4, keywords: ['拉伸'] },
];

export const timeSlots: readonly TimeSlot[] = [
  { key: 'morning', name: 'slotMorning', hours: '06–09' },
  { key: 'noon', name: 'slotNoon', hours: '11–14' },
  { key: 'evening', name: 'slotEvening', hours: '17–20' },
  { key: 'night', name: 'slotNight', hours: '20–23' },
];

/** The keys in a stored text, each once. Those that no table knows stay: another version of the app may know them. */
export const splitKeys = (stored: string | null) => [...new Set(stored?.split(',').filter(Boolean))];
