import { expect, test } from 'vitest';
import { explanationLines } from './course_explanation';

test.each([
  ['1. 热身\r\n2、深蹲\n\n10.拉伸', ['热身', '深蹲', '拉伸']],
  ['· 收紧核心\n•呼气\n- 2. 吸气', ['收紧核心', '呼气', '2. 吸气']],
  ['30秒热身\n1.5米的空地\n- 30秒平板支撑\n4、20次深蹲', ['30秒热身', '1.5米的空地', '30秒平板支撑', '20次深蹲']],
  ['  \n1.\n•', []],
])('%j becomes %j', (text, lines) => {
  expect(explanationLines(text)).toEqual(lines);
});
