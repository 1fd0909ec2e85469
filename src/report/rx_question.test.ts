import { expect, test } from 'vitest';
import { locale } from '../l10n/translate';
import { demoLesson, recordDemoLesson } from './demo_session.fixture';
import { rxQuestion } from './rx_question';

const report = recordDemoLesson();
const course = { videoTitle: ' 全身热身 ', courseId: 'KT001' };
const chinese = { prefersEnglish: false, localeTag: '', systemLocale: 'zh-Hans-CN' };
const english = { prefersEnglish: true, localeTag: 'en-GB', systemLocale: 'en-GB' };

test('the AI gets the comparison, what is known about the course, and a draft to write anew', () => {
  const { instruction, context } = rxQuestion(
    { report, knowledgeBase: demoLesson, localSummary: '稳' },
    course,
    chinese,
  );
  expect(instruction).toBe(
    '必须只返回一个JSON对象，不要markdown，不要只回口播句子。本场跟练课程是「全身热身」。必填键：speakSummary、summary、diagnosis（1到3条，每项name/level/appearanceImpact/healthCrisis）、doctorAdvice。level只能是high或medium或low。内容必须依据 followAlongComparison 与 findings 按本场重写；poseFollowAlongDraft 仅供结构参考，禁止照抄。知识库仅供参考。面向用户文案用简体中文。其中口播字段约束：speakSummary字段：最多8句中文口播，每句不超过28字，句末用句号；不要 markdown。',
  );
  expect(Object.keys(context)).toEqual([
    'language',
    'locale',
    'systemLocale',
    'appLocale',
    'voiceOutput',
    'ttsOutput',
    'dataMode',
    'outputSchema',
    'videoTitle',
    'courseName',
    'courseId',
    'followAlongComparison',
    'findings',
    'poseFollowAlongSummary',
    'knowledgeBase',
    'poseFollowAlongDraft',
    'hasCourseKnowledgeBase',
    'reportRules',
    'output_language',
    'system_locale',
  ]);
  expect(context).toMatchObject({
    language: 'zh',
    output_language: 'zh-CN',
    system_locale: 'zh-Hans-CN',
    courseName: '全身热身',
    followAlongComparison: {
      scorePercent: 80,
      weakestDimension: '角度（偏肩部）',
      worstJointsTop5: [{ 关节: '左肩', absAvgDeltaDeg: 24, direction: '更屈' }, { 关节: '右肩' }, {}, {}, {}],
      维度百分: { 综合: 80, 角度: 70 },
      分数趋势: '持平',
    },
    knowledgeBase: {
      matchedCompensations: [{ name: '手臂甩动借力' }, { name: '耸肩代偿' }],
      segmentHints: [{ name: '站姿准备' }, { commonError: '肩膀别往耳朵靠，先沉肩，再抬手臂。' }, {}, {}],
    },
    poseFollowAlongDraft: {
      source: 'kb_personalized',
      referenceOnly: true,
      diagnosisReference: [{ name: '手臂角度偏差' }],
    },
  });
  expect(context.followAlongComparison).not.toHaveProperty('ttsOutput');
});

test('in English, about a course of which nothing is known', () => {
  locale.value = 'en';
  const { instruction, context } = rxQuestion({ report }, { videoTitle: ' ' }, english);
  locale.value = 'zh-CN';
  expect(instruction).toBe(
    'Return ONE JSON object only, no markdown, no plain chat. Keys: speakSummary, summary, diagnosis[{name,level,appearanceImpact,healthCrisis}] (1-3), doctorAdvice. level must be high|medium|low. Rewrite from followAlongComparison/findings; draft is reference only. speakSummary style: speakSummary: up to 8 short spoken English sentences, each at most 28 characters; no markdown.',
  );
  expect(context).toMatchObject({
    language: 'en',
    locale: 'en-GB',
    appLocale: 'en',
    hasCourseKnowledgeBase: false,
    followAlongComparison: {
      dimensions: { score: 0.8, angle: 0.7 },
      worstJointsTop5: [{ joint: 'leftShoulder' }, { joint: 'rightShoulder' }, {}, {}, {}],
      ttsOutput: { endPunctuation: '.' },
    },
  });
  expect(Object.keys(context.poseFollowAlongDraft as object)).toHaveLength(7);
  expect(context).not.toHaveProperty('videoTitle');
});
