import { useSignal } from '@preact/signals';
import type { CategoryCourse, CourseData } from '../../../backend/course_net';
import { factsOf } from '../../../devices/catalogue';
import { translate } from '../../../l10n/translate';
import { ImageFromUrl } from '../../../ui/image_from_url';
import { KoCard } from '../../../ui/ko_card';
import { KoTabs } from '../../../ui/ko_tabs';
import { IntensityDots } from '../../shared/intensity_dots';
import { PageDataView } from '../../shared/page_data_view';
import { useDeviceVideos } from './use_device_videos';
import css from './new_video_list_view.module.css';

interface Props {
  deviceCategory: string;
  /** In a glass panel */
  glassStyle?: boolean;
}

/** Teaching videos; for some kinds of device courses and single moves, too */
export function NewVideoListView({ deviceCategory, glassStyle }: Props) {
  const list = useDeviceVideos(deviceCategory, 'fetchAll');
  const tab = useSignal(0);
  const titles = [translate('teachingVideos')];
  if (factsOf(deviceCategory).hasCourses) titles.push(translate('courseCategories'), translate('moveCategories'));
  return (
    <section class={glassStyle ? css.glass : ''}>
      <div class={css.tabs}>
        <KoTabs
          titles={titles}
          index={tab.value}
          onTab={(index) => (tab.value = index)}
          normalSize={35}
          selectedSize={40}
        />
      </div>
      <div class={css.list} data-tabs={titles.length}>
        {tab.value === 0 && (
          <PageDataView of={list.videos}>
            {(videos) =>
              videos?.map((video) => <VideoItem key={video.videoLink} video={video} onPlay={list.playCounted} />)
            }
          </PageDataView>
        )}
        {tab.value === 2 && (
          <button type="button" onClick={list.browseMoves}>
            <KoCard.nomal2 class={`${css.card} ${css.all}`}>{translate('browseMoves')}</KoCard.nomal2>
          </button>
        )}
        {tab.value > 0 && (
          <PageDataView of={tab.value === 1 ? list.courses : list.actions}>
            {(courses) =>
              courses?.map((course, place) => <CategoryItem key={place} course={course} onOpen={list.openCourse} />)
            }
          </PageDataView>
        )}
      </div>
    </section>
  );
}

const VideoItem = ({ video, onPlay }: { video: CourseData; onPlay: (video: CourseData) => void }) => (
  <KoCard.nomal2 class={`${css.card} ${css.video}`}>
    <span class={css.picture}>
      <ImageFromUrl address={video.videoPreview} width={151} height={111} fit="cover" />
    </span>
    <b class={css.name}>{video.materialName}</b>
    <button
      type="button"
      class={css.play}
      aria-label={`${translate('play')} ${video.materialName}`}
      onClick={() => onPlay(video)}
    >
      <img src="/assets/svg/course_playback_key.svg" alt="" />
    </button>
  </KoCard.nomal2>
);

const CategoryItem = ({ course, onOpen }: { course: CategoryCourse; onOpen: (course: CategoryCourse) => void }) => (
  <button type="button" aria-label={course.title} onClick={() => onOpen(course)}>
    <KoCard.nomal2 class={`${css.card} ${css.course}`}>
      <span class={css.picture}>
        <ImageFromUrl address={course.imageUrl} width={290} height={181} fit="cover" />
      </span>
      <span class={css.texts}>
        <b>{course.title}</b>
        {course.level !== null && (
          <span class={css.level}>
            <span class={css.dots}>
              <IntensityDots level={course.level} size={20} gap={10} pale="var(--hairline)" />
            </span>
            {translate('intensity')}
          </span>
        )}
      </span>
    </KoCard.nomal2>
  </button>
);
