import type { Reply } from '../../backend/reply';
import { PageData } from '../shared/page_data';

/** What a page lists. The backend may leave out a list without entries. */
export const listData = <T>(ask: () => Promise<Reply<readonly T[] | null>>) =>
  new PageData<readonly T[]>(async () => {
    const reply = await ask();
    return reply.ok ? { ok: true, data: reply.data ?? [] } : reply;
  });
