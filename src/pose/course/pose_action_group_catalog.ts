import type { PoseLandmarkType } from '../pose_data';

type PoseActionRegion = 'upper' | 'lower' | 'torso' | 'full';

/** How the demonstrator moves: holds still, reaches a posture, repeats a cycle, or changes over between movements. */
type PoseMotionMode = 'staticHold' | 'pose' | 'cyclic' | 'transition';

type PoseLaterality = 'bilateral' | 'alternating' | 'either';

/** Whether a person must move as much as the demonstrator, or only take the same posture. */
export type PoseActivityPolicy = 'relativeToDemo' | 'poseOnly';

/** A kind of movement, and what matters when a person's body is compared with the demonstrator's. */
export interface PoseActionGroup {
  /** Knowledge bases name groups by it. */
  readonly id: string;
  readonly label: string;
  readonly region: PoseActionRegion;
  /** The landmarks that define the movement. Empty: all count alike. */
  readonly keyLandmarks: ReadonlySet<PoseLandmarkType>;
  readonly motionMode: PoseMotionMode;
  readonly laterality: PoseLaterality;
  /** What the movement looks like, for whoever writes a knowledge base. */
  readonly geometryNote: string;
  /** Said to a person who misses this movement. */
  readonly failHint: string;
  readonly activityPolicy: PoseActivityPolicy;
  readonly keyLandmarkWeight: number;
  readonly otherLandmarkWeight: number;
}

type Joint = 'Shoulder' | 'Elbow' | 'Wrist' | 'Hip' | 'Knee' | 'Ankle';
type Row = [
  id: string,
  label: string,
  keyJoints: Joint[],
  mode: PoseMotionMode,
  laterality: PoseLaterality,
  failHint: string,
  geometryNote: string,
];

