import type { Sharing } from '../sharing';

/** Keeps what was shared, saved and copied. */
export class FakeSharing implements Sharing {
  /** How the share sheet ends; `none` on a phone without one. */
  sheet: 'shared' | 'cancelled' | 'failed' | 'none' = 'shared';
  /** Saving and copying are refused. */
  isRefusing = false;
  readonly shared: (File | string)[] = [];
  readonly saved: string[] = [];
  readonly copied: string[] = [];

  async shareFile(file: File) {
    const outcome = await this.openShareSheet(file);
    if (outcome === 'shared' || outcome === 'cancelled') return outcome;
    return this.#keep(this.saved, file.name) ? 'saved' : 'failed';
  }

  async openShareSheet(content: File | string) {
    if (this.sheet === 'shared') this.shared.push(content);
    return this.sheet;
  }

  async shareText(text: string) {
    const outcome = await this.openShareSheet(text);
    if (outcome === 'shared' || outcome === 'cancelled') return outcome;
    return this.#keep(this.copied, text) ? 'copied' : 'failed';
  }

  savePicture = async (_: Blob, name: string) => this.#keep(this.saved, name);
  copyText = async (text: string) => this.#keep(this.copied, text);

  #keep(list: string[], thing: string) {
    if (!this.isRefusing) list.push(thing);
    return !this.isRefusing;
  }
}
