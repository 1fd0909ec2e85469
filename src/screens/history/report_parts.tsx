import type { HTMLAttributes } from 'preact';
import { translate } from '../../l10n/translate';
import css from './report_parts.module.css';

/** The colour of a score from 0 to 1, wherever the history shows one */
export function scoreColour(score: number): string {
  if (score >= 0.85) return '#10b981';
  if (score >= 0.7) return '#ff8b51';
  if (score >= 0.55) return '#ffba5a';
  return score > 0.001 ? '#f8894f' : '#ff8b51';
}

/** What kind of report it is, and who wrote it. The special kinds are highlighted. */
export const TagChip = ({ label, isHighlighted = false }: { label: string; isHighlighted?: boolean }) => (
  <span class={css.tag} data-highlighted={isHighlighted}>
    {label}
  </span>
);

/** Fills its room, in place of a picture. */
export const ScoreBadge = ({ scorePercent }: { scorePercent: number }) => (
  <span class={css.score} style={{ '--score': scoreColour(scorePercent / 100) }}>
    {scorePercent}
  </span>
);

/** The frame of every card of the history and its reports */
export const ReportCard = (attributes: HTMLAttributes<HTMLElement>) => (
  <section {...attributes} class={`${css.card} ${attributes.class ?? ''}`} />
);

interface SummaryProps {
  title: string;
  /** Who wrote it. Without one there is nothing to read yet, which `text` says. */
  by?: 'ai' | 'phone';
  text: string;
}

/** What somebody says about a training, in a few sentences or many */
export const SummaryCard = ({ title, by, text }: SummaryProps) => (
  <ReportCard class={css.summary} data-by={by}>
    <header>
      <h2>{title}</h2>
      {by && (
        <TagChip label={translate(by === 'ai' ? 'aiSummaryTag' : 'localSummaryTag')} isHighlighted={by === 'ai'} />
      )}
    </header>
    <p>{text}</p>
  </ReportCard>
);
