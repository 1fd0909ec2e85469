import type { UpdateOffer } from '../shared/update_offer';

export class AboutUsController {
  readonly #life = new AbortController();

  constructor(
    /** Of the running app */
    readonly version: string,
    private readonly offer: Pick<UpdateOffer, 'check'>,
    /** Web pages renew themselves; this makes them look right now. */
    private readonly renew: () => unknown,
  ) {}

  onClose() {
    this.#life.abort();
  }

  upgrade = () => {
    this.renew();
    return this.offer.check(this.#life.signal);
  };
}
