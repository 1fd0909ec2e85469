import { beforeEach, expect, test, vi } from 'vitest';
import type { FeedbackNet } from '../../backend/feedback_net';
import type { Reply } from '../../backend/reply';
import { locale } from '../../l10n/translate';
import { FakeHistory } from '../../platform/fake/history';
import { Navigator } from '../../platform/navigator';
import { showToast } from '../../ui/toast';
import { FeekbackController } from './feekback_controller';

vi.mock('../../ui/toast', () => ({ showToast: vi.fn() }));

const toasts = () => vi.mocked(showToast).mock.calls.map(([text]) => text);

beforeEach(() => {
  locale.value = 'zh-CN';
  vi.mocked(showToast).mockClear();
});

const written = { phone: '13800138000', content: '一二三四五六七八九十', name: '小岚', selectedType: 4 };

function open(changes: Partial<typeof written> = {}, reply: Reply<unknown> = { ok: true, data: null }) {
  const addFeedback = vi.fn<FeedbackNet['addFeedback']>(async () => reply);
  const form = new FeekbackController({ addFeedback }, { userId: 7 }, new Navigator(new FakeHistory()));
  const { phone, content, name, selectedType } = { ...written, ...changes };
  form.phone.value = phone;
  form.content.value = content;
  form.name.value = name;
  form.select(selectedType);
  return { form, addFeedback };
}

test.each([
  [{ phone: '12800138000', content: '', name: '', selectedType: -1 }, '请输入正确的手机号'],
  [{ content: '一二三四五六七八九', name: '', selectedType: -1 }, '请输入最少10个字的内容'],
  [{ name: '', selectedType: -1 }, '请输入联系人名称'],
  [{ selectedType: -1 }, '请选择反馈类型'],
])('%o is not sent', async (changes, complaint) => {
  const { form, addFeedback } = open(changes);
  await form.submit();
  expect(toasts()).toEqual([complaint]);
  expect(addFeedback).not.toHaveBeenCalled();
});

test('feedback is sent once, and only the message is emptied', async () => {
  const { form, addFeedback } = open();
  await Promise.all([form.submit(), form.submit(), form.submit()]);
  expect(addFeedback).toHaveBeenCalledExactlyOnceWith({
    feedbackUserId: 7,
    phone: '13800138000',
    feedbackContent: '一二三四五六七八九十',
    feedbackType: 4,
  });
  expect(toasts()).toEqual(['上传成功']);
  expect([form.content.value, form.name.value, form.selectedType.value]).toEqual(['', '小岚', 4]);
});

test('refused feedback stays as it was typed', async () => {
  const { form } = open({}, { ok: false, why: 'refused', message: '请稍后再试', code: 1 });
  await form.submit();
  expect(toasts()).toEqual(['请稍后再试']);
  expect(form.content.value).toBe('一二三四五六七八九十');
});
