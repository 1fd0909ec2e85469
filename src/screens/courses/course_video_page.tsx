import { useComputed } from '@preact/signals';
import { useLayoutEffect, useRef } from 'preact/hooks';
import { translate, translateWithParams } from '../../l10n/translate';
import { KButton } from '../../ui/ko_button';
import { KoLoadingView } from '../../ui/ko_loading_view';
import { TintedIcon } from '../../ui/tinted_icon';
import { BreakView } from './break_view';
import type { CourseVideoController } from './course_video_controller';
import { FinishView } from './finish_view';
import css from './course_video_page.module.css';

interface Props {
  session: CourseVideoController;
}

/** The clip fills the whole screen; all else lies on it, the last on top. */
export function CourseVideoPage({ session }: Props) {
  const phase = session.phase.value;
  const isCountingIn = phase === 'countdown' && !session.isPaused.value;
  return (
    <main class={css.page}>
      <Clip session={session} />
      {phase === 'play' && <Progress session={session} />}
      <PauseMask session={session} />
      <PlayMask session={session} />
      <BlurMask session={session} />
      <Prompt session={session} />
      {isCountingIn && <StartPrompt session={session} />}
      {(phase === 'preparation' || phase === 'break' || phase === 'modeChange') && <BreakView session={session} />}
      {phase === 'broken' && <Broken session={session} />}
      {phase === 'finished' && <FinishView />}
    </main>
  );
}

function Clip({ session }: Props) {
  const box = useRef<HTMLDivElement>(null);
  const player = session.player.value;
  useLayoutEffect(() => box.current!.replaceChildren(...(player ? [player.element] : [])), [player]);
  return <div ref={box} class={css.clip} data-blurred={session.isPaused.value || isStill(session)} />;
}

/** The picture stands still by itself. */
const isStill = ({ player, showPauseMask }: CourseVideoController) =>
  !showPauseMask.value && (!player.value?.isPlaying || player.value.isBuffering);

function Progress({ session }: Props) {
  const { player, progress, formatPostion, totalDurationStr } = session;
  // Once a second: the bar glides there by itself, without any work for the page.
  const rate = useComputed(() => {
    void formatPostion.value;
    return session.rate.peek();
  });
  const aspect = player.value ? player.value.width / player.value.height : 1;
  return (
    <section class={css.progress} style={{ '--aspect': aspect }} data-blurred={session.isPaused}>
      <p class={css.total}>{totalDurationStr}</p>
      <p class={css.left}>
        <strong role="timer">{formatPostion}</strong>
        <span>{progress.currentAnim.value.title}</span>
      </p>
      <div class={css.track}>
        <Fill rate={rate.value} />
      </div>
    </section>
  );
}

const Fill = ({ rate }: { rate: number }) => (
  <span style={{ scale: `${rate} 1`, transitionDuration: rate ? '' : '0s' }} />
);

/** A tap on the picture dims it and offers to pause; another tap takes that back. */
const PauseMask = ({ session: { showPauseMask, touchVideo, pauseVideo } }: Props) => (
  <div class={css.pauseMask} data-shown={showPauseMask}>
    <button type="button" class={css.touch} tabIndex={-1} aria-hidden onClick={touchVideo} />
    <button type="button" aria-label={translate('pauseCoaching')} onClick={pauseVideo}>
      <img src="/assets/svg/pause.svg" alt="" />
    </button>
  </div>
);

const PlayMask = ({ session }: Props) => (
  <section class={css.playMask} data-shown={session.isPaused} inert={!session.isPaused.value}>
    <h1>{session.data.title}</h1>
    <button type="button" aria-label={translate('continueCoaching')} onClick={session.resumeVideo}>
      <img src="/assets/svg/play.svg" alt="" />
    </button>
    <p>{session.totalDurationStr}</p>
    <button type="button" class={css.exit} aria-label={translate('exit')} onClick={session.exit}>
      <TintedIcon name="logout" size="calc(130 * var(--h))" />
    </button>
  </section>
);

function BlurMask({ session }: Props) {
  if (session.isPaused.value || !isStill(session)) return null;
  const isWaiting = session.phase.value === 'loading' || session.player.value?.isBuffering;
  return <div class={css.blurMask}>{isWaiting && <KoLoadingView size={180} />}</div>;
}

function Prompt({ session: { promptText, progress } }: Props) {
  const text = promptText.value;
  if (!text) return null;
  return (
    <p key={text} class={css.prompt} role="status">
      {text === 'ready'
        ? translate('sessionGetReady')
        : translateWithParams('roundOfTraining', { round: progress.currentRound.value })}
    </p>
  );
}

function StartPrompt({ session: { startAnimPrompt, progress } }: Props) {
  const number = startAnimPrompt.value;
  return (
    <section class={css.startPrompt}>
      <p class={number ? css.number : css.go} role="status">
        {number || translate('sessionGo')}
      </p>
      <p class={css.coming}>
        {translate('moveNext')} <b>{progress.currentAnim.value.title}</b>
      </p>
    </section>
  );
}

const Broken = ({ session: { retry, exit } }: Props) => (
  <section class={css.broken} role="alert">
    <p>{translate('videoLoadFailed')}</p>
    <div>
      <KButton.outlined width={420} height={130} radius={65} onClick={exit}>
        {translate('exit')}
      </KButton.outlined>
      <KButton.nomal width={420} height={130} radius={65} onClick={retry}>
        {translate('retry')}
      </KButton.nomal>
    </div>
  </section>
);
