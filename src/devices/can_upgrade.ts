import type { OTAData } from '../backend/device_net';

/** Versions are decimal numbers, so 1.10 is older than 1.9. What is no number is neither older nor newer. */
const numberOf = (version: string | null | undefined) => (version?.trim() ? Number(version) : Number.NaN);

export const canUpgrade = (current: string | null, offer: Pick<OTAData, 'versionCode'> | null | undefined) =>
  numberOf(current) < numberOf(offer?.versionCode);
