import { logError } from '../log';
import type { Sharing } from '../sharing';

/** Only then may the address of a download go: the browser may still be asking where to put it. */
const downloadMs = 60_000;

export const webSharing: Sharing = {
  async shareFile(file) {
    const outcome = await openShareSheet({ files: [file] });
    if (outcome === 'shared' || outcome === 'cancelled') return outcome;
    return download(file, file.name) ? 'saved' : 'failed';
  },

  openShareSheet: (file) => openShareSheet({ files: [file] }),

  async shareText(text) {
    const outcome = await openShareSheet({ text });
    if (outcome === 'shared' || outcome === 'cancelled') return outcome;
    return (await webSharing.copyText(text)) ? 'copied' : 'failed';
  },

  savePicture: async (picture, name) => download(picture, `${name}.${picture.type === 'image/jpeg' ? 'jpg' : 'png'}`),

  async copyText(text) {
    try {
      await navigator.clipboard.writeText(text);
      return true;
    } catch (error) {
      logError('clipboard', error);
      return false;
    }
  },
};

async function openShareSheet(content: ShareData): Promise<'shared' | 'cancelled' | 'failed' | 'none'> {
  if (!navigator.canShare?.(content)) return 'none';
  try {
    await navigator.share(content);
    return 'shared';
  } catch (error) {
    if (error instanceof DOMException && error.name === 'AbortError') return 'cancelled';
    logError('share sheet', error); // Refused, for one, when the last touch is more than five seconds ago.
    return 'failed';
  }
}

function download(content: Blob, name: string) {
  try {
    const link = document.createElement('a');
    link.href = URL.createObjectURL(content);
    link.download = name;
    link.click();
    setTimeout(() => URL.revokeObjectURL(link.href), downloadMs);
    return true;
  } catch (error) {
    logError('download', error);
    return false;
  }
}
