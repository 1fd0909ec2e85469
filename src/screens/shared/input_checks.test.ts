import { expect, test } from 'vitest';
import { checkPhone, checkPwd, checkRepeatPwd, checkSymbol } from './input_checks';

const repeats = (password: string) => checkRepeatPwd(password, password);

test.each([
  [checkPhone, ['13800138000', '19912345678'], ['12800138000', '138001380001', '138 0138000', '']],
  [checkPwd, ['abc_12', 'ABCDEFGHIJKLMNOP'], ['abc12', 'ABCDEFGHIJKLMNOPQ', 'abc-123', '密码密码密码']],
  [repeats, ['abc_12', 'abc-12'], ['abc', 'ABCDEFGHIJKLMNOPQ']],
  [checkSymbol, ['', '阿哲 A-1?', 'Lan_2'], ['Lan!', 'Lan\n', '😀']],
])('%o', (check, good, bad) => {
  expect([good.filter((text) => !check(text)), bad.filter(check)]).toEqual([[], []]);
});
