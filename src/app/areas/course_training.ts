import { webClock as clock } from '../../platform/web/clock';
import { CourseTraining } from '../../screens/courses/course_training';
import { devicesStore as devices, musicStore as music, workouts } from '../device_services';
import { services } from '../services';

const { navigator, track } = services;

/** `courseTraining.train(data)` starts a course from wherever one is offered. */
export const courseTraining = new CourseTraining({ navigator, devices, workouts, music, track, clock });
