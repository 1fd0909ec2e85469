import { roundHalfAway } from '../platform/rounding';

/** A text without anything written in Chinese characters. */
export const looksEnglish = (text: string) => !/[\u4e00-\u9fff]/.test(text);

/**
 * Takes out what must not be read aloud: markdown, web addresses, percent signs and decimals. Texts come here twice, so
 * "P2. 5 rounds ahead" keeps its blank: without it, P2.5 would be rounded then, and P3 the winner.
 */
export function normalize(text: string): string {
  return text
    .trim()
    .replace(/(\d[%％]?)\s*[~～]\s*(?=\d)/g, looksEnglish(text) ? '$1 to ' : '$1到') // Or "8~12" would be 812.
    .replace(/[*#`>_~]/g, '')
    .replace(/https?:\/\/\S+/g, '')
    .replace(/\d+\.\d+/g, (number) => String(roundHalfAway(Number(number))))
    .replace(/[%％]/g, '')
    .replace(/\r?\n/g, '。')
    .replace(/\s+/g, ' ')
    .trim()
    .replace(/(\d[,.] )(?=\d)|\s*([，。！？；、,.!?．])\s*/g, '$1$2')
    .replace(/[。．]{2,}/g, '。')
    .trim();
}

/** Cuts after each mark that ends a sentence. A plain "." doesn't: it also stands in numbers and abbreviations. */
export function splitSentences(text: string): string[] {
  const sentences = text
    .split(/(?<=[。！？!?．])/)
    .map((sentence) => sentence.trim())
    .filter(Boolean);
  return sentences.length ? sentences : [text.trim()];
}

export function ensurePeriod(text: string): string {
  const trimmed = text.trim();
  if (!trimmed || /[。！？.!?]$/.test(trimmed)) return trimmed;
  return trimmed + (looksEnglish(trimmed) ? '.' : '。');
}

/** What the engine says one after the other, in pieces short enough to be made quickly. */
export function prepareUtterances(text: string, { maxCharsPerSentence = 48, maxSentences = 20 } = {}): string[] {
  const normalized = normalize(text);
  if (!normalized) return [];
  return splitSentences(normalized)
    .flatMap((sentence) => breakSentence(sentence, maxCharsPerSentence))
    .slice(0, maxSentences);
}

function breakSentence(sentence: string, maxChars: number): string[] {
  const pieces: string[] = [];
  let rest = sentence.replace(/[。！？.!?．]+$/, '').trim();
  while (rest.length > maxChars) {
    const end = breakPosition(rest, maxChars);
    const piece = rest.slice(0, end).replace(/[，,；;、\s]+$/, '');
    // An English voice falls at a full stop, as if the rest of the sentence were another one.
    pieces.push(/[^.]$/.test(piece) && looksEnglish(piece) ? `${piece},` : ensurePeriod(piece));
    rest = rest.slice(end).replace(/^[，,；;、\s]+/, '');
  }
  return [...pieces, ensurePeriod(rest)].filter(Boolean);
}

function breakPosition(text: string, maxChars: number): number {
  const least = Math.floor(maxChars / 3);
  // Blanks after marks are gone by now. In "30 sec.and" and "e.g.this" the sentence goes on.
  const fullStop = text.slice(0, maxChars + 1).search(/\.(?=[A-Z])(?!.*\.[A-Z])/);
  if (fullStop >= least) return fullStop + 1;
  const mark = text.slice(0, maxChars).search(/[，,；;、][^，,；;、]*$/);
  if (mark >= least) return mark;
  // Chinese may be cut anywhere, but half an English word is read as another word, and numbers belong to what follows.
  const isEnglish = /^[\w'’ -]{2}$/.test(text.slice(maxChars - 1, maxChars + 1));
  const words = isEnglish && text.slice(0, maxChars + 1).match(/^.*[^\d ](?= )/)?.[0].length;
  return words || maxChars;
}

/** The form of a text that is handed to the coach's voice; compact for reports and local advice. */
export function forSpeech(text: string, { compact }: { compact: boolean }): string {
  const pieces = prepareUtterances(text, {
    maxSentences: compact ? 16 : 40,
    maxCharsPerSentence: compact && !looksEnglish(text) ? 28 : 48,
  });
  return normalize(pieces.join(' ')); // Takes out the blanks again, but for those between two numbers.
}

/** What an AI report is asked to keep to, so that its summary can be spoken. */
export function reportTtsOutput(english: boolean) {
  return {
    maxSentences: 8,
    maxCharsPerSentence: 28,
    endPunctuation: english ? '.' : '。',
    forbid: ['markdown', 'digits', 'percent', 'decimals', 'englishMixed'],
    style: 'spoken_coach',
    instruction: english
      ? 'speakSummary: up to 8 short spoken English sentences, each at most 28 characters; no markdown.'
      : 'speakSummary字段：最多8句中文口播，每句不超过28字，句末用句号；不要 markdown。',
  };
}
