import { translate, translateWithParams } from '../l10n/translate';

const kilobyte = 1024;
const megabyte = kilobyte ** 2;

/** Both texts wait for the first whole second: before that they would jump about. */
export function speedText(receivedBytes: number, elapsedMs: number) {
  if (elapsedMs < 1000) return '0 B/s';
  const speed = Math.trunc((receivedBytes * 1000) / elapsedMs);
  if (speed < kilobyte) return `${speed} B/s`;
  return speed < megabyte ? `${(speed / kilobyte).toFixed(1)} KB/s` : `${(speed / megabyte).toFixed(1)} MB/s`;
}

export function remainingText(receivedBytes: number, totalBytes: number, elapsedMs: number) {
  const elapsedSeconds = Math.trunc(elapsedMs / 1000);
  if (totalBytes <= 0 || receivedBytes <= 0 || elapsedSeconds === 0) return translate('calculating');
  const seconds = Math.ceil((totalBytes - receivedBytes) / (receivedBytes / elapsedSeconds));
  if (seconds < 60) return translateWithParams('secondsLeft', { count: seconds });
  if (seconds < 3600) return translateWithParams('minutesLeft', { count: Math.ceil(seconds / 60) });
  return translateWithParams('hoursLeft', { count: Math.ceil(seconds / 3600) });
}
