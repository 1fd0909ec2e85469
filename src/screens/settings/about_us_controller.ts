import type { UpdateOffer } from '../shared/update_offer';

export class AboutUsController {
  readonly #life = new AbortController();

  constructor(
    /** Of the running app */
    readonly version: string,
    private readonly newVersions: Pick<UpdateOffer, 'check'>,
  ) {}

  onClose() {
    this.#life.abort();
  }

  upgrade = () => this.newVersions.check(this.#life.signal);
}
