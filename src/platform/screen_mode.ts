/** How the phone shows the page on top. */
export interface ScreenMode {
  /** The newest wish counts; a phone that refuses keeps its own way, and the stage turns the page instead. */
  show(orientation: 'portrait' | 'landscape'): void;
}
