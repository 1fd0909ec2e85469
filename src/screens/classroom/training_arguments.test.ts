import { expect, test } from 'vitest';
import * as z from 'zod/mini';
import { rxCourseItem } from '../../backend/redeem_courses';
import { trainingArguments } from './training_arguments';

const film = { videoUrl: 'https://host/a.mp4' };
const given = (sent: object) => {
  const course = z.parse(rxCourseItem, sent);
  return trainingArguments(course, { ...course.lessons[0]!, ...film });
};

test('the training screen hears all that is known of the lesson', () => {
  const course = {
    courseCode: 'C01',
    title: '瑜伽',
    kcal: 90,
    durationMin: 20,
    bodyPart: '腿,背',
    coverUrl: '/c.webp',
  };
  const texts = { trainGoal: '放松', prepareText: '铺好垫子', explainText: '' };
  const files = { videoMd5: 'AB', jsonUrl: '/k.json', jsonMd5: 'CD' };
  const lessons = [
    { id: 7, title: '站姿', durationMin: 5, ...film, ...files },
    { id: 8, title: ' 坐姿 ', durationMin: 10 },
  ];
  expect(given({ ...course, ...texts, lessons })).toEqual({
    title: '站姿',
    link: film.videoUrl,
    id: 'C01-L7',
    courseCode: 'C01',
    courseTitle: '瑜伽',
    lessonId: 7,
    lessonTitle: '站姿',
    courseKcal: 90,
    lessonKcal: 30,
    durationSec: 1200,
    lessonCount: 2,
    bodyPart: '腿,背',
    trainGoal: '放松',
    prepareText: '铺好垫子',
    coverUrl: '/c.webp',
    nextLessonTitle: '坐姿',
    videoMd5: 'ab',
    jsonUrl: '/k.json',
    jsonMd5: 'cd',
  });
});

test('and nothing of what is not', () => {
  const empty = { courseCode: 'C01', kcal: 0, bodyPart: ' ', explainText: '训练目标 放松', lessons: [{ id: 7 }] };
  expect(given(empty)).toEqual({
    title: 'C01',
    link: film.videoUrl,
    id: 'C01-L7',
    courseCode: 'C01',
    courseTitle: 'C01',
    lessonId: 7,
    lessonTitle: '',
    lessonCount: 1,
  });
});
