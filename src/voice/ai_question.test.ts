import { expect, test, vi } from 'vitest';
import { askAi } from './ai_question';

test.each([
  ['Great job, keep going!', 'zh', 2],
  ['Great job! 很好', 'zh', 2],
  ['Good job 做得很好', 'zh', 1],
  ['{"speakSummary":"Great job"}', 'zh', 1],
  ['Great job!', 'en', 1],
  ['85%', 'zh', 1],
  [undefined, 'zh', 1],
])('%j to a reader of %s takes %i questions', async (reply, language, times) => {
  const ask = vi.fn(async () => reply);
  const context = { language, courseName: '热身' };
  expect(await askAi(ask, { instruction: '写报告', context })).toBe(reply);
  expect(ask).toHaveBeenCalledTimes(times);
  if (times === 1) return;
  expect(ask).toHaveBeenLastCalledWith({
    instruction:
      '请重试：必须返回JSON对象，禁止只回口播短句。课程「热身」。必填 speakSummary、summary、diagnosis（1到3条）、doctorAdvice。level只能是high或medium或low。草稿仅供参考。',
    context: { ...context, analyzeRetry: true, retryReason: 'english_free_text_under_zh' },
  });
});
