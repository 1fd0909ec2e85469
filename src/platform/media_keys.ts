/** The buttons outside the app that stop what plays and let it go on: on earphones, watches, and in the phone's notification. */
export interface MediaKeys {
  /** Until the returned end is called they do this. Without anyone who asks for them, they steer what was heard last. */
  take(keys: { pause: () => void; play: () => void }): () => void;
}
