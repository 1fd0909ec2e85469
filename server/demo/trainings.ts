/** The last two weeks of someone who trains most days: `daysAgo, course, lesson (from 0), score`. Newest first. */
export const trainings: [daysAgo: number, courseCode: string, lesson: number, score: number][] = [
  [0, 'KT001', 0, 88],
  [1, 'KT014', 1, 82],
  [1, 'KT001', 0, 85],
  [2, 'KT003', 0, 86],
  [3, 'KT019', 0, 78],
  [5, 'KT014', 0, 80],
  [6, 'KT001', 0, 83],
  [7, 'KT005', 1, 79],
  [8, 'KT010', 1, 84],
  [9, 'KT019', 0, 72],
  [10, 'KT001', 0, 79],
  [11, 'KT003', 0, 81],
  [12, 'KT002', 0, 77],
  [13, 'KT014', 0, 71],
  [13, 'KT001', 0, 74],
];

/** What the lesson video shows, and how far each part lies from the score of the whole */
export const actions = [
  { name: '侧平举', startMs: 6000, endMs: 30_000, better: 5, weakRegion: '肩部', weakJoint: 'leftShoulder' },
  { name: '深蹲', startMs: 30_000, endMs: 54_000, better: -9, weakRegion: '腿部', weakJoint: 'leftKnee' },
  { name: '开合跳', startMs: 54_000, endMs: 70_000, better: 2, weakRegion: '手臂', weakJoint: 'rightElbow' },
  { name: '侧平举', startMs: 80_000, endMs: 92_000, better: 6, weakRegion: '肩部', weakJoint: 'rightShoulder' },
  { name: '深蹲', startMs: 92_000, endMs: 104_000, better: -4, weakRegion: '腿部', weakJoint: 'leftKnee' },
  { name: '开合跳', startMs: 104_000, endMs: 114_000, better: 1, weakRegion: '手臂', weakJoint: 'leftElbow' },
];

export const axes = [
  { key: 'stability', label: '姿态稳定性', better: 3 },
  { key: 'strength', label: '力量感', better: -5 },
  { key: 'flexibility', label: '柔韧度', better: -1 },
  { key: 'rhythm', label: '节奏匹配', better: 4 },
  { key: 'symmetry', label: '对称性', better: -3 },
];

export const advice = {
  summary:
    '整体节奏跟得很稳，侧平举到位。深蹲时左膝略向内扣，下次注意膝盖对准脚尖，蹲到舒服的深度就好。练完记得拉伸大腿前侧。',
  speakSummary: '今天的节奏很稳，深蹲时留意左膝方向。',
  diagnosis: [
    {
      name: '膝盖内扣倾向',
      level: 'medium',
      appearanceImpact: '站姿显得腿型不直。',
      healthCrisis: '膝关节内侧受力偏大。',
    },
    { name: '轻度耸肩', level: 'low', appearanceImpact: '肩颈线条显短。', healthCrisis: '肩颈容易发紧。' },
  ],
  doctorAdvice: '训练前做两组臀中肌激活，深蹲先减小幅度；如有疼痛请停止训练。',
  hotspots: [
    { region: 'leg', level: 'medium', title: '左膝内扣', copy: '膝盖对准第二根脚趾，臀部向后坐。' },
    { region: 'shoulder', level: 'low', title: '抬手时耸肩', copy: '先沉肩，再抬手臂。' },
  ],
  rx: {
    emergency: '双肩下沉，动作幅度减半再跟一轮。',
    dailyCourse: '重复一次本节热身，稳定后再加强度。',
    hardware: '徒手即可；熟练后可用计数跳绳代替开合跳。',
  },
};

/** Stick figures: points in parts of the picture's width and height; `a` is its width by its height. */
export const squatFrame = {
  a: 1.778,
  p: {
    nose: [0.502, 0.475],
    leftShoulder: [0.531, 0.575],
    leftElbow: [0.557, 0.577],
    leftWrist: [0.581, 0.568],
    leftHip: [0.505, 0.714],
    leftKnee: [0.563, 0.76],
    leftAnkle: [0.537, 0.884],
    rightShoulder: [0.472, 0.576],
    rightElbow: [0.483, 0.579],
    rightWrist: [0.497, 0.57],
    rightHip: [0.47, 0.717],
    rightKnee: [0.458, 0.772],
    rightAnkle: [0.462, 0.895],
  },
};

export const standFrame = {
  a: 1.778,
  p: {
    nose: [0.501, 0.321],
    leftShoulder: [0.533, 0.42],
    leftElbow: [0.543, 0.523],
    leftWrist: [0.552, 0.615],
    leftHip: [0.521, 0.587],
    leftKnee: [0.53, 0.746],
    leftAnkle: [0.525, 0.889],
    rightShoulder: [0.469, 0.422],
    rightElbow: [0.447, 0.52],
    rightWrist: [0.432, 0.609],
    rightHip: [0.483, 0.587],
    rightKnee: [0.472, 0.746],
    rightAnkle: [0.475, 0.889],
  },
};

/** Two measurements: the shoulders were uneven at first. */
export const postures = [
  { daysAgo: 2, shoulder: '双肩基本水平', knee: '正常', symmetry: 92, leftShoulder: [0.533, 0.42] },
  { daysAgo: 13, shoulder: '左肩较高', knee: '膝内扣倾向', symmetry: 81, leftShoulder: [0.533, 0.4] },
];
