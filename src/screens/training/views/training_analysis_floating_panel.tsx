import { useLayoutEffect, useRef } from 'preact/hooks';
import type { Size } from '../../../detection/contain_layout';
import { translate } from '../../../l10n/translate';
import { clamp } from '../../../platform/numbers';
import { GlassSurface } from '../../../ui/glass_surface';
import { TintedIcon } from '../../../ui/tinted_icon';
import { useSize } from '../../shared/use_size';
import type { PanelText } from '../coach_panel';
import { CoachAvatarBadge } from './coach_avatar_badge';
import { metricsLayout } from './metrics_layout';
import css from './training_analysis_floating_panel.module.css';

interface Props {
  content: PanelText;
  isSpeaking: boolean;
  /** Scores and buttons stand on the screen, too. */
  isBesideHud: boolean;
  /** Missing while there is no full report. */
  onViewReport: (() => void) | undefined;
}

/** What the coach has to say, in the corner: a line beside her portrait, or after the session its report. */
export function TrainingAnalysisFloatingPanel({ content, isSpeaking, isBesideHud, onViewReport }: Props) {
  const [room, size] = useSize();
  return (
    <div class={css.room} ref={room}>
      {content.kind === 'report' ? (
        <Report content={content} isSpeaking={isSpeaking} onViewReport={onViewReport} room={size} />
      ) : (
        <div class={css.advice} data-beside-hud={isBesideHud}>
          <div class={css.bubble} role="status">
            <p
              class={css.text}
              style={{ '-webkit-line-clamp': isBesideHud && size ? linesUnderCards(size.height) : '' }}
            >
              {content.text}
            </p>
          </div>
          <CoachAvatarBadge size={62} isActive={isSpeaking} />
        </div>
      )}
    </div>
  );
}

/** How many lines find room below the cards with the scores. */
const linesUnderCards = (height: number) =>
  clamp(Math.floor((height - metricsLayout(height).bottom - 30) / 19.2), 1, 8);

/** The bar with the settings ends a little above, in real pixels. */
const highestTop = 52;

function Report(props: Omit<Props, 'isBesideHud'> & { room: Size | undefined }) {
  const { content, isSpeaking, onViewReport, room } = props;
  const { text, scorePercent, scoreLines } = content;
  const card = useRef<HTMLElement>(null);
  const words = useRef<HTMLParagraphElement>(null);
  // On a low screen a long text is cut sooner: the card would cover the settings, and its own title would be out of sight.
  useLayoutEffect(() => {
    for (let lines = scoreLines ? 12 : 8; lines > 0; lines--) {
      words.current!.style.webkitLineClamp = String(lines);
      if (card.current!.offsetTop >= highestTop) return;
    }
  }, [content, room, !onViewReport]);
  const isScored = scorePercent !== undefined;
  return (
    <section class={css.report} ref={card}>
      <GlassSurface radius="8px" padding="10px 10px 10px 12px" borderColor="#10b98159">
        <div class={css.columns}>
          <div class={css.words} data-scored={isScored}>
            <h2 class={css.title}>
              <span class={css.tile}>
                <TintedIcon name="ui_report" size={50} />
              </span>
              {translate('trainingReport')}
            </h2>
            {isScored && (
              <p class={css.score}>
                {translate('overallScore')}
                <span>
                  <strong>{scorePercent}</strong>
                  <small>%</small>
                </span>
              </p>
            )}
            {isScored && scoreLines?.length ? (
              <p class={css.lines}>
                {scoreLines.map((line) => (
                  <span key={line}>{line}</span>
                ))}
              </p>
            ) : null}
            <p class={css.text} ref={words}>
              {text}
            </p>
            {onViewReport && (
              <button type="button" class={css.open} onClick={onViewReport}>
                {translate('viewFullTrainingReport')}
              </button>
            )}
          </div>
          <CoachAvatarBadge size={58} isActive={isSpeaking} />
        </div>
      </GlassSurface>
    </section>
  );
}
