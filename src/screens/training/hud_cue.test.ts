import { expect, test } from 'vitest';
import type { HudContent } from './hud_content';
import { cueOf, displayedScore } from './hud_cue';

const nothing = { score: 0, combo: { count: 0, isMilestone: false } } as HudContent;
const alert = { name: '左膝', degrees: 18, text: '左膝再弯一点' };
const combo = { count: 5, isMilestone: true };
const all = { isUserMissing: true, isUserStill: true, alert, combo, statusHint: '正在计算' };

test.each<[string, Partial<HudContent>, ReturnType<typeof cueOf>]>([
  ['whoever can’t be seen is told first', all, { kind: 'prompt', text: '请回到镜头前，全身入镜' }],
  ['then what is wrong', { ...all, isUserMissing: false, isUserStill: false }, { kind: 'formCheck', alert }],
  ['then praise', { combo, statusHint: '正在计算' }, { kind: 'combo', combo }],
  ['one good moment is no row', { combo: { count: 1, isMilestone: false } }, undefined],
  ['what is waited for', { statusHint: '正在计算' }, { kind: 'hint', text: '正在计算' }],
  ['nothing is waited for once there is a score', { statusHint: '正在计算', score: 0.3 }, undefined],
  ['a rest is left in peace', { ...all, restSecondsLeft: 12 }, { kind: 'hint', text: '正在计算' }],
  ['a countdown, too', { ...all, secondsLeft: 3 }, undefined],
])('%s', (_, content, expected) => {
  expect(cueOf({ ...nothing, ...content })).toEqual(expected);
});

test.each([
  ['the first of two equals leads', [0.72, true, 0.72, true], 72],
  ['nobody who has left the picture does', [0.9, false, 0.4, true], 40],
  ['nobody is there', [0.9, false, 0.4, false], 0],
] as const)('%s', (_, [score, inFrame, other, isOther], expected) => {
  const player = { label: '', color: '' };
  const players = [
    { ...player, score, inFrame },
    { ...player, score: other, inFrame: isOther },
  ];
  expect(displayedScore({ score: 1, players })).toBe(expected);
});
