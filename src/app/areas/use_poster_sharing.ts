import { webClock as clock } from '../../platform/web/clock';
import { webSharing as sharing } from '../../platform/web/sharing';
import { pictureOfView } from '../../platform/web/view_picture';
import { PosterSharing } from '../../screens/shared/poster_sharing';
import { services } from '../services';
import { useController } from '../use_controller';

/** For each screen with a poster on it */
export const usePosterSharing = () =>
  useController(() => new PosterSharing({ weChat: services.weChat, sharing, pictureOfView, clock }));
