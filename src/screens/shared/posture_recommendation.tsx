import { useContext, useEffect, useState } from 'preact/hooks';
import { bodyParts, displayName, durationLabel, type RxCourseItem } from '../../backend/redeem_courses';
import type { RedeemNet } from '../../backend/redeem_net';
import { translate } from '../../l10n/translate';
import { Surroundings } from '../../ui/surroundings';
import { GradientButton } from './gradient_button';
import { isFinding } from './posture_verdicts';
import css from './posture_result_view.module.css';

export type Classroom = Pick<RedeemNet, 'courses'>;

interface Findings {
  knee: string;
  shoulder: string;
}

/** The course to begin with. Shows nothing until one is found, and nothing if there is none. */
export function PostureRecommendation({ classroom, ...findings }: Findings & { classroom: Classroom }) {
  const { navigator } = useContext(Surroundings);
  const [course, setCourse] = useState<RxCourseItem>();
  useEffect(() => void pickCourse(classroom, findings).then(setCourse), []);

  if (!course) return null;
  const { courseCode } = course;
  const facts = [durationLabel(course), ...bodyParts(course)].filter(Boolean);
  return (
    <section class={css.course}>
      <div>
        <h2>{translate('postureRecommended')}</h2>
        <p class={css.title}>{displayName(course)}</p>
        <p>{facts.join('\u00a0· ')}</p>
      </div>
      <GradientButton compact onClick={() => navigator.push('/redeem_course', { courseCode })}>
        {translate('beginNow')}
      </GradientButton>
    </section>
  );
}

/** An easy one that trains what was found, or else the first there is. */
export async function pickCourse(classroom: Classroom, findings: Findings): Promise<RxCourseItem | undefined> {
  const easy = await classroom.courses({ level: '1' });
  const courses = easy.ok && !easy.data.length ? await classroom.courses() : easy;
  if (!courses.ok) return undefined;
  const wanted = bodyPartsFor(findings);
  return courses.data.find(({ bodyPart }) => wanted.some((part) => bodyPart.includes(part))) ?? courses.data[0];
}

/** As the courses name them */
function bodyPartsFor({ knee, shoulder }: Findings) {
  if (knee === '膝内扣倾向') return ['臀', '腿'];
  return isFinding(shoulder) ? ['肩', '背'] : ['核心'];
}
