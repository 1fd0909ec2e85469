/** Still pictures of any moment of a video, taken without moving the player that may be showing it. */
export interface VideoStills {
  /** The picture belongs to the caller, who closes it or hands it on. Nothing when the video has none there. */
  at(videoPath: string, timeMs: number): Promise<VideoFrame | undefined>;
}
