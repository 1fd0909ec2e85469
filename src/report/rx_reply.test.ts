import { expect, test } from 'vitest';
import type { JsonMap } from '../platform/json_fields';
import { demoLesson, recordDemoLesson } from './demo_session.fixture';
import { applyAiReply, extractCoachingTextFromAi, resolveAiResult } from './rx_reply';
import { composeLocal, ensureDiagnosisFilled } from './training_rx_report';

const localSummary = '手臂再抬高一点。';
const session = { report: recordDemoLesson(), knowledgeBase: demoLesson, localSummary };
const rx: JsonMap = { ...ensureDiagnosisFilled(composeLocal(session), session), cloudId: 7 };
const answer = '{"speakSummary":"做得好。","summary":"节奏稳了 20%"}';
const read = { summary: '节奏稳了', speak: '做得好。', source: 'ai+local' };
const refused = { summary: '', speak: localSummary, source: 'kb_personalized' };

test.each([
  ['an object', answer, read],
  ['an object in a fence', `\`\`\`JSON\n${answer}\n\`\`\``, read],
  ['an object between sentences', `好的，报告如下：${answer} 加油！`, read],
  ['an object in a list', `[${answer}]`, read],
  ['an object after a fence with something else', `\`\`\`\n计算中\n\`\`\`\n${answer}`, read],
  [
    'plain words',
    '```\n进步 12.5 % 很\n\n明显，确诊！```',
    { summary: '进步 很 明显，倾向！', speak: '进步 很 明显，倾向！', source: 'ai_text' },
  ],
  [
    'words of the wrong type',
    '{"speakSummary":{"zh":"好"},"summary":["好"],"diagnosis":[{"name":{"zh":"肩"}}],"hotspots":{},"rx":[]}',
    refused,
  ],
  ['another object', '{"error":"quota exceeded"}', refused],
  ['an object cut short', '{"speakSummary":"做得好。","diagnosis":[{"name":"肩', refused],
  ['a sentence and an object cut short', '好的，报告如下：{"speakSummary":"做得', refused],
  ['an object with bare keys', '{speakSummary: "做得好。", "diagnosis": []}', refused],
  ['an object without its beginning', answer.slice(1), refused],
  ['two objects', `[${answer},${answer}]`, refused],
  ['nothing', ' ``` ``` ', refused],
])('a reply that is %s', (_, reply, { source, ...texts }) => {
  const { report, ...result } = resolveAiResult(reply, rx, localSummary);
  expect(result).toEqual(texts);
  expect(report).toMatchObject({ source, cloudId: 7, hotspots: rx.hotspots, rx: rx.rx });
  expect(extractCoachingTextFromAi(reply, localSummary)).toContain(source === 'ai_text' ? '明显' : texts.speak);
});

const reply = {
  headline: ' ',
  speakSummary: '提升 5%。',
  diagnosis: [
    '圆肩',
    { name: '圆肩', level: '高危', healthCrisis: '已确诊，  不可逆且致命' },
    { name: ' ' },
    { name: '塌腰', appearanceImpact: '腹部前凸' },
    { name: '膝内扣', level: 'Low' },
    { name: '多余' },
  ],
  doctorAdvice: ['先热身', ' ', '再训练'],
  hotspots: [
    { copy: '肩部活动度增加 30 度' },
    4,
    { title: '腰', region: 'waist', level: 'low' },
    { title: ' ' },
    { title: '第五个' },
  ],
  rx: { emergency: '休息', hardware: 3 },
  dailyPlan: null,
};

test('a full reply is cleaned and takes the place of what the app wrote', () => {
  const { report, speak, aiSummary } = applyAiReply(JSON.stringify(reply), rx, session);
  const summary = '圆肩 塌腰：腹部前凸 先热身\n再训练';
  expect({ speak, aiSummary }).toEqual({ speak: '提升 5%。', aiSummary: summary });
  expect(report).toEqual({
    ...rx,
    source: 'ai+local',
    summary,
    speakSummary: '提升 5%。',
    diagnosis: [
      { name: '圆肩', level: 'high', healthCrisis: '已倾向， 需长期注意且需高度注意' },
      { name: '塌腰', level: 'medium', appearanceImpact: '腹部前凸' },
      { name: '膝内扣', level: 'low' },
    ],
    doctorAdvice: '先热身\n再训练',
    hotspots: [
      { region: 'core', level: 'medium', title: '姿态提示', copy: '肩部活动度增加 度' },
      { region: 'waist', level: 'low', title: '腰', copy: '腰' },
    ],
    rx: { emergency: '休息' },
  });
});

test('a report without a knowledge base takes no prescription, but marks what was diagnosed', () => {
  const plain = { report: session.report, localSummary };
  const { report } = applyAiReply(JSON.stringify(reply), composeLocal(plain), plain);
  expect(report).not.toHaveProperty('rx');
  expect(report.hotspots).toMatchObject([{ title: '圆肩' }, { title: '塌腰' }, { title: '膝内扣' }]);

  const marksOnly = JSON.stringify({ hotspots: [{ title: '肩', copy: '耸起' }], rx: { emergency: '休息' } });
  const drawnOn = resolveAiResult(marksOnly, composeLocal(plain), localSummary);
  expect(drawnOn.summary).toBe('肩：耸起 建议休息');
  expect(drawnOn.report).not.toHaveProperty('hotspots');
});

test('what a reply leaves out is written by the app, and repeating the app is no summary', () => {
  const result = applyAiReply('手臂，再抬高一点！', rx, session);
  expect(result.aiSummary).toBeUndefined();
  expect(result.report).toMatchObject({ source: 'ai_text', diagnosis: [{ name: '手臂角度偏差' }] });
  expect(result.report.doctorAdvice).toContain('放慢到两秒一抬');
  const { speak, report } = applyAiReply('{"summary":"膝盖再稳一点"}', rx, session);
  expect([speak, report.diagnosis]).toEqual(['膝盖再稳一点', result.report.diagnosis]);
  expect(applyAiReply('{}', rx, session)).toEqual({
    report: ensureDiagnosisFilled(rx, session),
    speak: localSummary,
    aiSummary: undefined,
  });
});
