import type { AppRankItem } from '../../backend/history_net';
import type { LoginResponse } from '../../backend/login_response';
import { locale, translate } from '../../l10n/translate';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { ImageFromUrl } from '../../ui/image_from_url';
import { KoCard } from '../../ui/ko_card';
import { PillTabs } from '../../ui/pill_tabs';
import { PageDataView } from '../shared/page_data_view';
import { UserAvatar } from '../shared/user_avatar';
import type { RankController } from './rank_controller';
import css from './rank_page.module.css';

interface Props {
  rank: RankController;
  user: LoginResponse;
}

export const RankPage = ({ rank, user }: Props) => (
  <div class={css.page}>
    <div class={css.header}>
      <img class={css.footstep} src="/assets/img/footstep.png" alt="" />
      <img class={css.trophy} src="/assets/img/trophy.png" alt="" />
      <CustomAppBar title={rank.localName} />
      <div class={css.title}>
        {locale.value === 'en' ? (
          <h2>{translate('sportRank')}</h2>
        ) : (
          <img src="/assets/svg/rank_title.svg" alt={translate('sportRank')} />
        )}
        <p>{rank.dayStr}</p>
      </div>
    </div>
    <PillTabs
      titles={[translate('today'), translate('thisWeek'), translate('thisMonth')]}
      index={rank.currentIndex.value}
      onTab={rank.swichTab}
    />
    <p class={css.updated}>{rank.updateTimeStr}</p>
    <KoCard.nomal1 class={css.mine}>
      <b class={css.caption}>{translate('rankMyScore')}</b>
      <UserAvatar of={user} size={100} />
      <span class={css.name}>{user.userName}</span>
      <b>{rank.myRankStr}</b>
      {rank.scoreStr.value && (
        <>
          <i />
          <b>{rank.scoreStr}</b>
        </>
      )}
    </KoCard.nomal1>
    <div class={css.heads}>
      <span>{translate('rankColumn')}</span>
      <span>{translate('userColumn')}</span>
      <span>{rank.countTitle}</span>
    </div>
    <main class={css.board} aria-busy={rank.rankData.isBusy}>
      <PageDataView of={rank.rankData}>
        {({ topDatas }) => (
          <ol>
            {topDatas.map((item, index) => (
              <Row key={index} item={item} place={index + 1} />
            ))}
          </ol>
        )}
      </PageDataView>
    </main>
  </div>
);

const Row = ({ item, place }: { item: AppRankItem; place: number }) => (
  <li>
    {place <= 3 ? <img class={css.medal} src={`/assets/svg/rank${place}.svg`} alt={String(place)} /> : <b>{place}</b>}
    <span class={css.avatar}>
      <ImageFromUrl
        address={item.avatar || appIcon}
        fit="cover"
        instead={<ImageFromUrl address={appIcon} fit="cover" />}
      />
    </span>
    <span class={css.name}>{item.userName}</span>
    <strong>{item.exerciseData.exerciseNumber}</strong>
  </li>
);

const appIcon = 'asset://assets/img/icon.png';
