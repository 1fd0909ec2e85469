import { translate } from '../../l10n/translate';
import type { Clock } from '../../platform/clock';
import type { Sharing } from '../../platform/sharing';
import type { PictureOfView } from '../../platform/view_picture';
import type { WXManager } from '../../platform/wechat';
import { showToast } from '../../ui/toast';
import { OneAtATime } from './one_at_a_time';

interface Needs {
  weChat: WXManager;
  sharing: Sharing;
  pictureOfView: PictureOfView;
  clock: Clock;
}

const pixelRatio = 2;
const messages = { shared: 'shareSucceeded', failed: 'shareFailed', none: 'weChatMissing' } as const;

/** Sends a picture of the poster to WeChat. Where that is out of reach, the phone's share sheet opens, which has it too. */
export class PosterSharing {
  /** `<SharePoster>` puts itself here. */
  readonly poster: { current: HTMLElement | null } = { current: null };
  /** The poster's date */
  readonly madeAt: number;
  readonly #tasks = new OneAtATime();
  readonly isSharing = this.#tasks.isBusy;
  readonly #life = new AbortController();
  /** Kept, because browsers refuse to share five seconds after a tap: on a slow phone the second tap succeeds. */
  #picture: Blob | undefined;

  constructor(private readonly needs: Needs) {
    this.madeAt = needs.clock.now();
  }

  shareToFriend = () => this.#share((picture) => this.needs.weChat.shareImageToFriend(picture));
  shareToTimeline = () => this.#share((picture) => this.needs.weChat.shareImageToTimeline(picture));

  onClose() {
    this.#life.abort();
  }

  #share(send: (picture: Blob) => Promise<boolean>) {
    return this.#tasks.run(async () => {
      const picture = await this.#generateShareImage();
      if (this.#life.signal.aborted) return; // The person has gone on: no share sheet over another page.
      if (!picture) return showToast(translate('sharePictureFailed'));
      const outcome = (await this.needs.weChat.hasInstallWX())
        ? (await send(picture))
          ? 'shared'
          : 'failed'
        : await this.#openShareSheet(picture);
      if (outcome !== 'cancelled') showToast(translate(messages[outcome]));
    });
  }

  async #generateShareImage() {
    const { current: poster } = this.poster;
    if (poster) this.#picture ??= await this.needs.pictureOfView(poster, pixelRatio);
    return this.#picture;
  }

  #openShareSheet(picture: Blob) {
    const { sharing, clock } = this.needs;
    return sharing.openShareSheet(new File([picture], `share_${clock.now()}.png`, { type: 'image/png' }));
  }
}
