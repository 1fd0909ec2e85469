import { type MessageKey, translate } from '../../l10n/translate';
import { clamp } from '../../platform/numbers';
import { chineseWording, inCurrentLanguage } from '../coach/chinese_wording';
import { JointAngleCoaching } from '../coach/joint_angle_coaching';
import type { LocalCoachingCopy } from '../coach/local_coaching_copy';
import type { JointDifferences, PoseComparisonResult } from '../pose_types';

/** What to tell the person. Its wording may change from call to call, what it is `about` doesn't. */
interface Command {
  readonly about: string;
  readonly say: () => string;
}

/** The first row with a word that the suggestion contains decides. Without a command the suggestion itself is kept. */
const commands: readonly { words: readonly string[]; command?: MessageKey }[] = [
  { words: ['正在建立', '暂无'], command: 'coachingCommandPreparing' },
  { words: ['未检测', '画面内'], command: 'coachingCommandStepIntoView' },
  { words: ['有效动作', '没检测', '不要只站着', '把手臂和腿一起'], command: 'coachingCommandMove' },
  { words: ['慢了', '示范慢'], command: 'coachingCommandLate' },
  { words: ['快了', '示范快'], command: 'coachingCommandEarly' },
  { words: ['漂移', '一直在飘', '节奏略有偏差'], command: 'coachingCommandKeepTempo' },
  { words: ['高度一致', '匹配良好'], command: 'coachingCommandGood' },
  { words: ['举起来', '完整动作'] },
  { words: ['左肘'], command: 'coachingCommandLeftElbow' },
  { words: ['右肘'], command: 'coachingCommandRightElbow' },
  { words: ['左肩'], command: 'coachingCommandLeftShoulder' },
  { words: ['右肩'], command: 'coachingCommandRightShoulder' },
  { words: ['左髋'], command: 'coachingCommandLeftHip' },
  { words: ['右髋'], command: 'coachingCommandRightHip' },
  { words: ['左膝'], command: 'coachingCommandLeftKnee' },
  { words: ['右膝'], command: 'coachingCommandRightKnee' },
  { words: ['躯干'], command: 'coachingCommandTorso' },
  { words: ['角度'], command: 'coachingCommandFullAngles' },
];

const urgentWords = ['镜头', '准备中', '站进', '对准', '未检测', '画面内', '有效动作', '别只站着', '动起来'];

const minHoldMs = 1500;

/** The share of the way that a score moves towards its new value in one step. */
const scoreWeights = {
  similarityScore: 0.38,
  bestFrameSimilarity: 0.38,
  positionalSimilarity: 0.35,
  angularSimilarity: 0.3,
  rhythmSimilarity: 0.25,
};

/** Keeps the live score from jittering, and shows one short command that changes only when it was asked for thrice. */
export class PoseComparisonStabilizer {
  #previous: PoseComparisonResult | undefined;
  #current: { about: string; line: string; since: number } | undefined;
  #pending: { about: string; count: number } | undefined;

  constructor(private readonly copy: LocalCoachingCopy) {}

  reset() {
    this.#previous = undefined;
    this.#current = undefined;
    this.#pending = undefined;
  }

  stabilize(result: PoseComparisonResult, now: number): PoseComparisonResult {
    const line = this.#stableLine(this.#commandFor(result), now);
    const stable = {
      ...(this.#previous ? smoothed(this.#previous, result) : result),
      suggestions: [line],
      urgentRealtimeHint: result.urgentRealtimeHint || contains(chineseWording(line), urgentWords),
    };
    // On slow phones joints can be compared only now and then, and are smoothed from one such moment to the next.
    const canTellJoints = Object.keys(result.jointAnglesDifference).length > 0;
    const { jointAnglesDifference } = canTellJoints ? stable : (this.#previous ?? stable);
    this.#previous = { ...stable, jointAnglesDifference };
    return stable;
  }

  #stableLine(command: Command, now: number) {
    const { about } = command;
    if (about === this.#current?.about) {
      this.#pending = undefined;
      return this.#current.line;
    }
    const count = about === this.#pending?.about ? this.#pending.count + 1 : 1;
    if (this.#current && (count < 3 || now - this.#current.since < minHoldMs)) {
      this.#pending = { about, count };
      return this.#current.line;
    }
    this.#pending = undefined;
    this.#current = { about, line: command.say(), since: now };
    return this.#current.line;
  }

  #commandFor(result: PoseComparisonResult): Command {
    const suggestion = result.suggestions[0] ?? '';
    const wording = chineseWording(suggestion);
    const row = commands.find(({ words }) => contains(wording, words));
    if (row?.command) return message(row.command);
    if (row) return { about: suggestion, say: () => inCurrentLanguage(suggestion) };

    if (result.usesRhythmSimilarity && result.rhythmSimilarity < 0.52) return message('coachingCommandKeepBeat');
    if (result.angularSimilarity < 0.58) return this.#worstJointCommand(result.jointAnglesDifference);
    if (result.positionalSimilarity < 0.7) return message('coachingCommandSquareUp');
    return message(result.similarityScore >= 0.82 ? 'coachingCommandGood' : 'coachingCommandFollow');
  }

  #worstJointCommand(differences: JointDifferences): Command {
    const fallback = message('coachingCommandFullMove');
    const [worst] = JointAngleCoaching.worstFirst(differences);
    const direction = worst && JointAngleCoaching.directionFor(...worst);
    if (!direction) return fallback;
    return { about: `${worst[0]} ${direction}`, say: () => this.copy.realtimeJointFocus(...worst) ?? fallback.say() };
  }
}

const message = (key: MessageKey): Command => ({ about: key, say: () => translate(key) });

const contains = (line: string, words: readonly string[]) => words.some((word) => line.includes(word));

function smoothed(previous: PoseComparisonResult, result: PoseComparisonResult): PoseComparisonResult {
  const score = (name: keyof typeof scoreWeights) =>
    clamp(approach(previous[name], result[name], scoreWeights[name], 0.08));
  return {
    ...result,
    instantScore: undefined,
    smoothedScore: undefined,
    similarityScore: score('similarityScore'),
    bestFrameSimilarity: score('bestFrameSimilarity'),
    positionalSimilarity: score('positionalSimilarity'),
    angularSimilarity: score('angularSimilarity'),
    rhythmSimilarity: score('rhythmSimilarity'),
    jointAnglesDifference: smoothedDifferences(previous.jointAnglesDifference, result.jointAnglesDifference),
  };
}

/** Joints seen before keep their place in the order, new ones follow, and those no longer seen are left out. */
function smoothedDifferences(previous: JointDifferences, current: JointDifferences): JointDifferences {
  return Object.fromEntries(
    Object.keys({ ...previous, ...current })
      .filter((joint) => joint in current)
      .map((joint) => [joint, approach(previous[joint] ?? current[joint]!, current[joint]!, 0.35, 6)]),
  );
}

/** Moves a value a share of the way to its new one, but never by more than `maxStep`. */
function approach(old: number, value: number, weight: number, maxStep: number) {
  return old + clamp((value - old) * weight, -maxStep, maxStep);
}
