import { courseTags, displayName, type RxCourseItem, type RxCourseTag } from '../../backend/redeem_courses';
import { translate } from '../../l10n/translate';
import { TintedIcon } from '../../ui/tinted_icon';
import { CardButton, WhiteCard } from '../shared/cards';
import { CoverPicture } from '../shared/cover_picture';
import { courseFacts } from './course_facts';
import css from './redeem_course_card.module.css';

interface Props {
  course: RxCourseItem;
  onTap: () => void;
  onFavorite: () => void;
}

/** A course of the classroom in a list */
export function RedeemCourseCard({ course, onTap, onFavorite }: Props) {
  const { rating, duration, calories, audience } = courseFacts(course);
  const tags = courseTags(course);
  const about = course.subtitle.trim() || course.coachName.trim();
  return (
    <WhiteCard class={css.card}>
      <CoverPicture address={course.coverUrl} class={css.cover} />
      <div class={css.text}>
        {tags.length > 0 && (
          <p class={css.tags}>
            {tags.map((tag, index) => (
              <span key={index} style={tagColors(tag)}>
                {tag.label}
              </span>
            ))}
          </p>
        )}
        <CardButton class={css.name} onClick={onTap}>
          {displayName(course)}
        </CardButton>
        {about && <p class={css.about}>{about}</p>}
        <p class={css.features}>
          <span>{translate('aiPoseMatching')}</span>
          <span>{translate('pointTracking')}</span>
        </p>
        <p class={css.facts}>
          {rating && <b>{rating}</b>}
          {duration && (
            <span>
              <TintedIcon name="icon_time" size={28} />
              {duration}
            </span>
          )}
          {calories && <span>{calories}</span>}
          {audience && <span>{audience}</span>}
        </p>
      </div>
      <button
        type="button"
        class={css.bookmark}
        aria-pressed={course.favorited}
        aria-label={translate('favourite')}
        onClick={onFavorite}
      >
        <TintedIcon name={course.favorited ? 'ui_bookmark_filled' : 'ui_bookmark'} size={36} />
      </button>
      <button type="button" class={css.start} onClick={onTap}>
        {translate('startCoaching')}
      </button>
    </WhiteCard>
  );
}

const colorOr = (sent: string, usual: string) => (/^#[0-9a-f]{6}$/i.test(sent) ? sent : usual);

export const tagColors = ({ textColor, backgroundColor }: Pick<RxCourseTag, 'textColor' | 'backgroundColor'>) => ({
  color: colorOr(textColor, '#6b3fd6'),
  background: colorOr(backgroundColor, '#efe8ff'),
});
