import { expect, test } from 'vitest';
import { readLesson } from './lesson';

test('what is no number, blank or missing counts as missing', () => {
  const given = { lessonId: NaN, courseKcal: Infinity, lessonKcal: '60', durationSec: null, courseCode: ' ', id: '' };
  expect(readLesson(given as never)).toMatchObject({
    title: '姿态比对',
    lessonId: undefined,
    courseKcal: undefined,
    kcal: undefined,
    durationSec: 0,
    courseCode: undefined,
    id: undefined,
  });
  expect(readLesson({ title: '', lessonId: 12.7, lessonKcal: 60, courseKcal: 300, videoMd5: ' AB ' })).toMatchObject({
    title: '',
    lessonId: 12,
    kcal: 60,
    videoMd5: 'ab',
  });
});
