/** How the phone shows the page on top. */
export interface ScreenMode {
  /**
   * The newest wish counts. A phone that refuses keeps its own way, and the stage turns the page instead; at the next
   * touch the phone is asked again.
   */
  show(orientation: 'portrait' | 'landscape'): void;
  /** Calls back when the person has ended full screen by the phone's own gesture. Returns what ends it. */
  onLeft(listener: () => void): () => void;
}
