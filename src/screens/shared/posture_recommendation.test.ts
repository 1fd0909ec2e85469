import { expect, test } from 'vitest';
import { rxCourseItem } from '../../backend/redeem_courses';
import type { CourseFilter } from '../../backend/redeem_net';
import { pickCourse } from './posture_recommendation';

const courses = (...bodyParts: string[]) =>
  bodyParts.map((bodyPart, id) => rxCourseItem.parse({ id, bodyPart, level: 1 }));

/** A classroom with easy courses and all courses. */
const classroom = (easy: string[], all: string[] = []) => ({
  courses: async (filter?: CourseFilter) => ({ ok: true as const, data: courses(...(filter?.level ? easy : all)) }),
});

test.each([
  ['a shoulder', '正常', '右肩较高', ['核心塑形', '肩背体态'], '肩背体态'],
  ['the knees before a shoulder', '膝内扣倾向', '右肩较高', ['肩背体态', '臀腿线条'], '臀腿线条'],
  ['nothing', '正常', '双肩基本水平', ['肩背体态', '核心塑形'], '核心塑形'],
  ['what no course trains', '未判断', '左肩较高', ['全身燃脂', '核心塑形'], '全身燃脂'],
])('the course for %s', async (_, knee, shoulder, bodyParts, expected) => {
  expect((await pickCourse(classroom(bodyParts), { knee, shoulder }))?.bodyPart).toBe(expected);
  expect((await pickCourse(classroom([], bodyParts), { knee, shoulder }))?.bodyPart).toBe(expected);
});
