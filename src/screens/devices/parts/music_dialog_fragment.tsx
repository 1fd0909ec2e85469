import { useSignal } from '@preact/signals';
import { useLayoutEffect, useRef } from 'preact/hooks';
import type { MusicStore, PlayMode } from '../../../devices/music_store';
import { translate, type MessageKey } from '../../../l10n/translate';
import type { Route } from '../../../platform/navigator';
import { playBack } from '../../../platform/play_back';
import { MusicCover } from './music_cover';
import css from './music_dialog_fragment.module.css';

const modes: Record<PlayMode, MessageKey> = {
  sequence: 'playsInSequence',
  single: 'playsSingle',
  random: 'playsRandom',
};

type Props = { music: MusicStore };

/** The player over the whole screen, with the device's page blurred behind it */
export function MusicDialogFragment({ route, music }: Props & { route: Route<'MusicDialogFragment'> }) {
  const isLeaving = useSignal(false);
  const isListOpen = useSignal(false);
  const cover = useRef<HTMLDivElement>(null);
  const flight = useRef<Animation>(undefined);
  useLayoutEffect(() => {
    flight.current = cover.current?.animate(flightFrom(route.arguments, cover.current), {
      duration: 300,
      easing: 'ease-out',
    });
  }, []);
  const leave = async () => {
    if (isLeaving.value) return;
    isLeaving.value = true;
    if (flight.current) playBack(flight.current);
    await flight.current?.finished;
    route.close();
  };

  const track = music.currentTrack.value;
  return (
    <div class={css.dialog} data-leaving={isLeaving}>
      <button type="button" class={css.backdrop} aria-label={translate('close')} onClick={leave} />
      {track ? (
        <>
          <Rings music={music} />
          <div ref={cover}>
            <div class={`${css.cover} ${css.spinning}`} data-playing={music.isPlay}>
              <MusicCover track={track} />
            </div>
          </div>
          <div class={css.texts}>
            <h1>{track.materialName}</h1>
            <Controls music={music} onMenu={() => (isListOpen.value = !isListOpen.value)} />
          </div>
          {isListOpen.value && <TrackList music={music} />}
        </>
      ) : (
        <p class={css.texts}>{translate('noMusic')}</p>
      )}
    </div>
  );
}

/** From the disc on the page to where the cover lies */
function flightFrom(disc: DOMRect | undefined, cover: Element): Keyframe[] {
  if (!disc) return [{ opacity: 0 }, { opacity: 1 }];
  const { x, y, width, height } = cover.getBoundingClientRect();
  const right = disc.x + disc.width / 2 - x - width / 2;
  const down = disc.y + disc.height / 2 - y - height / 2;
  return [{ transform: `translate(${right}px, ${down}px) scale(${disc.width / width})` }, { transform: 'none' }];
}

const Rings = ({ music }: Props) => (
  <svg class={css.rings} viewBox="-540 -540 1080 1080" data-playing={music.isPlay} aria-hidden>
    {[0, 1, 2, 3].map((turn) => (
      <circle key={turn} r={540} style={{ '--turn': turn }} />
    ))}
  </svg>
);

function Controls({ music, onMenu }: Props & { onMenu: () => void }) {
  const isPlaying = music.isPlay.value;
  const mode = music.playMode.value;
  return (
    <div class={css.controls}>
      <Control icon={`icon_looper_${mode}`} label={modes[mode]} onTap={music.nextMode} />
      <Control icon="previous" label="previousTrack" onTap={music.previouse} />
      <Control
        icon={isPlaying ? 'pause' : 'play'}
        label={isPlaying ? 'pause' : 'play'}
        onTap={music.playOrPause}
        isLarge
      />
      <Control icon="next" label="nextTrack" onTap={music.next} />
      <Control icon="music_menu" label="chooseMusic" onTap={onMenu} />
    </div>
  );
}

interface ControlProps {
  icon: string;
  label: MessageKey;
  onTap: () => unknown;
  isLarge?: boolean;
}

const Control = ({ icon, label, onTap, isLarge }: ControlProps) => (
  <button type="button" class={isLarge ? css.large : ''} aria-label={translate(label)} onClick={onTap}>
    <img src={`/assets/svg/${icon}.svg`} alt="" />
  </button>
);

const TrackList = ({ music }: Props) => (
  <section class={css.panel}>
    <h2>{translate('chooseMusic')}</h2>
    <ul>
      {music.musicList.value.map((track, index) => {
        const isCurrent = index === music.currentIndex.value;
        return (
          <li key={track.videoLink}>
            <button type="button" aria-current={isCurrent} onClick={() => music.playIndex(index)}>
              {track.materialName}
              <img src={`/assets/svg/${isCurrent && music.isPlay.value ? 'list_pause' : 'list_play'}.svg`} alt="" />
            </button>
          </li>
        );
      })}
    </ul>
  </section>
);
