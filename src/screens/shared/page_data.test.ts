import { expect, test, vi } from 'vitest';
import type { Reply } from '../../backend/reply';
import { PageData } from './page_data';

const failure = { ok: false, why: 'offline', message: '', code: -1 } as const;

function open() {
  const answers: ((reply: Reply<string>) => void)[] = [];
  const tell = vi.fn();
  const page = new PageData<string>(() => new Promise((resolve) => answers.push(resolve)), tell);
  /** Answers the newest load, or an earlier one. */
  const answer = async (reply: Reply<string>, load = answers.length - 1) => {
    answers[load]!(reply);
    await new Promise((resolve) => setTimeout(resolve));
  };
  return { page, tell, answer, asked: () => answers.length, shown: () => [page.state.value, page.data.value] };
}

test('a load that fails can be tried again, and later leaves what is shown', async () => {
  const { page, tell, answer, shown } = open();
  void page.load();
  await answer(failure);
  expect(shown()).toEqual(['failed', undefined]);

  void page.load();
  expect(shown()).toEqual(['loading', undefined]);
  await answer({ ok: true, data: 'courses' });
  void page.load();
  await answer(failure);
  expect(shown()).toEqual(['shown', 'courses']);
  expect(tell).toHaveBeenCalledTimes(2);
});

test('only the newest load writes, and none after the page has closed', async () => {
  const { page, tell, answer, asked, shown } = open();
  void page.load();
  void page.loadAnother();
  await answer({ ok: true, data: 'new choice' });
  await answer({ ok: true, data: 'old choice' }, 0);
  expect(shown()).toEqual(['shown', 'new choice']);

  void page.loadAnother();
  expect(shown()).toEqual(['loading', undefined]);
  page.onClose();
  await answer(failure);
  void page.load();
  expect(asked()).toBe(3);
  expect(shown()).toEqual(['loading', undefined]);
  expect(tell).not.toHaveBeenCalled();
});
