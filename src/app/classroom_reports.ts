import { RedeemNet } from '../backend/redeem_net';
import { webFiles } from '../platform/web/files';
import { ClassroomReports } from '../stores/classroom_reports';
import { services } from './services';

/** One for all pages: each sees at once what another has loaded or deleted. */
export const classroomReports = new ClassroomReports(new RedeemNet(services.client), webFiles, services.user);
