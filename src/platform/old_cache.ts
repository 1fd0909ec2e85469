/** What the app's previous version left on the phone. */
export interface OldCache {
  init(options: { cacheName: string }): Promise<string | null>;
  get(options: { key: string }): Promise<string | null>;
}
