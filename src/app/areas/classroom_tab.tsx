import { RedeemClassroomView } from '../../screens/classroom/redeem_classroom_view';
import { useClassroom } from './use_classroom';

export const ClassroomTab = () => <RedeemClassroomView classroom={useClassroom()} />;
