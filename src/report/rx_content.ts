import { type JsonMap, mapsIn, type Stored, textIn } from '../platform/json_fields';
import type { RxReport } from '../pose/record/rx_report';
import { aiText } from '../voice/ai_reply';
import type { Level } from './rx_findings';

/** One finding as people read it. */
export type Diagnosis = {
  name: string;
  level: Level;
  appearanceImpact?: string;
  healthCrisis?: string;
};

/** A mark on one region of the body. */
export type Hotspot = {
  /** Its region; the AI may give it any name. */
  region: string;
  level: Level;
  title: string;
  copy: string;
};

/** At most three. What else stands in the list is skipped. */
export function parseDiagnosisList(value: unknown): Diagnosis[] {
  return mapsIn(value)
    .filter((item) => aiText(item.name))
    .slice(0, 3)
    .map((item: Stored<Diagnosis>) => {
      const appearanceImpact = sanitizeDiagnosisCopy(aiText(item.appearanceImpact));
      const healthCrisis = sanitizeDiagnosisCopy(aiText(item.healthCrisis));
      return {
        name: aiText(item.name),
        level: levelIn(item.level),
        ...(appearanceImpact && { appearanceImpact }),
        ...(healthCrisis && { healthCrisis }),
      };
    });
}

export function hasDiagnosisContent(rxReport: RxReport | undefined): boolean {
  return parseDiagnosisList(rxReport?.diagnosis).length > 0;
}

/** Those that have something to say. */
export function parseHotspotList(value: unknown): Stored<Hotspot>[] {
  return mapsIn(value).filter((item) => aiText(item.title) || aiText(item.copy));
}

export function hasDisplayableHotspots(value: unknown): boolean {
  return parseHotspotList(value).length > 0;
}

/** Whether there is anything to show under a key of a report. */
export function hasRxContent(value: unknown): boolean {
  if (Array.isArray(value)) return value.length > 0;
  if (typeof value === 'object' && value) return Object.values(value).some(hasRxContent);
  return textIn(value).trim() !== '';
}

/** Only what there is to show. */
export function withContent(map: JsonMap): JsonMap {
  return Object.fromEntries(Object.entries(map).filter(([, value]) => hasRxContent(value)));
}

export function levelIn(value: unknown): Level {
  const text = textIn(value).toLowerCase();
  if (/high|紧急|高/.test(text)) return 'high';
  return /low|低/.test(text) ? 'low' : 'medium';
}

/** The app is no doctor: nothing is diagnosed for certain, and nobody is to be frightened. */
export function sanitizeDiagnosisCopy(text: string): string {
  return soften(text.replaceAll('致命', '需高度注意'));
}

/** What sounds like a doctor's verdict, in milder words. */
export function soften(text: string): string {
  return text
    .replaceAll('确诊', '倾向')
    .replaceAll('不可逆', '需长期注意')
    .replace(/\s{2,}/g, ' ')
    .trim();
}
