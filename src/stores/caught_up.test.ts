import { expect, test } from 'vitest';
import { caughtUp } from './caught_up';

interface Row {
  id: number;
}

/**
 * The backend's list, and what was asked of it. `isEndless`: behind its end it answers with the last page again. Whatever
 * size is asked for, its pages have at least and at most so many rows.
 */
function backend(count: number, { isEndless = false, least = 1, most = Infinity } = {}) {
  const state = {
    rows: Array.from({ length: count }, (_, index): Row => ({ id: count - index })),
    sent: 0,
    requests: 0,
  };
  const ask = async (pageNo: number, asked: number) => {
    state.requests++;
    const pageSize = Math.max(least, Math.min(most, asked));
    const last = Math.max(1, Math.ceil(state.rows.length / pageSize));
    const start = ((isEndless ? Math.min(pageNo, last) : pageNo) - 1) * pageSize;
    const data = state.rows.slice(start, start + pageSize);
    state.sent += data.length;
    return { ok: true, data } as const;
  };
  return { state, ask };
}

const rowsOf = async (reply: ReturnType<typeof caughtUp<Row>>) => {
  const answer = await reply;
  if (!answer.ok) throw new Error(answer.message);
  return answer.data;
};

test.each([0, 7, 20, 99, 100, 101, 400, 1000])('all of %i rows arrive, and later only what is new', async (count) => {
  for (const isEndless of [false, true]) {
    const { state, ask } = backend(count, { isEndless });
    const known = await rowsOf(caughtUp<Row>([], ask));
    expect(known).toEqual(state.rows);

    state.rows = [{ id: count + 1 }, ...state.rows];
    state.sent = 0;
    expect(await rowsOf(caughtUp(known, ask))).toEqual(state.rows);
    expect(state.sent).toBeLessThan(30);
  }
});

test.each([{ most: 50 }, { most: 20 }, { most: 10 }, { least: 10 }, { least: 20, most: 20 }])(
  'all rows arrive in pages of another size than was asked for: %j',
  async (sizes) => {
    const { state, ask } = backend(1000, sizes);
    const known = await rowsOf(caughtUp([], ask));
    expect(known).toEqual(state.rows);
    state.requests = 0;
    state.rows = [{ id: 1001 }, ...state.rows.filter(({ id }) => id % 50 > 0)];
    expect(await rowsOf(caughtUp(known, ask))).toEqual(state.rows);
    expect(state.requests).toBeLessThan(200);
  },
);

test('whatever was deleted, added or sent again since, the next look sees it', async () => {
  let seed = 7;
  const random = (below: number) => (seed = (seed * 16807) % 2147483647) % below;
  for (let story = 0; story < 500; story++) {
    const { state, ask } = backend(1 + random(400), { isEndless: story % 2 === 0 });
    let known: readonly Row[] = [...state.rows];
    for (let look = 0; look < 3; look++) {
      const isLongAgo = story % 10 === 1;
      for (let change = random(isLongAgo ? 60 : 5); change > 0; change--) {
        const [row] = random(2) ? state.rows.splice(random(state.rows.length), 1) : [];
        const isSentAgain = row && !isLongAgo && random(2);
        if (!row || isSentAgain) state.rows.unshift(row ?? { id: 1000 + story * 100 + look * 60 + change });
      }
      known = await rowsOf(caughtUp(known, ask));
      expect(known, `story ${story}`).toEqual(state.rows);
    }
  }
});
