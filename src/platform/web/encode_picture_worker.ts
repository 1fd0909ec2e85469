export interface Order {
  picture: ImageBitmap;
  options: ImageEncodeOptions;
}

self.onmessage = async ({ data: { picture, options } }: MessageEvent<Order>) => {
  const canvas = new OffscreenCanvas(picture.width, picture.height);
  canvas.getContext('bitmaprenderer')!.transferFromImageBitmap(picture);
  postMessage(await canvas.convertToBlob(options).catch(() => undefined));
};
