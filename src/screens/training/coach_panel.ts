import { signal } from '@preact/signals';

/** What stands in the corner of the training screen. */
export interface PanelText {
  readonly kind: 'advice' | 'knowledge' | 'report';
  readonly text: string;
  /** The report is still being written: a layer over the whole screen says so in place of the panel. */
  readonly isLoading?: boolean;
  /** 0..100, with a report. */
  readonly scorePercent?: number | undefined;
  /** One for each player of a match. */
  readonly scoreLines?: readonly string[] | undefined;
}

/** What the coaches have to show. They write here, the views read. */
export class CoachPanel {
  readonly text = signal<PanelText | undefined>(undefined);
  /** Large in the middle, while a line holds the video. */
  readonly centreText = signal<string | undefined>(undefined);
  /** The coach is heard. */
  readonly isSpeaking = signal(false);
}

/** How long a text may be, and how much of it has to stay when it is cut after a sentence. */
const lengths = { advice: { most: 120, least: 40 }, report: { most: 320, least: 80 } };

/** On one line, without marks, and not too long. */
export function forPanel(text: string, kind: keyof typeof lengths): string {
  const { most, least } = lengths[kind];
  const line = text
    .trim()
    .replace(/[*#`>]/g, '')
    .replace(/\s+/g, ' ');
  if (line.length <= most) return line;
  const start = line.slice(0, most);
  const end = Math.max(...['。', '！', '？', '.'].map((mark) => start.lastIndexOf(mark)));
  return end < least ? `${start}…` : start.slice(0, end + 1);
}
