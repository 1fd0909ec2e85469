export interface DetectorConfig {
  /** How many people are looked for in a camera picture. In a video it is always one. */
  maxPoses: number;
  minDetectionConfidence: number;
  minPresenceConfidence: number;
  minTrackingConfidence: number;
}

export interface DetectedPose {
  score: number;
  /** All 33, in the order of `poseLandmarkTypes`; x and y are parts of the picture's width and height. */
  landmarks: { x: number; y: number; z: number; visibility: number }[];
}

export interface Detection {
  poses: DetectedPose[];
  processingTimeMs: number;
  imageWidth: number;
  imageHeight: number;
}

/** In parts of the picture. */
export type Area = Pick<DOMRect, 'x' | 'y' | 'width' | 'height'>;

/**
 * Finds people in pictures. Camera and video are looked at apart, so that neither disturbs the other: in the camera's
 * pictures a person is followed from one to the next.
 */
export interface PoseDetector {
  initialize(config: DetectorConfig): Promise<void>;
  updateConfig(config: DetectorConfig): Promise<void>;
  /** Takes the picture over. Who is in the hidden area isn't found. */
  processFrame(frame: VideoFrame, hidden?: Area): Promise<Detection>;
  /** Nothing when the video has no picture there. */
  detectPoseAtVideoTime(videoPath: string, timeMs: number): Promise<Detection | undefined>;
  /** What is still under way fails. */
  dispose(): void;
}
