import { freeCourses } from './demo/home.ts';
import {
  bareCourse,
  convertibleBike,
  moveCourses,
  moves,
  music,
  teachingVideos,
  videosOfCourse,
} from './demo/videos.ts';
import type { Endpoints } from './endpoints.ts';

export const courseEndpoints: Endpoints = {
  'POST appVideo/queryVideo': ({ body }) => {
    if (body.applicationScenes === '健身音乐') return music;
    const course = Object.values(freeCourses)
      .flat()
      .find(({ id }) => String(id) === body.courseId);
    return course ? videosOfCourse(course) : teachingVideos;
  },
  'GET appVideo/queryCategoryCourse': ({ query: { deviceCategory, type } }) =>
    [...moveCourses, bareCourse]
      .filter((course) => course.type === type)
      .map((course) => ({
        ...course,
        deviceCategory,
        anims: course.anims[deviceCategory === convertibleBike ? 1 : 0],
      })),
  'GET appVideo/queryAnimCourse': ({ query: { ids, deviceCategory } }) =>
    ids
      ? ids.split(',').flatMap((id) => moves.find((move) => move.id === Number(id)) ?? [])
      : moves.filter((move) => !('mode' in move) || (deviceCategory === convertibleBike) === (move.mode !== undefined)),
};
