import { isJsonMap, type JsonMap, mapsIn, numberIn, textIn, withoutMissing } from '../../platform/json_fields';
import { clamp } from '../../platform/numbers';
import { type CourseKbSegment, readSegment } from './course_kb_segment';
import { PoseActionTimeline } from './pose_action_timeline';

/** The line before the lesson. */
interface CourseKbSpeechCue {
  readonly text: string;
  /** The video waits while it is spoken. */
  readonly pauseVideo: boolean;
  readonly speak: boolean;
}

/** A way in which people get round the right movement. */
export interface CourseKbCompensation {
  readonly name: string;
  /** The body sites where it shows. */
  readonly sites: string;
  readonly correct: string;
}

export interface CourseKbPrescription {
  readonly compensations: readonly CourseKbCompensation[];
  readonly shortRisks: string;
  readonly longRisks: string;
  readonly dailyPlan: string;
  readonly emergencyFixes: string;
  readonly courseRecommend: string;
  readonly gearRecommend: string;
  readonly hardwareRecommend: string;
}

/** What a person sees as one step. */
interface Step {
  readonly name: string;
  readonly startMs: number;
  endMs: number;
  compare: boolean;
  style: StepBarStyle;
}

/** 0: scored, 1: not scored, 2: rest. */
export type StepBarStyle = 0 | 1 | 2;

/** What is known about one lesson: its segments, what to say when, and what to recommend afterwards. */
export class CourseKnowledgeBase {
  readonly courseId: string;
  readonly kbId: string;
  readonly productId: string;
  readonly title: string;
  readonly meta: { readonly goals: string; readonly muscles: string };
  readonly intro: CourseKbSpeechCue;
  readonly segments: readonly CourseKbSegment[];
  readonly prescription: CourseKbPrescription;
  readonly #steps: readonly Step[];

  /** Takes a decoded document of any shape. Throws if a time in it is not a number. */
  constructor(json: JsonMap) {
    numberIn(json, 'durationMs');
    this.courseId = textIn(json.courseId);
    this.kbId = textIn(json.kbId);
    this.productId = textIn(json.productId);
    this.title = textIn(json.title);
    const meta = isJsonMap(json.meta) ? json.meta : {};
    this.meta = { goals: textIn(meta.goals), muscles: textIn(meta.muscles) };
    this.intro = readIntro(json.intro);
    this.segments = mapsIn(json.segments).map(readSegment);
    this.prescription = readPrescription(isJsonMap(json.prescription) ? json.prescription : {});
    this.#steps = joinSameNames(this.segments.map((segment) => toStep(segment)));
  }

  get hasSegments(): boolean {
    return this.segments.length > 0;
  }

  toActionTimeline(): PoseActionTimeline {
    return new PoseActionTimeline(
      this.courseId,
      this.segments.map(({ actionGroupIds, startMs, endMs, name, compare }) => {
        return { actionGroupIds, startMs, endMs, label: name, compare };
      }),
    );
  }

  /** The scored steps, as reports list them. */
  reportActionSteps(): { name: string; startMs: number; endMs: number }[] {
    const scored = this.segments.filter((segment) => segment.compare).map((segment) => toStep(segment, '动作'));
    return joinSameNames(scored).map(({ name, startMs, endMs }) => ({ name, startMs, endMs }));
  }

  stepBarStyles(): StepBarStyle[] {
    return this.#steps.map((step) => step.style);
  }

  stepCompareFlags(): boolean[] {
    return this.#steps.map((step) => step.compare);
  }

  /** How many steps there are, and where among them the video stands: 2.5 is the middle of the third. */
  stepProgress(positionMs: number): { stepCount: number; stepPosition: number } {
    const stepCount = this.#steps.length;
    const index = this.#steps.findLastIndex((step) => step.startMs <= positionMs);
    const step = this.#steps[index];
    if (!step) return { stepCount, stepPosition: 0 };
    const { startMs, endMs } = step;
    return {
      stepCount,
      stepPosition: index + (endMs > startMs ? clamp((positionMs - startMs) / (endMs - startMs)) : 1),
    };
  }

  /** The current action and the next one of another name; `''` for none. */
  actionsAt(positionMs: number): { nowAction: string; nextAction: string } {
    const names = this.segments.map((segment) => segment.name.trim());
    const index = this.segments.findLastIndex((segment) => segment.startMs <= positionMs);
    const nowAction = names[index] ?? '';
    return { nowAction, nextAction: names.slice(index + 1).find((name) => name && name !== nowAction) ?? '' };
  }
}

/** As it is sent on: recommendations that the author left out stay out. */
export function prescriptionToJson(prescription: Omit<CourseKbPrescription, 'compensations'>): JsonMap {
  return withoutMissing({
    ...prescription,
    courseRecommend: prescription.courseRecommend || undefined,
    gearRecommend: prescription.gearRecommend || undefined,
    hardwareRecommend: prescription.hardwareRecommend || undefined,
  });
}

function readIntro(value: unknown): CourseKbSpeechCue {
  if (!isJsonMap(value)) return { text: '', pauseVideo: true, speak: false };
  return {
    text: textIn(value.text ?? value.cueText).trim(),
    pauseVideo: value.pauseVideo === true,
    speak: (value.speak ?? true) === true,
  };
}

function readPrescription(json: JsonMap): CourseKbPrescription {
  return {
    compensations: mapsIn(json.compensations).map((one) => ({
      name: textIn(one.name),
      sites: textIn(one.sites),
      correct: textIn(one.correct),
    })),
    shortRisks: textIn(json.shortRisks),
    longRisks: textIn(json.longRisks),
    dailyPlan: textIn(json.dailyPlan),
    emergencyFixes: textIn(json.emergencyFixes),
    courseRecommend: textIn(json.courseRecommend),
    gearRecommend: textIn(json.gearRecommend),
    hardwareRecommend: textIn(json.hardwareRecommend),
  };
}

function toStep({ name, startMs, endMs, compare, restSec }: CourseKbSegment, nameless = ''): Step {
  return { name: name.trim() || nameless, startMs, endMs, compare, style: restSec > 0 ? 2 : compare ? 0 : 1 };
}

/** Neighbours of one name are one step, whatever segments the author wrote it in. */
function joinSameNames(steps: Step[]): Step[] {
  const joined: Step[] = [];
  for (const step of steps) {
    const last = joined.at(-1);
    if (last?.name !== step.name) {
      joined.push(step);
      continue;
    }
    last.endMs = step.endMs;
    last.compare &&= step.compare;
    last.style = Math.max(last.style, step.style) as StepBarStyle;
  }
  return joined;
}
