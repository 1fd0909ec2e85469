import { signal, useSignal } from '@preact/signals';
import type { Navigator } from '../platform/navigator';
import { FloatingAIButton } from './floating_ai_button';
import { KButton } from './ko_button';
import { showLoading } from './loading';
import { showToast } from './toast';
import { markServiceRecreated, type VoicePhase } from './voice_session_overlay';
import css from './gallery.module.css';

const items = Array.from({ length: 90 }, (_, minute) => `${minute + 1} min`);
const longText =
  'A text that takes more than one line, as the English ones often do. 一段较长的文字，用来查看换行是否自然，标点是否留在行尾。';

/** Goes through a conversation, which nothing in the app begins yet. */
function talkWithCoach() {
  const sessionOverlayVisible = signal(true);
  const sessionPhase = signal<VoicePhase>('preparing');
  const userTranscript = signal('');
  const assistantText = signal('');
  const turns: [VoicePhase, string?, string?][] = [
    ['listening'],
    ['thinking', 'How were my squats?'],
    ['replying', undefined, longText],
    ['preparing'],
  ];
  const next = () => {
    const [phase, said, reply] = turns.shift() ?? [];
    if (!phase) return;
    sessionPhase.value = phase;
    userTranscript.value = said ?? userTranscript.value;
    assistantText.value = reply ?? assistantText.value;
    setTimeout(next, 2000);
  };
  setTimeout(next, 2000);
  const stopCloudSession = () => (sessionOverlayVisible.value = false);
  markServiceRecreated({ sessionOverlayVisible, sessionPhase, userTranscript, assistantText, stopCloudSession });
}

function endAfter(ms: number) {
  const life = new AbortController();
  setTimeout(() => life.abort(), ms);
  return life.signal;
}

/** Each button opens one dialog and then says what it answered. */
export function GalleryDialogs({ navigator }: { navigator: Navigator }) {
  const hasFloatingButton = useSignal(false);
  const openers: Record<string, () => unknown> = {
    KoBottomComfirmDialog: () =>
      navigator.push('KoBottomComfirmDialog', { title: 'Unbind', content: longText, confirm: 'Confirm unbinding' }),
    'Closes by itself': () =>
      navigator.push('KoBottomComfirmDialog', {
        title: 'Connection failed',
        content: 'Only an answer closes this sheet, or its opener after three seconds.',
        refuses: ['back', 'drag'],
        life: endAfter(3000),
      }),
    KoComfirmDialog: () => navigator.push('KoComfirmDialog', { title: 'Login required', content: longText }),
    KoInputDialog: () =>
      navigator.push('KoInputDialog', {
        title: 'Device name',
        hint: 'At most 30 characters',
        maxLength: 30,
        accept: (text) => text !== '' || (showToast('Write something', 'center'), false),
      }),
    KoToggleComfirmDialog: () =>
      navigator.push('KoToggleComfirmDialog', { title: 'Close account', content: longText, label: 'I have read this' }),
    KoSelectDialog: () => navigator.push('KoSelectDialog', { title: 'Time', items, index: 11 }),
    KoSelectDialog2: () => navigator.push('KoSelectDialog2', { title: 'Phone', items: ['400 000 0000'] }),
    KoSelectDialog3: () => navigator.push('KoSelectDialog3', { count: 250 }),
    KoWaitDialog: () => navigator.push('KoWaitDialog', { title: 'Updating', life: endAfter(3000) }),
    PrivacyPolicyDialog: () => navigator.push('PrivacyPolicyDialog'),
    'showToast, top': () => showToast(longText, 'top'),
    showLoading: () => void setTimeout(showLoading(), 3000),
    VoiceSessionPanel: talkWithCoach,
    FloatingAIButton: () => void (hasFloatingButton.value = !hasFloatingButton.value),
  };
  const open = async (opener: () => unknown) => {
    const answer = await opener();
    if (answer !== undefined) showToast(`Answer: ${JSON.stringify(answer)}`);
  };
  return (
    <section>
      <h2>Dialogs</h2>
      <div class={css.openers}>
        {Object.entries(openers).map(([name, opener]) => (
          <KButton.nomal key={name} height={100} radius={25} onClick={() => open(opener)}>
            {name}
          </KButton.nomal>
        ))}
      </div>
      {hasFloatingButton.value && <FloatingAIButton open={async () => showToast('Opened')} />}
    </section>
  );
}
