import { useContext } from 'preact/hooks';
import type { LoginResponse } from '../../backend/login_response';
import { shownName } from '../../devices/device_texts';
import { format2 } from '../../l10n/ko_date_time_util';
import { translate, translateWithParams } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import { KButton } from '../../ui/ko_button';
import { Surroundings } from '../../ui/surroundings';
import { TintedIcon } from '../../ui/tinted_icon';
import { CoverPicture } from '../shared/cover_picture';
import { IntensityDots } from '../shared/intensity_dots';
import type { PosterSharing } from '../shared/poster_sharing';
import { PosterPanel, SharePoster } from '../shared/share_poster';
import { UserAvatar } from '../shared/user_avatar';
import { CourseHead } from './course_head';
import { totalOf, type RoundDataList } from './course_run';
import { CourseSheet } from './course_sheet';
import css from './course_train_result_page.module.css';

interface Props {
  route: Route<'/course_train_result'>;
  sharing: PosterSharing;
  user: Pick<LoginResponse, 'avatar' | 'sex' | 'userName'>;
  /** Of the device whose page was opened last; empty without one */
  deviceCategory: string;
}

/** What was trained in a course, with a poster of it for others to see */
export function CourseTrainResultPage({ route, sharing, user, deviceCategory }: Props) {
  const { navigator } = useContext(Surroundings);
  const { data, roundDataList } = route.arguments;
  const share = async () => {
    const way = await navigator.push('CourseShareDialog');
    if (way) await sharing[way]();
  };
  return (
    <CourseSheet
      route={route}
      title={data.title}
      foot={
        <div class={css.share}>
          <KButton.nomal height={108} radius={54} busy={sharing.isSharing} onClick={share}>
            <TintedIcon name="icon_share" size={48} /> {translate('shareResult')}
          </KButton.nomal>
        </div>
      }
    >
      <p class={css.bar} aria-hidden>
        <b>{data.title}</b>
      </p>
      <CourseHead title={data.title} level={data.level}>
        <CoverPicture address={data.imageUrl} class={css.cover} />
      </CourseHead>
      <SharePoster
        sharing={sharing}
        picture={data.imageUrl}
        class={css.poster}
        device={shownName(deviceCategory) || translate('freeTraining')}
      >
        <PosterPanel>
          <p>
            <strong class={css.rounds}>{roundDataList.length}</strong>
            {translate('roundsDone')}
          </p>
        </PosterPanel>
        <p class={css.name}>
          <b>{data.title}</b>
          <IntensityDots level={data.level} color="#fff" pale="rgb(255 255 255 / 30%)" />
        </p>
        <Figures rounds={roundDataList} user={user} />
      </SharePoster>
      <History rounds={roundDataList} />
    </CourseSheet>
  );
}

function Figures({ rounds, user }: { rounds: RoundDataList } & Pick<Props, 'user'>) {
  const { duration, kcal } = totalOf(rounds);
  return (
    <PosterPanel>
      <p>
        <b>{Math.ceil(duration / 60_000)}</b>
        {translate('minutes')}
      </p>
      <p>
        <b>{Math.ceil(kcal)}</b>
        {translate('kilocalories')}
      </p>
      <p>
        <UserAvatar of={user} size={60} />
        <span class={css.user}>{user.userName}</span>
      </p>
    </PosterPanel>
  );
}

const History = ({ rounds }: { rounds: RoundDataList }) => (
  <div class={css.history}>
    {rounds.map((clips, index) => (
      <section key={index}>
        <h2>{translateWithParams('roundResult', { round: index + 1 })}</h2>
        <ol>
          {clips.map(({ title, duration }, place) => (
            <li key={place}>
              {title} <span>{format2(duration / 1000)}</span>
            </li>
          ))}
        </ol>
      </section>
    ))}
  </div>
);
