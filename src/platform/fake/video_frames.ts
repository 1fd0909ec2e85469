/** Pictures without pixels that tell how many of them are still open: a few forgotten ones stop a real camera. */
export class FakeVideoFrames {
  open = 0;

  make(displayWidth = 480, displayHeight = 640): VideoFrame {
    this.open++;
    let isOpen = true;
    const frame = {
      displayWidth,
      displayHeight,
      clone: () => this.make(displayWidth, displayHeight),
      close: () => {
        if (isOpen) this.open--;
        isOpen = false;
      },
    };
    return frame as VideoFrame;
  }
}
