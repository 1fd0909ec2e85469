import { useLayoutEffect, useRef, useState } from 'preact/hooks';
import { formatDuration, formatVideoMs } from '../../l10n/ko_date_time_util';
import { translate, translateWithParams } from '../../l10n/translate';
import { clamp } from '../../platform/numbers';
import { percent, roundHalfAway } from '../../platform/rounding';
import type { TrainingSessionDetail, TrainingSessionSegmentSummary } from '../../pose/record/training_session_record';
import { displayAdvice } from '../../pose/record/training_session_view';
import { TintedIcon } from '../../ui/tinted_icon';
import { CardButton } from '../shared/cards';
import { ReportCard, scoreColour } from './report_parts';
import { dimensionsOf, ScoreGrid } from './score_grid';
import css from './segment_timeline_card.module.css';

type Segment = TrainingSessionSegmentSummary;

/** The `index` of each segment that is open at first: all of a few, else the one that needs work most. */
export function openAtFirst(segments: readonly Segment[]): ReadonlySet<number> {
  if (segments.length <= 3) return new Set(segments.map(({ index }) => index));
  return new Set([segments.reduce((worst, next) => (next.averageScore < worst.averageScore ? next : worst)).index]);
}

/** The `index` of the segment that went best. One alone is no best one. */
export function bestOf(segments: readonly Segment[]): number | undefined {
  if (segments.length < 2) return undefined;
  return segments.reduce((best, next) => (next.averageScore > best.averageScore ? next : best)).index;
}

/** How a training went, from segment to segment */
export function SegmentTimelineCard({ detail: { segments, activeRatio } }: { detail: TrainingSessionDetail }) {
  const [open, setOpen] = useState(() => openAtFirst(segments));
  const picked = useRef<number>(undefined);
  const rows = useRef<HTMLOListElement>(null);
  const best = bestOf(segments);

  // A long training has more rows than fit, and whoever picks one on the strip wants to read it.
  useLayoutEffect(() => {
    if (picked.current !== undefined) rows.current!.children[picked.current]?.scrollIntoView({ block: 'nearest' });
    picked.current = undefined;
  }, [open]);

  const toggle = (index: number) =>
    setOpen((before) => new Set(before.has(index) ? [...before].filter((one) => one !== index) : [...before, index]));
  const pick = (place: number) => {
    const { index } = segments[place]!;
    if (open.size === 1 && open.has(index)) return;
    picked.current = place;
    setOpen(new Set([index]));
  };

  return (
    <ReportCard class={css.card}>
      <ActiveHeader ratio={clamp(activeRatio)} />
      {segments.length > 1 && <ScoreStrip segments={segments} open={open} onPick={pick} />}
      <ol ref={rows} class={css.rows}>
        {segments.map((segment) => (
          <TimelineRow
            key={segment.index}
            segment={segment}
            isOpen={open.has(segment.index)}
            isBest={segment.index === best}
            onTap={() => toggle(segment.index)}
          />
        ))}
      </ol>
    </ReportCard>
  );
}

const ActiveHeader = ({ ratio }: { ratio: number }) => (
  <div class={css.active} style={{ '--score': scoreColour(ratio), '--filled': ratio }}>
    <span>{translateWithParams('activeRatio', { pct: percent(ratio) })}</span>
    <b aria-hidden>{percent(ratio)}%</b>
  </div>
);

interface StripProps {
  segments: readonly Segment[];
  open: ReadonlySet<number>;
  onPick: (place: number) => void;
}

/** All scores as a line. A tap opens the segment below it; who can't see it has the rows. */
function ScoreStrip({ segments, open, onPick }: StripProps) {
  const points = segments.map(({ index, averageScore }, place) => {
    const score = clamp(averageScore);
    const isPicked = open.size === 1 && open.has(index);
    return { place, x: place / (segments.length - 1), y: 1 - score, score, isPicked };
  });
  const tap = ({ clientX, currentTarget }: MouseEvent) => {
    const { left, width } = (currentTarget as Element).getBoundingClientRect();
    onPick(Math.trunc(clamp((clientX - left) / width, 0, 0.9999) * segments.length));
  };
  return (
    <div class={css.strip} aria-hidden onClick={tap}>
      <svg>
        <svg viewBox="0 0 1 1" preserveAspectRatio="none">
          <polyline points={points.map(({ x, y }) => `${x},${y}`).join(' ')} />
        </svg>
        {/* The picked one lies above its neighbours. */}
        {points
          .toSorted((a, b) => +a.isPicked - +b.isPicked)
          .map(({ x, y, score, isPicked, place }) => (
            <circle
              key={place}
              cx={`${x * 100}%`}
              cy={`${y * 100}%`}
              style={{ color: scoreColour(score) }}
              data-picked={isPicked}
            />
          ))}
      </svg>
    </div>
  );
}

interface RowProps {
  segment: Segment;
  isOpen: boolean;
  isBest: boolean;
  onTap: () => void;
}

function TimelineRow({ segment, isOpen, isBest, onTap }: RowProps) {
  const { index, startVideoMs, endVideoMs, averageScore, scorePercent } = segment;
  const weakest = dimensionsOf(segment).reduce((worst, next) => (next.value < worst.value ? next : worst));
  const seconds = roundHalfAway(clamp(endVideoMs - startVideoMs, 0, 2 ** 30) / 1000);
  const advice = isOpen && displayAdvice(segment);
  return (
    <li class={css.row} style={{ '--score': scoreColour(averageScore) }}>
      <div class={css.segment} data-open={isOpen}>
        <p class={css.first}>
          <b>{String(index + 1).padStart(2, '0')}</b>
          <CardButton aria-expanded={isOpen} onClick={onTap}>
            {formatVideoMs(startVideoMs)} – {formatVideoMs(endVideoMs)}
          </CardButton>
          {isBest && <span class={css.best}>{translate('segmentBest')}</span>}
          <strong>{scorePercent}</strong>
          <TintedIcon name="ui_forward" size="14px" class={css.chevron} />
        </p>
        <p class={css.second}>
          <TintedIcon name="sports_duration" size="13px" />
          {formatDuration(seconds)}
          <span style={{ color: scoreColour(weakest.value) }}>
            <TintedIcon name="ui_flag" size="13px" />
            {translateWithParams('segmentFocus', { dim: translate(weakest.label) })}
          </span>
        </p>
        {isOpen && <ScoreGrid of={segment} class={css.scores} />}
        {advice && <p class={css.advice}>{advice}</p>}
      </div>
    </li>
  );
}
