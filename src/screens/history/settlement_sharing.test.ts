import { beforeEach, expect, test, vi } from 'vitest';
import { FakeClock } from '../../platform/fake/clock';
import { FakeHistory } from '../../platform/fake/history';
import { FakeSharing } from '../../platform/fake/sharing';
import { Navigator, type Route } from '../../platform/navigator';
import { showToast } from '../../ui/toast';
import { SettlementSharing } from './settlement_sharing';

vi.mock('../../ui/toast', () => ({ showToast: vi.fn() }));
const shownTexts = () => vi.mocked(showToast).mock.calls.flat();
beforeEach(() => void vi.mocked(showToast).mockClear());

const link = 'https://example.com/report';

function open(sharingIs: Partial<FakeSharing> = {}) {
  const clock = new FakeClock();
  const navigator = new Navigator(new FakeHistory(), { ReportLinkDialog: { kind: 'dialog' } });
  void navigator.push('/main-page');
  const sharing = Object.assign(new FakeSharing(), sharingIs);
  const settlement = new SettlementSharing({
    link: { claim: async () => ({ link }) },
    sharing,
    pictureOfView: async () => new Blob(),
    navigator,
    clock,
  });
  settlement.poster.current = {} as HTMLElement;
  const dialog = () => navigator.top.value as Route<'ReportLinkDialog'>;
  return { settlement, sharing, clock, dialog };
}

const refused = ['操作失败，请重试'];

test.each([
  ['savePoster', {}, ['已保存到相册']],
  ['savePoster', { isRefusing: true }, refused],
  ['sharePoster', {}, []],
  ['sharePoster', { sheet: 'cancelled' }, []],
  ['sharePoster', { sheet: 'none' }, ['已保存到相册']],
  ['sharePoster', { sheet: 'none', isRefusing: true }, refused],
] as const)('people hear what became of their poster: %s %o', async (way, sharingIs, expected) => {
  const { settlement, clock } = open(sharingIs);
  const done = settlement[way]();
  await clock.advance(0);
  await done;
  expect(shownTexts()).toEqual(expected);
});

test.each([
  ['copy', {}, ['链接已复制']],
  ['copy', { isRefusing: true }, refused],
  ['share', {}, []],
  ['share', { sheet: 'none' }, ['链接已复制']],
  [undefined, {}, []],
] as const)('people hear what became of their link: %s %o', async (way, sharingIs, expected) => {
  const { settlement, clock, dialog } = open(sharingIs);
  const done = settlement.shareLink();
  await clock.advance(0);
  expect(dialog().arguments).toEqual({ link });
  dialog().close(way);
  await done;
  await clock.advance(0);
  expect(shownTexts()).toEqual(expected);
});

test('one thing goes out at a time, also while the link is shown', async () => {
  const { settlement, sharing, clock, dialog } = open();
  void settlement.savePoster();
  void settlement.savePoster();
  await clock.advance(0);
  void settlement.shareLink();
  await clock.advance(0);
  void settlement.sharePoster();
  await clock.advance(0);
  expect([sharing.saved, sharing.shared]).toEqual([[`tarvex_report_${clock.now()}`], []]);

  dialog().close();
  await clock.advance(0);
  void settlement.sharePoster();
  await clock.advance(0);
  expect(sharing.shared).toEqual([expect.objectContaining({ name: `tarvex_report_${clock.now()}.png` })]);
});

test('a poster that could not be drawn is neither saved nor called saved', async () => {
  const { settlement, sharing, clock } = open();
  settlement.poster.current = null;
  void settlement.savePoster();
  await clock.advance(0);
  expect([sharing.saved, shownTexts(), settlement.isBusy.value]).toEqual([[], ['生成海报失败'], false]);
});

test('a poster that was not finished when the page closed goes nowhere', async () => {
  const { settlement, sharing, clock } = open();
  const done = settlement.savePoster();
  settlement.onClose();
  await clock.advance(0);
  await done;
  expect([sharing.saved, shownTexts()]).toEqual([[], []]);
});
