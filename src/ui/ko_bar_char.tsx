import { useSignal } from '@preact/signals';
import type { TargetedKeyboardEvent } from 'preact';
import { useRef } from 'preact/hooks';
import { clamp } from '../platform/numbers';
import { getSelectIndex, getYListData } from './bar_chart_scale';
import { dp } from './dp';
import css from './ko_bar_char.module.css';

interface KoBarCharData {
  label: string;
  value: number;
}

interface Props {
  /** At least one with a value above 0. */
  items: readonly KoBarCharData[];
  /** 3 writes every third label under its bar, 0 none. */
  labelEvery: number;
  unit: string;
}

/** A value for each day, week or month. The knob at its foot follows the finger and picks a bar. */
export function KoBarChar(props: Props) {
  const content = props.items.map(({ label, value }) => `${label} ${value}`).join();
  return (
    <div class={css.room}>
      <Chart key={content} {...props} />
    </div>
  );
}

const tapSlop = 6; // Real pixels.

function Chart({ items, labelEvery, unit }: Props) {
  const bars = useRef<HTMLDivElement>(null);
  const touchedAt = useRef<number | undefined>(undefined);
  const isDragged = useSignal(false);
  const selected = useSignal(-1);
  /** Where the knob is, as a CSS length. Out of sight at first. */
  const pointer = useSignal<string | undefined>(undefined);

  const marks = getYListData(Math.max(...items.map(({ value }) => value)));
  const shareOf = (value: number) => value / marks.at(-1)! || 0;
  const middleOf = (index: number) =>
    `calc(${dp(80)} + (100cqw - ${dp(180)}) * ${((index + 0.5) / items.length).toFixed(4)})`;

  const slotAt = (x: number) =>
    getSelectIndex((x - bars.current!.offsetLeft) / bars.current!.offsetWidth, items.length);
  const select = (index: number) => {
    selected.value = index;
    pointer.value = index < 0 ? '-1px' : middleOf(index);
    isDragged.value = false;
    touchedAt.current = undefined;
  };
  const follow = (x: number) => {
    if (touchedAt.current === undefined) return;
    if (!isDragged.value && Math.abs(x - touchedAt.current) < tapSlop) return;
    isDragged.value = true;
    const slot = slotAt(x);
    if (slot < 0) return;
    selected.value = slot;
    pointer.value = `${x}px`;
  };
  const step = (event: TargetedKeyboardEvent<HTMLElement>) => {
    const last = items.length - 1;
    const next = { ArrowLeft: selected.value - 1, ArrowRight: selected.value + 1, Home: 0, End: last }[event.key];
    if (next === undefined) return;
    event.preventDefault();
    select(clamp(next, 0, last));
  };

  const item = items[selected.value];
  return (
    <div
      class={`${css.chart} ${isDragged.value ? css.dragged : ''}`}
      style={{ '--pointer': pointer.value, '--longest-mark': String(marks.at(-1)).length }}
      role="slider"
      tabIndex={0}
      aria-label={unit}
      aria-valuemin={0}
      aria-valuemax={items.length}
      aria-valuenow={selected.value + 1}
      aria-valuetext={item ? `${item.label}: ${item.value} ${unit}` : ''}
      onKeyDown={step}
      onPointerDown={(event) => {
        event.currentTarget.setPointerCapture(event.pointerId);
        touchedAt.current = event.offsetX;
      }}
      onPointerMove={(event) => follow(event.offsetX)}
      onPointerUp={(event) => select(isDragged.value ? selected.value : slotAt(event.offsetX))}
      onPointerCancel={() => isDragged.value && select(selected.value)}
    >
      <div class={css.panel} />
      <div class={css.knob} />
      {marks.toReversed().map((mark, line) => (
        <div key={line} class={css.mark} style={{ '--place': line / (marks.length - 1) }}>
          <span>{mark}</span>
        </div>
      ))}
      <div ref={bars} class={css.bars}>
        {items.map(({ value }, index) => (
          <span
            key={index}
            class={index === selected.value ? css.selected : ''}
            style={{ '--share': shareOf(value) }}
          />
        ))}
      </div>
      {items.map(({ label }, index) =>
        labelEvery > 0 && (index + 1) % labelEvery === 0 ? (
          <span key={index} class={css.label} style={{ '--x': middleOf(index) }}>
            {label}
          </span>
        ) : null,
      )}
      {item && item.value > 0 && (
        <div
          key={selected.value}
          class={css.tip}
          style={{ '--x': middleOf(selected.value), '--share': shareOf(item.value) }}
        >
          {item.value} <small>{unit}</small>
          <p>
            <i />
            {item.label}
          </p>
        </div>
      )}
    </div>
  );
}
