import { HomeNet } from '../../backend/home_net';
import { RedeemNet } from '../../backend/redeem_net';
import { RedeemClassroomController } from '../../screens/classroom/redeem_classroom_controller';
import { services } from '../services';
import { useSharedController } from '../use_controller';

/** There is one classroom for the main page and whatever is opened above. */
export const useClassroom = () =>
  useSharedController(RedeemClassroomController, () => {
    const { client, login, navigator } = services;
    return new RedeemClassroomController(new RedeemNet(client), new HomeNet(client), login, navigator);
  });
