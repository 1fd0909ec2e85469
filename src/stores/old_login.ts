import * as z from 'zod/mini';
import { noUser } from '../backend/login_response';
import type { ProfileNet } from '../backend/profile_net';
import { decodeJsonMap } from '../platform/json_fields';
import { logError } from '../platform/log';
import type { OldCache } from '../platform/old_cache';
import type { StorageService } from '../platform/storage_service';
import type { UserStore } from './user_store';

const oldRecord = z.object({ userId: z.string().check(z.regex(/^\d+$/)), token: z.string().check(z.minLength(1)) });

/** Takes over the login of the app's previous version, once. */
export class OldLogin {
  constructor(
    private readonly cache: OldCache,
    private readonly storage: StorageService,
    private readonly user: UserStore,
    private readonly net: Pick<ProfileNet, 'queryPersonalInformation'>,
  ) {}

  async handleOldData() {
    const { storage } = this;
    // A logout removes NEED_READ_OLD_CACHE. By itself it would let the old login return at the next start.
    if (storage.get('is_old_login_read', z.boolean())) return;
    if (storage.get('NEED_READ_OLD_CACHE', z.boolean()) !== false) await this.#takeOver();
    void storage.save('NEED_READ_OLD_CACHE', false);
    void storage.save('is_old_login_read', true);
  }

  async #takeOver() {
    const old = await this.#read();
    if (!old) return;
    const userId = Number(old.userId);
    void this.user.updateUserData({ ...noUser, userId, token: old.token });
    const reply = await this.net.queryPersonalInformation(userId);
    const record = reply.ok && reply.data?.[0];
    if (record) await this.user.updateUserData({ ...record, userId });
  }

  async #read() {
    try {
      await this.cache.init({ cacheName: 'spUtils' });
      const old = decodeJsonMap(await this.cache.get({ key: 'LOGIN_USER_DATA' }));
      return z.safeParse(oldRecord, old).data;
    } catch (error) {
      logError('login of the previous version', error);
      return undefined;
    }
  }
}
