import type { ProfileNet, UpdatePersonalInformationRequest } from '../backend/profile_net';
import { sessionEnded } from '../backend/reply';
import { translate } from '../l10n/translate';
import type { Pictures } from '../platform/pictures';
import type { UserStore } from './user_store';

const avatarQuality = 0.2;

/** What people tell of themselves: kept on the phone at once, whatever the backend answers. */
export class ProfileStore {
  constructor(
    private readonly user: UserStore,
    private readonly net: Pick<ProfileNet, 'addBodyWeight' | 'updatePersonalInformation' | 'uploadFile'>,
    private readonly pictures: Pictures,
  ) {}

  async updateCurrentWeight(kg: number) {
    const { userId } = this.user;
    this.user.saveCurrentWeight(kg);
    return userId === null ? sessionEnded() : this.net.addBodyWeight({ userId, bodyWeight: kg, adc: 0 });
  }

  async updatePersonalInformation(request: UpdatePersonalInformationRequest) {
    const filled = Object.entries(request).filter(([, value]) => value !== '');
    if (filled.length === 0) return { ok: true, data: null } as const;
    void this.user.changeUserData(Object.fromEntries(filled));
    return this.net.updatePersonalInformation(request);
  }

  /** Lets the person choose a new avatar. Undefined when they don't. */
  async updateImage() {
    const { sessionGeneration } = this.user;
    const picture = await this.pictures.pick();
    if (!picture) return undefined;
    const avatar = await this.pictures.toJpeg(picture, avatarQuality);
    if (!avatar) return { ok: false, why: 'unreadable', message: translate('pictureUnreadable'), code: -1 } as const;

    const reply = await this.net.uploadFile(avatar, 'compress_avatar.jpg');
    if (!reply.ok) return reply;
    // The next person must not get this one's face.
    if (this.user.sessionAbandoned || this.user.sessionGeneration !== sessionGeneration) return sessionEnded();
    return this.updatePersonalInformation({ avatar: reply.data });
  }
}
