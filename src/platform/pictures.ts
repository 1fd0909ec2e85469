export interface Pictures {
  /** Lets the person choose one of their pictures; undefined when they don't. */
  pick(): Promise<Blob | undefined>;
  /**
   * Quality from 0 to 1; larger pictures are made smaller. Undefined when the picture can't be read. A frame stays the
   * caller's, who closes it.
   */
  toJpeg(picture: Blob | VideoFrame, quality: number, longestSidePx?: number): Promise<Blob | undefined>;
}
