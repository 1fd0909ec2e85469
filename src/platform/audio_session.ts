/** How the phone treats what we say beside all other sound. */
export interface AudioSession {
  /**
   * Has speech come out of the loudspeaker: softly mixed into the sound of a video, or with the sound of other apps
   * turned down. Never fails: the line is then played as things stand.
   */
  ensurePlaybackOnSpeaker(options: { softForVideoMix: boolean }): Promise<void>;
  /** Lets other apps be as loud as before. */
  release(): Promise<void>;
}
