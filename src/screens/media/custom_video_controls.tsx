import type { TargetedPointerEvent } from 'preact';
import { useContext, useRef } from 'preact/hooks';
import { format, format2 } from '../../l10n/ko_date_time_util';
import { translate } from '../../l10n/translate';
import { clamp } from '../../platform/numbers';
import { KoLoadingView } from '../../ui/ko_loading_view';
import { Surroundings } from '../../ui/surroundings';
import { TintedIcon } from '../../ui/tinted_icon';
import type { VideoPanel } from './video_panel';
import css from './custom_video_controls.module.css';

/** What lies over a video: play, position, full screen, close. */
export function CustomVideoControls({ panel }: { panel: VideoPanel }) {
  const { navigator } = useContext(Surroundings);
  const { session, areControlsShown, isFullScreen } = panel;
  const picture = useRef<HTMLDivElement>(null);
  if (session.player.hasFailed) {
    return (
      <div class={css.controls} data-shown="true">
        <p class={css.picture} role="alert" aria-label={translate('videoLoadFailed')}>
          <TintedIcon name="ui_error" size={116} />
        </p>
        <Close onClick={() => navigator.back()} />
      </div>
    );
  }
  return (
    <div
      class={css.controls}
      data-shown={areControlsShown}
      data-full-screen={isFullScreen}
      onClick={({ target }) => {
        if (target === picture.current && areControlsShown.value) panel.tapPicture();
        else if (!(target as Element).closest('button')) panel.wake();
      }}
      onPointerMove={({ pointerType }) => {
        // Fingers send moves with each tap, and their taps have a meaning of their own.
        if (pointerType === 'mouse' && !areControlsShown.value) panel.wake();
      }}
      onKeyDown={panel.wake}
    >
      {session.player.isBuffering ? (
        <div class={css.picture}>
          <KoLoadingView size={132.9} />
        </div>
      ) : (
        <>
          <div class={css.picture} ref={picture} />
          {!panel.isSeeking.value && <PlayButton panel={panel} />}
        </>
      )}
      {/* Without a key it is drawn anew whenever the video waits for data, and a tap just then is lost. */}
      <div key="bar" class={css.bar}>
        <div class={css.upperRow}>
          <Position panel={panel} />
          {panel.canTurn && (
            <button
              type="button"
              class={css.turn}
              aria-label={translate(isFullScreen.value ? 'exitFullScreen' : 'fullscreen')}
              onClick={panel.toggleFullScreen}
            >
              <TintedIcon name={isFullScreen.value ? 'ui_full_screen_exit' : 'ui_full_screen'} size={72} />
            </button>
          )}
        </div>
        <ProgressBar panel={panel} />
      </div>
      <Close onClick={() => navigator.back()} />
    </div>
  );
}

function PlayButton({ panel: { session, togglePlay } }: { panel: VideoPanel }) {
  const { isPlaying, positionMs, durationMs } = session;
  const isOver = durationMs !== undefined && positionMs >= durationMs;
  return (
    <button
      type="button"
      class={css.play}
      aria-label={translate(isPlaying ? 'pauseCoaching' : 'play')}
      onClick={togglePlay}
    >
      <TintedIcon name={isPlaying ? 'ui_pause' : isOver ? 'ui_refresh' : 'ui_play'} size={90} />
    </button>
  );
}

/** "01:05", from an hour on "01:01:05" */
const clockTime = (milliseconds: number) => (milliseconds < 3_600_000 ? format2 : format)(milliseconds / 1000);

const Position = ({ panel: { session } }: { panel: VideoPanel }) => (
  <p class={css.position}>
    <b>{clockTime(session.positionMs)}</b> / {clockTime(session.durationMs ?? 0)}
  </p>
);

function ProgressBar({ panel }: { panel: VideoPanel }) {
  const { positionMs, durationMs = 0, player } = panel.session;
  const share = (moment: number) => (durationMs > 0 ? clamp(moment / durationMs) : 0);
  const seek = ({ offsetX, currentTarget }: TargetedPointerEvent<HTMLDivElement>) =>
    panel.seekTo(durationMs * clamp(offsetX / currentTarget.clientWidth));
  return (
    // Browsers' own sliders follow no finger on a turned page. This one is left to the keyboard.
    <div
      class={css.progress}
      style={{ '--played': share(positionMs), '--buffered': share(player.bufferedMs) }}
      onPointerDown={(event) => {
        event.currentTarget.setPointerCapture(event.pointerId);
        panel.beginSeeking();
        seek(event);
      }}
      onPointerMove={(event) => {
        if (panel.isSeeking.value) seek(event);
      }}
      onPointerUp={panel.endSeeking}
      onPointerCancel={panel.endSeeking}
    >
      <input
        type="range"
        aria-label={translate('videoPosition')}
        aria-valuetext={clockTime(positionMs)}
        min={0}
        max={durationMs}
        step={100}
        value={positionMs}
        onInput={({ currentTarget }) => panel.seekTo(currentTarget.valueAsNumber)}
      />
    </div>
  );
}

const Close = ({ onClick }: { onClick: () => void }) => (
  <button type="button" class={css.close} aria-label={translate('close')} onClick={onClick}>
    <TintedIcon name="logout" size={55} />
  </button>
);
