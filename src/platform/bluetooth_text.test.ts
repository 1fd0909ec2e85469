import { expect, test } from 'vitest';
import { hexOfNumber, isBleMac, isBleUuid, lettersOfHex, numberOfHex, type ByteOrder } from './bluetooth_text';

test.each<[number, number, ByteOrder, string]>([
  [0, 1, 'big', '00'],
  [1, 2, 'little', '0100'],
  [0x1ab, 4, 'big', '000001ab'],
  [0x1ab, 4, 'little', 'ab010000'],
  [0xffffffff, 4, 'little', 'ffffffff'],
])('%i in %i bytes, %s end first, is %s', (value, bytes, order, hex) => {
  expect(hexOfNumber(value, bytes, order)).toBe(hex);
  expect(numberOfHex(hex.toUpperCase(), order)).toBe(value);
});

test('what has no place in a frame is our own mistake', () => {
  expect(() => hexOfNumber(256, 1)).toThrow(RangeError);
  expect(() => hexOfNumber(-1, 1)).toThrow(RangeError);
  expect(() => numberOfHex('0g')).toThrow('Invalid hexadecimal value');
  expect(() => numberOfHex('123', 'little')).toThrow(RangeError);
  expect(numberOfHex('')).toBe(0);
});

test('letters, addresses and identifiers', () => {
  expect(lettersOfHex('48693132')).toBe('Hi12');
  expect([' AA:bb:01:02:03:04 ', 'AA-BB-01-02-03-04'].map(isBleMac)).toEqual([true, false]);
  expect(['0000ffb0-0000-1000-8000-00805f9b34fb', 'ffb0'].map(isBleUuid)).toEqual([true, false]);
});
