import type { courses as english } from '../en/courses';

export const courses: Record<keyof typeof english, string> = {};
