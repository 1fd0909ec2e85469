import type { LoginResponse } from '../../backend/login_response';
import { dp } from '../../ui/dp';
import { ImageFromUrl } from '../../ui/image_from_url';
import css from './user_avatar.module.css';

interface Props {
  of: Pick<LoginResponse, 'avatar' | 'sex'> | null;
  /** Design pixels. */
  size: number;
}

export function UserAvatar({ of, size }: Props) {
  const standIn = `asset://assets/img/setting_${of?.sex === '男' ? 'male' : 'female'}.png`;
  return (
    <span class={css.avatar} style={{ width: dp(size) }}>
      <ImageFromUrl address={of?.avatar || standIn} fit="cover" />
    </span>
  );
}
