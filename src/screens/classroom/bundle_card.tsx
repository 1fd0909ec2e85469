import type { CourseBundle } from '../../backend/redeem_catalogue';
import { translate } from '../../l10n/translate';
import { CardButton, WhiteCard } from '../shared/cards';
import { CoverPicture } from '../shared/cover_picture';
import css from './bundle_card.module.css';

/** A series of courses towards one goal, as the classroom offers it */
export const BundleCard = ({ bundle, onTap }: { bundle: CourseBundle; onTap: () => void }) => (
  <WhiteCard class={css.card}>
    <CoverPicture address={bundle.coverUrl} class={css.cover} />
    <div class={css.text}>
      <header class={css.head}>
        <span class={css.icon} aria-hidden>
          {bundle.icon}
        </span>
        <div>
          <CardButton class={css.name} onClick={onTap}>
            {bundle.name}
          </CardButton>
          <p class={css.english}>{bundle.nameEn}</p>
        </div>
      </header>
      <p class={css.goal}>
        <b>{translate('bundleGoal')}</b>
        {bundle.goal}
      </p>
      {bundle.items.length > 0 && (
        <>
          <h3 class={css.topics}>{translate('bundleTopics')}</h3>
          <ul class={css.items}>
            {bundle.items.map(({ id, name, coach }) => (
              <li key={id}>
                <b>{name}</b>
                <span>{coach}</span>
              </li>
            ))}
          </ul>
        </>
      )}
    </div>
  </WhiteCard>
);
