import * as z from 'zod/mini';
import { orNull } from './or_null';
import type { RestClient } from './rest_client';

/** What someone did in the app. Queued on the phone until there are enough to send. */
export const customTrackEvent = z.object({
  id: orNull(z.int()),
  userId: orNull(z.int()),
  name: orNull(z.string()),
  /** 2025-03-01 09:30:15 */
  createTime: orNull(z.string()),
  /** Seconds, for events that last */
  duration: orNull(z.int()),
  data: orNull(z.string()),
  /** nomal or duration */
  type: orNull(z.string()),
  osType: orNull(z.string()),
});
export type CustomTrackEvent = z.infer<typeof customTrackEvent>;

export class TrackNet {
  constructor(private readonly client: RestClient) {}

  addTrackList = (datas: readonly CustomTrackEvent[]) => this.client.post('appTrack/addList', z.unknown(), { datas });
}
