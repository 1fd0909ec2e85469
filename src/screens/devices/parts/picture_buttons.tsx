import { useContext, useEffect } from 'preact/hooks';
import { factsOf } from '../../../devices/catalogue';
import { translate } from '../../../l10n/translate';
import { Surroundings } from '../../../ui/surroundings';
import { MusicCover } from './music_cover';
import { showMusicDialog } from './music_dialog_route';
import { DevicePageSurroundings } from './surroundings';
import css from './picture_buttons.module.css';

/** Over a device's picture: music at the left, and at the right whether counts are heard */
export function PictureButtons({ deviceCategory }: { deviceCategory: string }) {
  const { musicOf = deviceCategory, isTimed } = factsOf(deviceCategory);
  return (
    <div class={css.buttons}>
      <MusicBtn deviceType={musicOf} />
      {!isTimed && <SoundBtn />}
    </div>
  );
}

/** What plays, as a disc that turns. Whoever leaves the page ends the music. */
function MusicBtn({ deviceType }: { deviceType: string }) {
  const { music } = useContext(DevicePageSurroundings);
  const { navigator } = useContext(Surroundings);
  useEffect(() => {
    void music.fetchDatas(deviceType);
    return music.leave;
  }, [deviceType]);

  const track = music.currentTrack.value;
  if (!track) return null;
  return (
    <button
      type="button"
      class={css.disc}
      data-playing={music.isPlay}
      aria-label={translate('workoutMusic')}
      onClick={({ currentTarget }) => showMusicDialog(navigator, music, currentTarget)}
    >
      <span class={css.cover}>
        <MusicCover track={track} />
      </span>
    </button>
  );
}

const sounds = {
  1: { icon: 'sound_none', label: 'soundEffectOff' },
  2: { icon: 'sound_all', label: 'soundEffectOn' },
  3: { icon: 'sound_report', label: 'countingSoundEffect' },
} as const;

function SoundBtn() {
  const { soundState, next } = useContext(DevicePageSurroundings).sounds;
  const { icon, label } = sounds[soundState.value];
  return (
    <button type="button" class={css.sound} aria-label={translate(label)} onClick={next}>
      <img src={`/assets/svg/${icon}.svg`} alt="" />
    </button>
  );
}
