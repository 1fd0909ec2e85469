import { beforeEach, expect, test, vi } from 'vitest';
import { FakeClock } from '../../platform/fake/clock';
import { FakeSharing } from '../../platform/fake/sharing';
import { FakeWeChat } from '../../platform/fake/wechat';
import { WXManager } from '../../platform/wechat';
import { showToast } from '../../ui/toast';
import { PosterSharing } from './poster_sharing';

vi.mock('../../ui/toast', () => ({ showToast: vi.fn() }));
const shownTexts = () => vi.mocked(showToast).mock.calls.flat();
beforeEach(() => void vi.mocked(showToast).mockClear());

interface Phone {
  hasWeChat?: boolean;
  sheet?: FakeSharing['sheet'];
  /** Nothing when it can't be drawn */
  picture?: Blob | null;
}

function open({ hasWeChat = false, sheet = 'shared', picture = new Blob(['png']) }: Phone = {}) {
  const phone = Object.assign(new FakeWeChat(), { isThere: hasWeChat });
  const sharing = Object.assign(new FakeSharing(), { sheet });
  const pictureOfView = vi.fn(async () => picture ?? undefined);
  const poster = new PosterSharing({ weChat: new WXManager(phone), sharing, pictureOfView, clock: new FakeClock() });
  poster.poster.current = {} as HTMLElement;
  return { poster, phone, sharing, pictureOfView };
}

test.each([
  ['in WeChat', { hasWeChat: true }, ['分享成功'], ['timeline']],
  ['an empty picture, which WeChat refuses', { hasWeChat: true, picture: new Blob() }, ['分享失败'], []],
  ['through the share sheet', {}, ['分享成功'], []],
  ['given up by the person', { sheet: 'cancelled' }, [], []],
  ['refused by the browser', { sheet: 'failed' }, ['分享失败'], []],
  ['without either', { sheet: 'none' }, ['未安装微信'], []],
  ['that could not be drawn', { hasWeChat: true, picture: null }, ['图片生成失败'], []],
] as const)('a poster %s', async (_, phoneIs, texts, scenes) => {
  const { poster, phone, pictureOfView } = open(phoneIs);
  await poster.shareToTimeline();
  expect([shownTexts(), phone.shared]).toEqual([texts, scenes]);
  expect(pictureOfView.mock.calls).toEqual([[poster.poster.current, 2]]);
  expect(poster.isSharing.value).toBe(false);
});

test('after a refusal the next tap has its picture at once', async () => {
  const { poster, sharing, pictureOfView } = open({ sheet: 'failed' });
  await poster.shareToFriend();
  sharing.sheet = 'shared';
  await poster.shareToFriend();
  expect([pictureOfView.mock.calls.length, sharing.shared.length]).toEqual([1, 1]);
});

test('a second tap makes no second picture, and none goes out once the sheet is closed', async () => {
  const { poster, sharing, pictureOfView } = open();
  const sent = Promise.all([poster.shareToFriend(), poster.shareToTimeline()]);
  expect(poster.isSharing.value).toBe(true);
  poster.onClose();
  await sent;
  expect([pictureOfView.mock.calls.length, sharing.shared, shownTexts()]).toEqual([1, [], []]);
});
