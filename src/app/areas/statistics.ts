import type { DeviceModel } from '../../backend/device_model';
import { unbuilt } from '../unbuilt_page';

/** Six in one: groups of repetitions with rests between them. */
interface QX47GroupSetting {
  groups: number;
  reps: number;
  restSeconds: number;
}

/** Whoever builds one of these moves its line into `RouteMap` beside the page. */
declare module '../../platform/navigator' {
  interface RouteMap {
    '/Statictics': { in: object | undefined };
    '/rank': { in: object | undefined };
    '/weight_detail': { in: object | undefined };
    CustomSportDialog: {
      in: { count: number; time: number; kcal: number; averageSpeed: number; device?: DeviceModel };
    };
    LLSportDialog: {
      in: {
        count: number;
        time: number;
        kcal: number;
        averageSpeed: number;
        currentJumps: number;
        maxJumps: number;
        maxSpeed: number;
        trips: number;
      };
    };
    QX47GroupSettingDialog: { in: QX47GroupSetting; out: QX47GroupSetting };
    QX47PauseDialog: {
      in: {
        trainSeconds: number;
        averageSpeed: number;
        restSeconds: number;
        currentGroup: number;
        totalGroups: number;
      };
      out: boolean;
    };
    LooperTimesDialog: { in: { actionCount: number; duration: number }; out: number };
    UnpackingVideoDialog: object;
  }
}

export const statisticsRoutes = {
  '/Statictics': unbuilt,
  '/rank': unbuilt,
  '/weight_detail': unbuilt,
  CustomSportDialog: { ...unbuilt, kind: 'sheet' },
  LLSportDialog: { ...unbuilt, kind: 'sheet' },
  QX47GroupSettingDialog: { ...unbuilt, kind: 'sheet' },
  QX47PauseDialog: { ...unbuilt, kind: 'sheet' },
  LooperTimesDialog: { ...unbuilt, kind: 'sheet' },
  UnpackingVideoDialog: { ...unbuilt, kind: 'sheet' },
} as const;
