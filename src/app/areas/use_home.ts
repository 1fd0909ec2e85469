import type { ReadonlySignal } from '@preact/signals';
import { HomeNet } from '../../backend/home_net';
import { ProfileNet } from '../../backend/profile_net';
import { RedeemNet } from '../../backend/redeem_net';
import { webClock as clock } from '../../platform/web/clock';
import { webConnectivity } from '../../platform/web/connectivity';
import { webNotifications } from '../../platform/web/notifications';
import { WebPedometer } from '../../platform/web/pedometer';
import { HomeController } from '../../screens/main/home_controller';
import { StepCounter } from '../../screens/main/step_counter';
import { TrainingPlans } from '../../stores/training_plans';
import { classroomReports } from '../classroom_reports';
import { newVersions } from '../renewal';
import { services } from '../services';
import { useController } from '../use_controller';

/** Made with the main page, not with its tab: it asks its questions once, however often the connection comes and goes. */
export const useHome = (mayAsk: ReadonlySignal<boolean>, isChosen: ReadonlySignal<boolean>) =>
  useController(() => {
    const { app, client, navigator, notification, reportTaken, storage, user } = services;
    const home = new HomeNet(client);
    const classroom = new RedeemNet(client);
    const steps = new StepCounter({
      storage,
      pedometer: new WebPedometer(storage),
      notification,
      navigator,
      user,
      clock,
    });
    const needs = {
      user,
      app,
      home,
      classroom,
      plans: new TrainingPlans(classroom, storage),
      reports: classroomReports,
      reportTaken,
      profile: new ProfileNet(client),
      notifications: webNotifications,
      navigator,
      connectivity: webConnectivity,
      clock,
      mayAsk,
      isChosen,
    };
    return new HomeController(needs, steps, newVersions());
  });
