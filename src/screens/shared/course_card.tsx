import type { ComponentChildren } from 'preact';
import type { AnimCourse, CategoryCourse } from '../../backend/course_net';
import type { CourseInfo } from '../../backend/home_net';
import { translate, translateWithParams, type MessageKey } from '../../l10n/translate';
import { roundHalfAway } from '../../platform/rounding';
import { KoCard } from '../../ui/ko_card';
import { CardButton } from './cards';
import { CoverPicture } from './cover_picture';
import { IntensityDots } from './intensity_dots';
import css from './course_card.module.css';

/** Without `onTap` a card only shows its course. */
interface Tappable {
  onTap?: (() => void) | undefined;
}

interface Props extends Tappable {
  course: CourseInfo;
}

interface CategoryProps {
  course: CategoryCourse;
  /** Seconds of the whole course */
  duration?: number | undefined;
  kcal?: number | undefined;
}

/** The courses that are open to everyone, and those of devices: six cards for lists, grids and heads of pages. */
export const CourseCard = {
  /** As wide as the page, with the intensity */
  nomal1: ({ course, onTap }: Props) => (
    <Large course={course} onTap={onTap} aside={<Intensity level={course.level} />} />
  ),

  /** As wide as the page, with a word about the course */
  nomal2: ({ course, onTap }: Props) => <Large course={course} onTap={onTap} aside={course.content} />,

  /** For grids, with the intensity */
  nomal3: ({ course, onTap }: Props) => (
    <KoCard.nomal2 class={css.small}>
      <CoverPicture address={course.imageUrl} class={css.fillingCover} />
      <div class={css.smallStrip}>
        <Title onTap={onTap}>{course.title}</Title>
        <IntensityDots level={course.level} size={10} gap={12} />
      </div>
    </KoCard.nomal2>
  ),

  /** For grids, with a word or two about the course */
  nomal4: ({ course, onTap }: Props) => (
    <KoCard.nomal1 class={css.small}>
      <CoverPicture address={course.imageUrl} class={css.fillingCover} />
      <div class={css.smallStrip}>
        <Title onTap={onTap}>{course.title}</Title>
        <div class={css.lines}>
          {contentLines(course.content).map((line, index) => (
            <p key={index}>{line}</p>
          ))}
        </div>
      </div>
    </KoCard.nomal1>
  ),

  /** The head of a course made of moves, with what it takes */
  nomal5: ({ course, duration, kcal }: CategoryProps) => (
    <Large course={course} aside={course.level !== null && <Intensity level={course.level} />}>
      {course.type !== '动作分类' && <Figures of={courseFigures(course.rounds, duration, kcal)} />}
    </Large>
  ),

  /** A move */
  nomal6: ({ course, onTap }: Tappable & { course: AnimCourse }) => {
    const minutes = minutesOf(course);
    return (
      <KoCard.nomal1 class={css.move}>
        <CoverPicture address={course.imageUrl} class={css.thumbnail} />
        <div class={css.about}>
          <Title onTap={onTap}>{course.title}</Title>
          {course.level !== null && (
            <div class={css.facts}>
              {translate('intensity')}
              <IntensityDots level={course.level} size={20} gap={10} pale="var(--divider)" />
              {minutes !== undefined && <span>{translateWithParams('aboutMinutes', { m: minutes })}</span>}
            </div>
          )}
        </div>
      </KoCard.nomal1>
    );
  },
};

interface LargeProps extends Tappable {
  course: Pick<CourseInfo, 'title' | 'imageUrl'>;
  /** Beside the title */
  aside: ComponentChildren;
  children?: ComponentChildren;
}

const Large = ({ course, onTap, aside, children }: LargeProps) => (
  <KoCard.nomal1 class={css.large}>
    <CoverPicture address={course.imageUrl} class={css.largeCover} />
    <div class={css.largeStrip}>
      <Title onTap={onTap}>{course.title}</Title>
      {aside && <span class={css.aside}>{aside}</span>}
    </div>
    {children}
  </KoCard.nomal1>
);

const Title = ({ onTap, children }: Tappable & { children: string }) =>
  onTap ? (
    <CardButton class={css.title} onClick={onTap}>
      {children}
    </CardButton>
  ) : (
    <h2 class={css.title}>{children}</h2> // Such a card is the head of its course's page.
  );

const Intensity = ({ level }: { level: number | null }) => (
  <>
    {translate('intensity')}
    <IntensityDots level={level} />
  </>
);

type Figure = [value: number, label: MessageKey];

const Figures = ({ of: figures }: { of: Figure[] }) =>
  figures.length > 0 && (
    <section class={css.information}>
      <h3>{translate('courseInformation')}</h3>
      <dl>
        {figures.map(([value, label]) => (
          <div key={label}>
            <dt>{translate(label)}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
    </section>
  );

/** What nobody filled in, or what can't be worked out without it, has no figure. */
export function courseFigures(rounds: number | null, duration?: number, kcal?: number): Figure[] {
  const figures: [number | null | undefined, MessageKey][] = [
    [rounds, 'rounds'],
    [duration === undefined ? undefined : Math.ceil(duration / 60), 'minutes'],
    [kcal, 'kilocalories'],
  ];
  return figures.filter((figure): figure is Figure => Number.isFinite(figure[0]));
}

/** The first two parts of "Fat loss · Tone · Strength", or a text without parts as it is. */
export function contentLines(content: string | null): string[] {
  const whole = content?.trim() ?? '';
  const parts = whole.split(/\s*[·•]\s*/).filter(Boolean);
  return parts.length < 2 ? [whole].filter(Boolean) : parts.slice(0, 2);
}

export function minutesOf({ lengthInMilliseconds, loopTimes }: Pick<AnimCourse, 'lengthInMilliseconds' | 'loopTimes'>) {
  if (lengthInMilliseconds === null || loopTimes === null) return undefined;
  return Math.max(1, roundHalfAway((lengthInMilliseconds * loopTimes) / 60_000));
}
