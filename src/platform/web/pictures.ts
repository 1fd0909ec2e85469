import { logError } from '../log';
import type { Pictures } from '../pictures';
import { encodePicture } from './encode_picture';

export const webPictures: Pictures = {
  pick: () =>
    new Promise((resolve) => {
      const input = document.createElement('input');
      const finish = () => {
        input.remove();
        resolve(input.files?.[0]);
      };
      input.type = 'file';
      input.accept = 'image/*';
      input.hidden = true;
      input.onchange = finish;
      input.oncancel = finish;
      document.body.append(input); // Outside the page it may be collected as garbage while the person still looks.
      input.click();
    }),

  async toJpeg(picture, quality, longestSidePx = 1280) {
    try {
      const bitmap = await createImageBitmap(picture);
      const scale = Math.min(1, longestSidePx / Math.max(bitmap.width, bitmap.height));
      const canvas = new OffscreenCanvas(Math.ceil(bitmap.width * scale), Math.ceil(bitmap.height * scale));
      const context = canvas.getContext('2d')!;
      context.fillStyle = 'white'; // What is transparent would turn black.
      context.fillRect(0, 0, canvas.width, canvas.height);
      context.drawImage(bitmap, 0, 0, canvas.width, canvas.height);
      bitmap.close();
      return await encodePicture(canvas, { type: 'image/jpeg', quality });
    } catch (error) {
      logError('picture', error);
      return undefined;
    }
  },
};
