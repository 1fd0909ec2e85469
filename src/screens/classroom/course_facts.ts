import { durationLabel, levelAndBodyParts, type RxCourseItem } from '../../backend/redeem_courses';
import { translate } from '../../l10n/translate';

/** What the lists tell of a course below its name, in this order. What isn't known is empty. */
export const courseFacts = (course: RxCourseItem) => ({
  rating: course.rating && course.rating > 0 ? `★ ${course.rating.toFixed(1)}` : '',
  duration: durationLabel(course),
  calories: course.kcal && course.kcal > 0 ? `${course.kcal} ${translate('kilocalories')}` : '',
  audience: levelAndBodyParts(course),
});
