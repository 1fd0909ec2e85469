import { createHash } from 'node:crypto';
import { readFileSync } from 'node:fs';
import { courses as written } from './demo/courses.ts';
import { categories, series } from './demo/series.ts';

const checksum = (file: string) =>
  createHash('md5')
    .update(readFileSync(new URL(`.${file}`, import.meta.url)))
    .digest('hex');

const video = '/media/warm_up.mp4';
const knowledge = '/media/course_kb/demo_warm_up.json';
const files = { videoUrl: video, videoMd5: checksum(video), jsonUrl: knowledge, jsonMd5: checksum(knowledge) };

/** The courses as the backend sends them, but for what depends on the person */
export const courses = written.map(({ cover, place, needs, fame, lessons, ...course }, index) => {
  const coverUrl = `/media/covers/${cover}.webp`;
  const minutes = lessons.reduce((sum, lesson) => sum + lesson.minutes, 0);
  return {
    id: index + 1,
    ...course,
    ...place,
    ...needs,
    ...fame,
    categoryName: categories.find(({ id }) => id === place.categoryId)!.name,
    coachName: series.flatMap(({ items }) => items).find(({ id }) => id === place.bundleItemId)!.coach,
    coachTitle: 'Kestune 认证教练',
    durationMin: minutes,
    durationSec: minutes * 60,
    sortNo: index + 1,
    coverUrl,
    tags: course.tags ?? (fame.trainedCount > 80_000 ? 'hot\t热门\t#D2764A\t#FFEFE4' : 'ai\tAI 跟练'),
    lessonCount: lessons.length,
    lessons: lessons.map((lesson, lessonIndex) => ({
      id: (index + 1) * 100 + lessonIndex + 1,
      title: lesson.title,
      durationMin: lesson.minutes,
      durationSec: lesson.minutes * 60,
      coverUrl,
      ...('isFilmed' in lesson ? {} : files),
      sortNo: lessonIndex + 1,
    })),
  };
});
