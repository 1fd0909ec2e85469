import type { Navigator, Route, RouteName } from '../platform/navigator';
import type { TrackStore } from '../stores/track_store';

/** Pages whose time is counted, with the names that the statistics know them by. */
const trackNames: Partial<Record<RouteName, string>> = {
  '/device_info': '设备信息页面',
  '/PERSON_INFOMATION': '个人信息页面',
  '/account': '账号页面',
  '/js_game': 'js游戏页面',
  '/course_info': '发现页教程信息页面',
};

export function trackPages(navigator: Navigator, track: TrackStore) {
  const tell = (moment: 'trackBegin' | 'trackEnd') => (route: Route) => {
    const name = trackNames[route.name];
    if (name) track[moment](name);
  };
  navigator.observers.add({ pushed: tell('trackBegin'), closed: tell('trackEnd') });
}
