export interface Pictures {
  /** Lets the person choose one of their pictures; undefined when they don't. */
  pick(): Promise<Blob | undefined>;
  /** Quality from 0 to 1. Undefined when the picture can't be read. */
  toJpeg(picture: Blob, quality: number): Promise<Blob | undefined>;
}
