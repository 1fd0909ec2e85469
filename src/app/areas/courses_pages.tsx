import { CourseNet } from '../../backend/course_net';
import { webClock as clock } from '../../platform/web/clock';
import type { RouteProps } from '../../platform/web/stage';
import { openWebVideoPlayer as openVideo } from '../../platform/web/video_player';
import { AllAnimController } from '../../screens/courses/all_anim_controller';
import { AllAnimPage } from '../../screens/courses/all_anim_page';
import { AnimCourseController } from '../../screens/courses/anim_course_controller';
import { AnimCoursePage } from '../../screens/courses/anim_course_page';
import { CategoryCourseController } from '../../screens/courses/category_course_controller';
import { CategoryCoursePage } from '../../screens/courses/category_course_page';
import { CourseInfoController } from '../../screens/courses/course_info_controller';
import { CourseInfoPage } from '../../screens/courses/course_info_page';
import { services } from '../services';
import { useController } from '../use_controller';
import { courseTraining as training } from './course_training';

export { AllCoursePage, ThemedCoursePage } from '../../screens/courses/course_lists';

const { client, navigator, track, user } = services;
const net = new CourseNet(client);

export function AllAnim({ route }: RouteProps<'/all_anim'>) {
  const library = useController(() => new AllAnimController(route.arguments.deviceCategory, net, navigator));
  return <AllAnimPage library={library} />;
}

export function AnimCourse({ route }: RouteProps<'/anim_course'>) {
  const move = useController(() => new AnimCourseController({ route, openVideo, navigator, training, clock }));
  return <AnimCoursePage route={route} move={move} />;
}

export function CategoryCourse({ route }: RouteProps<'/category_course'>) {
  const course = useController(
    () => new CategoryCourseController(route.arguments.data, { net, user, navigator, training }),
  );
  return <CategoryCoursePage course={course} />;
}

export function CourseInfo({ route }: RouteProps<'/course_info'>) {
  const info = useController(() => new CourseInfoController(route.arguments.data, net, navigator, track));
  return <CourseInfoPage route={route} info={info} />;
}
