import { HistoryNet } from '../../backend/history_net';
import { webClock as clock } from '../../platform/web/clock';
import { CourseTraining } from '../../screens/courses/course_training';
import { devicesStore as devices } from '../device_services';
import { services } from '../services';

const { navigator, client, track } = services;

/** `courseTraining.train(data)` starts a course from wherever one is offered. */
export const courseTraining = new CourseTraining({ navigator, devices, history: new HistoryNet(client), track, clock });
