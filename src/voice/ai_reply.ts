import { decodeJsonMap } from '../platform/json_fields';
import { logDebug } from '../platform/log';
import type { RxReport } from '../pose/record/rx_report';

/** What a reply comes to. */
export interface AiResult {
  /** `''` if the reply can't be used. */
  readonly summary: string;
  /** The report with what the reply added. */
  readonly report: RxReport;
  /** To be spoken, and shown where there is room for one text. */
  readonly speak: string;
}

/** Digs the report out of a reply that may wrap it in a code fence or in chat. */
export function tryParseAiJson(reply: string): RxReport | undefined {
  const fenced = /```(?:json)?([\s\S]*?)```/i.exec(reply)?.[1];
  const complete = decodeJsonMap(reply) ?? decodeJsonMap(fenced);
  if (complete) return complete;

  const slice = reply.slice(reply.indexOf('{'), reply.lastIndexOf('}') + 1);
  if (!slice.startsWith('{')) return undefined;
  return decodeJsonMap(slice, (error) => logDebug('TrainingRxReport', 'JSON slice parse failed:', error));
}

/** A reply in plain words, on one line. Nothing if it is an object that broke on the way: nobody should read that. */
export function plainReply(reply: string): string {
  const text = reply
    .replace(/```(?:json)?/g, '')
    .replace(/\s+/g, ' ')
    .trim();
  return /[{}]|\[\s*["']/.test(text) ? '' : text;
}

/** A field that should hold words. The AI may put anything there, and people would read an object as code. */
export function aiText(value: unknown): string {
  return typeof value === 'string' ? value.trim() : '';
}
