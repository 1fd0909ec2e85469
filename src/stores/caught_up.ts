import type { Reply } from '../backend/reply';

type Row = { readonly id: number };
/** Pages count from 1. */
type AskPage<T> = (pageNo: number, pageSize: number) => Promise<Reply<readonly T[]>>;

/** A phone that knows nothing yet asks for much at once. */
const [firstPage, laterPage] = [100, 20];
const tailSizes = Array.from({ length: 10 }, (_, index) => laterPage - index);
/** With more changes than that, all is loaded sooner than they are found. */
const mostSearches = 5;

/**
 * A list of the backend as it is by now, made of what the phone knows of it and of the pages that have changed: rows come in
 * at its top, and may have gone anywhere.
 */
export async function caughtUp<T extends Row>(known: readonly T[], ask: AskPage<T>): Promise<Reply<readonly T[]>> {
  let pageSize = known.length > 0 ? laterPage : firstPage;
  let rows = known;
  let searches = 0;
  for (let sure = 0; ;) {
    const pageNo = Math.floor(sure / pageSize) + 1;
    const page = await ask(pageNo, pageSize);
    if (!page.ok) return page;

    const start = (pageNo - 1) * pageSize;
    const before = rows.slice(0, start);
    // So does an empty page. Some backends send the last one again, when they are asked for one behind it.
    if (page.data.every((row) => isIn(before, row))) return { ok: true, data: before };
    const fresh = page.data.filter((row) => !isIn(before, row)); // A new row has moved the others on meanwhile.
    const old = rows.slice(start);
    const end = old.findIndex((row) => isSame(row, page.data.at(-1)));
    const rest = old.slice(end + 1).filter((row) => !isIn(page.data, row)); // Those before have gone.
    rows = [...before, ...fresh, ...rest];
    sure = start + page.data.length;
    if (page.data.length < pageSize) {
      const isRound = page.data.length % 10 === 0; // Some backends send no more than 50 at once, whatever is asked.
      if (pageNo > 1 || !isRound) return { ok: true, data: rows.slice(0, sure) };
      pageSize = page.data.length;
    }
    if (end < 0 || rest.length === 0) continue; // Nobody knows what comes next.

    if (searches++ === mostSearches) return caughtUp([], ask);
    const change = await firstChange(rows, sure, ask);
    if (!change.ok) return change;
    if (change.data === undefined) return { ok: true, data: rows };
    sure = change.data;
  }
}

const isSame = (one: Row | undefined, other: Row | undefined) => one?.id === other?.id;
const isIn = (rows: readonly Row[], row: Row) => rows.some((other) => isSame(other, row));

/** Where the list is another than these rows, of which the first are sure; undefined if it is nowhere. */
async function firstChange<T extends Row>(
  rows: readonly T[],
  sure: number,
  ask: AskPage<T>,
): Promise<Reply<number | undefined>> {
  const { length } = rows;
  // How many rows stand on its last page tells how long it is: the page size that leaves the fewest there.
  const size = tailSizes.toSorted((a, b) => (length % a || a) - (length % b || b))[0]!;
  const lastPage = Math.ceil(length / size);
  const end = await ask(lastPage, size);
  if (!end.ok) return end;
  const known = rows.slice((lastPage - 1) * size);
  if (end.data.length === known.length && known.every((row, index) => isSame(row, end.data[index]))) {
    return { ok: true, data: undefined };
  }
  let [from, to] = [sure, length];
  while (from < to) {
    const middle = Math.floor((from + to) / 2);
    const there = await ask(middle + 1, 1);
    if (!there.ok) return there;
    if (there.data.length > 0 && isSame(there.data[0], rows[middle])) from = middle + 1;
    else to = middle;
  }
  return { ok: true, data: from };
}
