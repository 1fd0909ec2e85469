import type { MessageKey } from '../l10n/translate';

/** How many train in front of the camera. From two players on they compete: each has a score, none gets cues. */
export const followAlongTrainingModes = {
  single: { playerCount: 1, labelKey: 'trainingModeSingle' },
  pk2: { playerCount: 2, labelKey: 'trainingModePk2' },
} satisfies Record<string, { playerCount: number; labelKey: MessageKey }>;

export type FollowAlongTrainingMode = keyof typeof followAlongTrainingModes;
