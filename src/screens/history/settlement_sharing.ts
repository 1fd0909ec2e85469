import { signal } from '@preact/signals';
import { translate, translateWithParams } from '../../l10n/translate';
import type { Clock } from '../../platform/clock';
import type { Navigator } from '../../platform/navigator';
import type { Sharing } from '../../platform/sharing';
import type { PictureOfView } from '../../platform/view_picture';
import { showToast } from '../../ui/toast';
import { OneAtATime } from '../shared/one_at_a_time';
import { PosterChoices } from './poster_choices';
import type { ReportLink } from './report_link';

interface Needs {
  link: Pick<ReportLink, 'claim'>;
  sharing: Sharing;
  pictureOfView: PictureOfView;
  navigator: Navigator;
  clock: Clock;
}

/** The ways in which a settlement leaves the phone: as a poster or as a link, one at a time. */
export class SettlementSharing {
  readonly choices = new PosterChoices();
  /** The poster is there only while its picture is taken. */
  readonly isPosterThere = signal(false);
  readonly poster: { current: HTMLElement | null } = { current: null };
  readonly #tasks = new OneAtATime();
  readonly isBusy = this.#tasks.isBusy;
  readonly #life = new AbortController();

  constructor(private readonly needs: Needs) {}

  savePoster = () =>
    this.#withPoster(async (picture, name) => {
      const isSaved = await this.needs.sharing.savePicture(picture, name);
      showToast(translate(isSaved ? 'posterSaved' : 'sharingFailed'));
    });

  sharePoster = () =>
    this.#withPoster(async (picture, name) => {
      const outcome = await this.needs.sharing.shareFile(new File([picture], `${name}.png`, { type: 'image/png' }));
      if (outcome === 'saved') showToast(translate('posterSaved'));
      if (outcome === 'failed') showToast(translate('sharingFailed'));
    });

  shareLink = () =>
    this.#tasks.run(async () => {
      const claimed = await this.needs.link.claim();
      if (this.#life.signal.aborted) return;
      if ('problem' in claimed) {
        showToast(translate(claimed.problem));
        return;
      }
      const { link } = claimed;
      const way = await this.needs.navigator.push('ReportLinkDialog', { link });
      if (way) void this.#send(link, way); // The buttons are free again once the dialog is closed.
    });

  onClose() {
    this.#life.abort();
  }

  async #send(link: string, way: 'copy' | 'share') {
    const { sharing } = this.needs;
    const outcome =
      way === 'share'
        ? await sharing.shareText(translateWithParams('reportLinkText', { link }))
        : (await sharing.copyText(link)) && 'copied';
    if (outcome === 'copied') showToast(translate('reportLinkCopied'));
    if (!outcome || outcome === 'failed') showToast(translate('sharingFailed'));
  }

  #withPoster(task: (picture: Blob, name: string) => Promise<void>) {
    return this.#tasks.run(async () => {
      const picture = await this.#drawPoster();
      if (this.#life.signal.aborted) return; // Perhaps by a logout: the next person gets no poster of the last.
      // Each has a name of its own: phones ask before they save a second file under the same one.
      if (picture) await task(picture, `tarvex_report_${this.needs.clock.now()}`);
      else showToast(translate('posterFailed'));
    });
  }

  async #drawPoster() {
    this.isPosterThere.value = true;
    await this.needs.clock.nextFrame();
    const picture = this.poster.current ? await this.needs.pictureOfView(this.poster.current, 3) : undefined;
    this.isPosterThere.value = false;
    return picture;
  }
}
