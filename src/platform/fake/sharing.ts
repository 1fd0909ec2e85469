import type { Sharing } from '../sharing';

/** Keeps what was shared, saved and copied. */
export class FakeSharing implements Sharing {
  /** How the share sheet ends; `none` on a phone without one. */
  sheet: 'shared' | 'cancelled' | 'none' = 'shared';
  /** Saving and copying are refused. */
  isRefusing = false;
  readonly shared: (File | string)[] = [];
  readonly saved: string[] = [];
  readonly copied: string[] = [];

  async shareFile(file: File) {
    if (this.sheet === 'none') return this.#keep(this.saved, file.name) ? ('saved' as const) : ('failed' as const);
    if (this.sheet === 'shared') this.shared.push(file);
    return this.sheet;
  }

  async shareText(text: string) {
    if (this.sheet === 'none') return this.#keep(this.copied, text) ? ('copied' as const) : ('failed' as const);
    if (this.sheet === 'shared') this.shared.push(text);
    return this.sheet;
  }

  savePicture = async (_: Blob, name: string) => this.#keep(this.saved, name);
  copyText = async (text: string) => this.#keep(this.copied, text);

  #keep(list: string[], thing: string) {
    if (!this.isRefusing) list.push(thing);
    return !this.isRefusing;
  }
}
