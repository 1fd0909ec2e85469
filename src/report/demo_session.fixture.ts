import { readFileSync } from 'node:fs';
import { CourseKnowledgeBase } from '../pose/course/course_knowledge_base';

// In a file of its own, because pages in a browser use it, too: they can't read files as below.
export { recordDemoLesson } from './recorded_lesson.fixture';

const path = 'server/media/course_kb/demo_warm_up.json';
export const demoLesson = new CourseKnowledgeBase(JSON.parse(readFileSync(path, 'utf8')));
