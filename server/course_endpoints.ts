import { convertibleBike, moveCourses, moves, music, teachingVideos } from './demo/videos.ts';
import type { Endpoints } from './endpoints.ts';

export const courseEndpoints: Endpoints = {
  'POST appVideo/queryVideo': ({ body }) => (body.applicationScenes === '健身音乐' ? music : teachingVideos),
  'GET appVideo/queryCategoryCourse': ({ query: { deviceCategory, type } }) =>
    moveCourses
      .filter((course) => course.type === type)
      .map((course) => ({ ...course, deviceCategory, anims: deviceCategory === convertibleBike ? '4,5,6' : '1,2,3' })),
  'GET appVideo/queryAnimCourse': ({ query: { ids, deviceCategory } }) =>
    ids
      ? ids.split(',').flatMap((id) => moves.find((move) => move.id === Number(id)) ?? [])
      : moves.filter((move) => (deviceCategory === convertibleBike) === (move.mode !== null)),
};
