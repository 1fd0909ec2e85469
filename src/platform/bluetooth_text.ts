/** Bluetooth frames travel as hex text, two digits a byte: written in lower case, read in either. */

/** `little` puts the least significant byte first. */
export type ByteOrder = 'big' | 'little';

export function hexOfNumber(value: number, bytes: number, order: ByteOrder = 'big') {
  const hex = value.toString(16).padStart(bytes * 2, '0');
  if (hex.length > bytes * 2 || !/^[0-9a-f]*$/.test(hex)) throw new RangeError(`${value} doesn't fit ${bytes} bytes`);
  return order === 'big' ? hex : pairs(hex).reverse().join('');
}

export function numberOfHex(hex: string, order: ByteOrder = 'big') {
  if (!/^[0-9a-f]*$/i.test(hex)) throw new RangeError('Invalid hexadecimal value');
  return Number(`0x0${order === 'big' ? hex : pairs(hex).reverse().join('')}`);
}

/** The letters that the bytes stand for, such as those of a version. */
export const lettersOfHex = (hex: string) => String.fromCharCode(...pairs(hex).map((pair) => numberOfHex(pair)));

export const hexOfBytes = (bytes: Uint8Array) =>
  Array.from(bytes, (byte) => byte.toString(16).padStart(2, '0')).join('');

export const bytesOfHex = (hex: string) => Uint8Array.from(pairs(hex), (pair) => numberOfHex(pair));

function pairs(hex: string) {
  if (hex.length % 2) throw new RangeError(`Half a byte in ${hex}`);
  return hex.match(/../g) ?? [];
}

export const isBleMac = (text: string) => /^[0-9a-f]{2}(:[0-9a-f]{2}){5}$/i.test(text.trim());

/** Only long ones, written with dashes. */
export const isBleUuid = (text: string) => text.trim().length >= 32 && text.includes('-');
