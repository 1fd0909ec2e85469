import { translate } from '../../l10n/translate';
import type { WXManager } from '../../platform/wechat';
import { showToast } from '../../ui/toast';

/** Asks for the code that proves the person's WeChat identity. Where there is none, they are told why. */
export async function weChatCode(weChat: Pick<WXManager, 'auth'>, life: AbortSignal): Promise<string | undefined> {
  const answer = await weChat.auth(life);
  if (typeof answer === 'object') return answer.code;
  if (answer === 'notInstalled') showToast(translate('weChatMissing'));
  if (answer === 'declined') showToast(translate('weChatDeclined'));
  return undefined;
}
