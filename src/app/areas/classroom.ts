import { later } from '../later';

const pages = () => import('./classroom_pages');

export const classroomRoutes = {
  '/redeem_classroom': { view: later(async () => (await pages()).RedeemClassroom) },
  '/redeem_course': { view: later(async () => (await pages()).RedeemCourse) },
  '/redeem_filter': { view: later(async () => (await pages()).RedeemFilter) },
  '/redeem_bundle': { view: later(async () => (await pages()).RedeemBundle) },
  '/redeem_favorite': { view: later(async () => (await pages()).RedeemFavorite) },
  '/redeem_plan': { view: later(async () => (await pages()).RedeemPlan) },
  '/redeem_mine': { view: later(async () => (await pages()).RedeemMine) },
  '/redeem_training_report': { view: later(async () => (await pages()).RedeemTrainingReportList) },
  '/redeem_training_report_detail': {
    view: later(async () => (await import('./classroom_report_page')).RedeemTrainingReportDetail),
  },
  '/training_leaderboard': { view: later(async () => (await pages()).TrainingLeaderboard) },
} as const;
