import { translate } from '../l10n/translate';
import { TintedIcon } from './tinted_icon';
import type { VoicePhase, VoiceSession } from './voice_session_overlay';
import css from './voice_session_panel.module.css';

const phaseTexts = {
  preparing: 'voicePreparing',
  listening: 'voiceListening',
  thinking: 'voiceThinking',
  replying: 'voiceReplying',
} as const;

/** A card at the top of the screen while people talk with the coach. */
export function VoiceSessionPanel({ session }: { session: VoiceSession }) {
  const phase = session.sessionPhase.value;
  const brand = translate('voiceAssistantBrand');
  const said = phase === 'replying' ? '' : session.userTranscript.value.trim();
  const reply = session.assistantText.value.trim();
  const hasLines = phase !== 'listening' && phase !== 'thinking' && (said || reply);
  return (
    <section class={css.panel} aria-label={brand}>
      <header class={css.header}>
        <Badge phase={phase} />
        <div class={css.title}>
          <h2>{brand}</h2>
          <p role="status">{translate(phaseTexts[phase])}</p>
        </div>
        <button
          type="button"
          class={css.close}
          aria-label={translate('close')}
          onClick={() => session.stopCloudSession()}
        >
          <TintedIcon name="ui_close" size={44} />
        </button>
      </header>
      {hasLines && (
        <div class={css.lines}>
          {said && <SubtitleLine label={translate('voiceUserLabel')} text={said} />}
          {reply && <SubtitleLine label={brand} text={reply} />}
        </div>
      )}
    </section>
  );
}

const SubtitleLine = ({ label, text }: { label: string; text: string }) => (
  <p>
    <b>{label}：</b>
    {text}
  </p>
);

function Badge({ phase }: { phase: VoicePhase }) {
  const hasBars = phase === 'listening' || phase === 'replying';
  return (
    <div class={css.badge} data-phase={phase} aria-hidden="true">
      {phase === 'preparing' && <TintedIcon name="ui_microphone" size={56} />}
      {phase === 'thinking' && <span class={css.spinner} />}
      {hasBars && [0, 1, 2].map((bar) => <span key={bar} class={css.bar} style={{ '--bar': bar }} />)}
    </div>
  );
}