// oxfmt-ignore
const table: Record<PoseActionRegion, Row[]> = {
  upper: [
    ['elbowFlexHold', '曲肘保持', ['Elbow', 'Wrist'], 'staticHold', 'bilateral', '保持曲肘姿势', '肘角处于弯曲区间；腕肩关系由课段再约束'],
    ['elbowFlexShoulderHeight', '曲肘平肩', ['Wrist', 'Elbow', 'Shoulder'], 'pose', 'either', '手臂抬到肩高，肘保持弯曲', '肘弯 + 腕高≈肩高 + 侧开或前平'],
    ['elbowFlexPressDown', '曲肘下压', ['Wrist', 'Elbow', 'Hip'], 'pose', 'bilateral', '身体下压，别做成侧平举', '肘弯 + 腕明显低于肩 + 常伴躯干前倾'],
    ['armLateralRaise', '侧平举', ['Wrist', 'Shoulder', 'Elbow'], 'cyclic', 'bilateral', '双臂向两侧平举到肩高', '腕侧开大、高度近肩'],
    ['armFrontRaise', '前平举', ['Wrist', 'Shoulder'], 'cyclic', 'bilateral', '双臂向前平举', '腕在身前抬至近肩高'],
    ['overheadReach', '过顶上举', ['Wrist', 'Elbow', 'Shoulder'], 'cyclic', 'either', '把手臂举过头顶', '腕明显高于肩（过顶）'],
    ['shoulderPress', '推肩', ['Wrist', 'Elbow', 'Shoulder'], 'cyclic', 'bilateral', '向上推肩，手臂伸直过头', '过顶路径上肘由弯趋伸'],
    ['shoulderShrug', '提肩', ['Shoulder', 'Elbow'], 'cyclic', 'bilateral', '肩膀上提', '肩相对髋上提；腕不一定过顶'],
    ['shoulderCircumduction', '肩周环绕', ['Wrist', 'Elbow', 'Shoulder'], 'cyclic', 'either', '把手臂举起来做完整肩周环绕', '腕相对肩做弧线/圆周，高度随时间变化'],
    ['punchJabCross', '直拳', ['Wrist', 'Elbow', 'Shoulder'], 'cyclic', 'alternating', '跟着出拳，别只扶把', '出拳侧腕前伸 + 肘伸展→回收'],
    ['punchHook', '勾拳', ['Wrist', 'Elbow', 'Shoulder'], 'cyclic', 'alternating', '跟着做勾拳，手臂带起来', '出拳侧腕侧向弧线 + 肘保持弯曲'],
    ['punchUppercut', '上勾拳', ['Wrist', 'Elbow'], 'cyclic', 'alternating', '由下向上做上勾拳', '腕自下向上；肘弯'],
    ['armPushOut', '外推', ['Wrist', 'Elbow'], 'cyclic', 'either', '手臂向外推到位', '腕远离躯干，肘趋伸'],
    ['armPullBack', '后拉', ['Wrist', 'Elbow'], 'cyclic', 'either', '手臂向后拉，肘夹紧', '腕向髋/肋回收，肘弯增大'],
    ['bicepsCurl', '弯举', ['Elbow', 'Wrist'], 'cyclic', 'bilateral', '曲肘做弯举，幅度做完整', '上臂相对稳定，肘角周期屈伸'],
    ['tricepsExtension', '臂屈伸', ['Elbow', 'Wrist'], 'cyclic', 'bilateral', '伸直手臂做臂屈伸', '肘角周期伸展'],
    ['chestOpenClose', '开合胸', ['Wrist', 'Shoulder'], 'cyclic', 'bilateral', '双臂打开再合拢', '双腕水平距离开合变化'],
    ['altArmRaise', '双臂交替上举', ['Wrist', 'Shoulder'], 'cyclic', 'alternating', '左右手交替上举', '左右腕抬起量交替领先'],
  ],
  lower: [
    ['kneeFlexHold', '屈膝保持', ['Knee'], 'staticHold', 'bilateral', '保持屈膝', '膝角弯曲区间稳定'],
    ['squat', '深蹲', ['Knee', 'Hip', 'Ankle'], 'cyclic', 'bilateral', '蹲下去，膝盖弯曲到位', '双膝弯 + 髋下沉'],
    ['lunge', '弓步', ['Knee', 'Hip'], 'pose', 'either', '前后分腿，前膝弯曲成弓步', '前后脚，前膝弯'],
    ['splitStance', '前后分腿站', ['Hip', 'Knee', 'Ankle'], 'staticHold', 'either', '前后分腿站稳', '脚前后开立'],
    ['hipHinge', '髋铰链', ['Hip'], 'pose', 'bilateral', '从髋部折叠，别只弯腰含胸', '髋折为主，膝弯有限，躯干前倾'],
    ['deadliftPattern', '硬拉模式', ['Hip', 'Knee'], 'cyclic', 'bilateral', '髋部发力站起', '髋铰链 + 伸髋站起'],
    ['legPressPattern', '蹬伸', ['Knee', 'Hip', 'Ankle'], 'cyclic', 'bilateral', '腿蹬伸做完整', '膝由弯到伸的蹬伸相位'],
    ['calfRaise', '提踵', ['Ankle', 'Knee'], 'cyclic', 'bilateral', '踮起脚尖提踵', '足跟相对踝上提'],
    ['kneeDrive', '提膝', ['Knee', 'Hip'], 'cyclic', 'alternating', '把膝盖提起来', '一侧膝抬高'],
    ['kickFront', '前踢', ['Knee', 'Ankle', 'Hip'], 'cyclic', 'alternating', '向前踢腿', '腿前伸，膝趋伸'],
    ['kickSide', '侧踢', ['Knee', 'Hip', 'Ankle'], 'cyclic', 'alternating', '向侧面踢腿', '腿侧向打开'],
    ['gluteBridge', '臀桥', ['Hip', 'Knee'], 'pose', 'bilateral', '臀部上挺', '伸髋（躺姿）'],
    ['pedalCycle', '踩踏循环', ['Knee', 'Ankle', 'Hip'], 'cyclic', 'alternating', '保持踩踏节奏', '膝/踝相位连续循环'],
    ['lateralStep', '侧向迈步', ['Hip', 'Knee', 'Ankle'], 'cyclic', 'alternating', '左右侧向迈步', '左右脚支撑切换 + 髋侧移'],
    ['singleLegBalance', '单腿平衡', ['Hip', 'Knee', 'Ankle'], 'staticHold', 'either', '单腿站稳', '单侧支撑，对侧腿抬起'],
  ],
  torso: [
    ['torsoUpright', '躯干直立', ['Shoulder', 'Hip'], 'staticHold', 'bilateral', '身体站直', '肩髋垂直对齐'],
    ['torsoLeanFront', '躯干前倾', ['Shoulder', 'Hip'], 'pose', 'bilateral', '身体向前下压', '躯干角增大'],
    ['torsoLeanSide', '侧屈', ['Shoulder', 'Hip'], 'pose', 'either', '身体向侧面弯曲', '肩线相对髋线侧倾'],
    ['torsoRotate', '转体', ['Shoulder', 'Hip'], 'cyclic', 'alternating', '带着肩膀转体', '双肩连线相对双髋连线扭转'],
    ['crunchPattern', '卷腹', ['Shoulder', 'Hip'], 'cyclic', 'bilateral', '卷腹，上身抬起', '躯干屈曲增大'],
    ['extensionPattern', '背伸', ['Shoulder', 'Hip'], 'cyclic', 'bilateral', '背部伸展抬起', '躯干由屈到伸'],
    ['forwardFold', '前屈折叠', ['Hip', 'Shoulder'], 'pose', 'bilateral', '向前折叠，髋部弯曲', '大前倾 + 髋弯'],
    ['plankHold', '平板支撑', ['Shoulder', 'Hip', 'Ankle'], 'staticHold', 'bilateral', '身体成一条直线撑住', '肩-髋-踝近一条线'],
    ['sidePlank', '侧平板', ['Shoulder', 'Hip'], 'staticHold', 'either', '侧身撑住，髋不要塌', '侧向支撑，肩髋堆叠'],
  ],
  full: [
    ['jumpPattern', '跳跃开合', ['Ankle', 'Wrist', 'Hip'], 'cyclic', 'bilateral', '跳起来，手脚一起开合', '重心上下 + 手脚协同开合'],
    ['burpeeLike', '波比类', ['Wrist', 'Hip', 'Knee', 'Ankle'], 'cyclic', 'bilateral', '按完整节奏做动作', '站→蹲/俯撑→站 相位序列'],
    ['mountDismount', '上下器械', [], 'transition', 'either', '准备好进入下一动作', '短时姿态剧变，可降权'],
    ['locomotion', '走跑姿态', ['Hip', 'Knee', 'Ankle', 'Wrist'], 'cyclic', 'alternating', '手脚交替迈步', '对侧手脚交替'],
    ['yogaHoldGeneric', '瑜伽静姿', [], 'staticHold', 'either', '保持姿势对准示范', '示范低动作量时只比姿态'],
    ['mirrorFollow', '镜像跟练通用', [], 'pose', 'either', '对准视频，完整跟上动作', '无特殊几何，全量点位+角度比对'],
  ],
};

function toGroup(region: PoseActionRegion, [id, label, joints, motionMode, laterality, failHint, geometryNote]: Row) {
  const hasKeys = joints.length > 0;
  const group: PoseActionGroup = {
    id,
    label,
    region,
    keyLandmarks: new Set(joints.flatMap((joint) => [`left${joint}` as const, `right${joint}` as const])),
    motionMode,
    laterality,
    geometryNote,
    failHint,
    // Getting on or off a machine changes the whole posture at once: how much a person moves says nothing there.
    activityPolicy: motionMode === 'staticHold' || id === 'mountDismount' ? 'poseOnly' : 'relativeToDemo',
    keyLandmarkWeight: hasKeys ? 1.35 : 1,
    otherLandmarkWeight: hasKeys ? 0.78 : 1,
  };
  return group;
}

const regions = Object.keys(table) as PoseActionRegion[];

/** All kinds of movement, by id and in a fixed order. */
export const PoseActionGroupCatalog: ReadonlyMap<string, PoseActionGroup> = new Map(
  regions.flatMap((region) => table[region].map((row) => [row[0], toGroup(region, row)])),
);
