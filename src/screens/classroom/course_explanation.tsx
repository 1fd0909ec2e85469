import { displayPrepareText, displayTrainGoal, type RxCourseItem } from '../../backend/redeem_courses';
import { translate, type MessageKey } from '../../l10n/translate';
import { WhiteCard } from '../shared/cards';
import { CourseSection } from './course_section';
import css from './course_explanation.module.css';

/** What the course is good for, and what to do before it. */
export function CourseExplanation({ course }: { course: RxCourseItem }) {
  const sections: [MessageKey, string][] = [
    ['trainingGoal', displayTrainGoal(course)],
    ['preparation', displayPrepareText(course)],
  ];
  const filled = sections.filter(([, text]) => text !== '');
  if (filled.length === 0) return null;
  return (
    <CourseSection title={translate('courseExplained')}>
      <WhiteCard class={css.card}>
        {filled.map(([title, text]) => (
          <section key={title}>
            <h3>{translate(title)}</h3>
            {explanationLines(text).map((line, index) => (
              <p key={index}>{line}</p>
            ))}
          </section>
        ))}
      </WhiteCard>
    </CourseSection>
  );
}

/** Bullets and numbers such as "1." or "2、", but not the number that a line is about: "30秒热身", "1.5米". */
const listMark = /^(?:[·•\-.、]|\d+(?:、|\.(?!\d)))+\s*/;

/** Authors number their lines by hand, each in another way. */
export const explanationLines = (text: string) =>
  text.split(/[\r\n]+/).flatMap((line) => line.trim().replace(listMark, '') || []);
