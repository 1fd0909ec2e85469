import { signal } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import { whenTrue } from './when_true';

test.each([
  ['it becomes true', false, true, true],
  ['whoever waits leaves', false, false, false],
  ['whoever waits has left already', true, true, false],
])('%s: nothing is followed any more', async (_, hasLeft, becomesTrue, isTold) => {
  let followers = 0;
  const condition = signal(false, { watched: () => followers++, unwatched: () => followers-- });
  const life = new AbortController();
  const told = vi.fn();
  if (hasLeft) life.abort();
  void whenTrue(condition, life.signal).then(told);
  if (becomesTrue) condition.value = true;
  else life.abort();
  await new Promise((resolve) => setTimeout(resolve));
  expect([followers, told.mock.calls.length]).toEqual([0, Number(isTold)]);
});
