import { useContext } from 'preact/hooks';
import type { RxCoachIntro } from '../../backend/redeem_catalogue';
import { translate } from '../../l10n/translate';
import { OmbrelWMark } from '../../ui/brand_mark';
import { dp } from '../../ui/dp';
import { Surroundings } from '../../ui/surroundings';
import { TintedIcon } from '../../ui/tinted_icon';
import { DarkCard } from '../shared/cards';
import { CoverPicture } from '../shared/cover_picture';
import css from './intro_card.module.css';

/** What the coach can do, told in a video or on a page. */
export function IntroCard({ intro }: { intro: RxCoachIntro }) {
  const { navigator } = useContext(Surroundings);
  const openIntro = () => {
    const { videoUrl: link, title } = intro;
    if (/\.(mp4|m3u8|mov)/i.test(link)) void navigator.push('/video', { link });
    else if (/^http/i.test(link)) void navigator.push('/html_show', { title, url: link });
  };
  return (
    <DarkCard class={css.card}>
      {intro.coverUrl && <CoverPicture address={intro.coverUrl} class={css.cover} />}
      <div class={css.content}>
        <p class={css.eyebrow}>
          <OmbrelWMark width={dp(76)} colour="#fff" />
          {intro.eyebrow}
        </p>
        <h2>{intro.title}</h2>
        <p>{intro.features}</p>
        <ul>
          {intro.tags.map((tag) => (
            <li key={tag}>{tag}</li>
          ))}
        </ul>
      </div>
      <button
        type="button"
        class={css.play}
        disabled={!intro.videoUrl}
        aria-label={translate('play')}
        onClick={openIntro}
      >
        <TintedIcon name="ui_play" size={76} />
      </button>
    </DarkCard>
  );
}
