import { AccountNet } from '../../backend/account_net';
import { RestClient } from '../../backend/rest_client';
import { Navigator } from '../../platform/navigator';
import { webClock } from '../../platform/web/clock';
import type { RouteProps } from '../../platform/web/stage';
import { AuthConflictComfirmController } from '../../screens/login/auth_conflict_comfirm_controller';
import { AuthConflictComfirmPage } from '../../screens/login/auth_conflict_comfirm_page';
import { AuthConflictPage } from '../../screens/login/auth_conflict_page';
import { CodeBindController } from '../../screens/login/code_bind_controller';
import { CodeBindPage, PwdBindPage } from '../../screens/login/extra_bind_pages';
import { PhoneBindController } from '../../screens/login/phone_bind_controller';
import { PhoneBindPage } from '../../screens/login/phone_bind_page';
import { PwdBindController } from '../../screens/login/pwd_bind_controller';
import { RegisterController } from '../../screens/login/register_controller';
import { RegisterPage } from '../../screens/login/register_page';
import { ResetPasswordController } from '../../screens/login/reset_password_controller';
import { ResetPasswordPage } from '../../screens/login/reset_password_page';
import { UserStore } from '../../stores/user_store';
import { registry } from '../start_up';
import { useController } from '../use_controller';

const found = () => ({
  net: new AccountNet(registry.find(RestClient)),
  user: registry.find(UserStore),
  navigator: registry.find(Navigator),
});

export function Register({ route }: RouteProps<'/register'>) {
  const register = useController(route, () => {
    const { net, user, navigator } = found();
    return new RegisterController(net, user, navigator, webClock);
  });
  return <RegisterPage register={register} />;
}

export function ResetPassword({ route }: RouteProps<'/resetPassword'>) {
  const reset = useController(route, () => new ResetPasswordController(found().net, route, webClock));
  return <ResetPasswordPage reset={reset} />;
}

export function PhoneBind({ route }: RouteProps<'/phone_bind'>) {
  const binding = useController(route, () => {
    const { net, user, navigator } = found();
    return new PhoneBindController(net, user, navigator, route, webClock);
  });
  return <PhoneBindPage binding={binding} />;
}

export function CodeBind({ route }: RouteProps<'/code_bind'>) {
  const binding = useController(route, () => {
    const { net, user, navigator } = found();
    return new CodeBindController(net, user, navigator, route, webClock);
  });
  return <CodeBindPage binding={binding} />;
}

export function PwdBind({ route }: RouteProps<'/pwd_bind'>) {
  const binding = useController(route, () => {
    const { net, user, navigator } = found();
    return new PwdBindController(net, user, navigator, route);
  });
  return <PwdBindPage binding={binding} />;
}

export function AuthConflict({ route }: RouteProps<'/auth_conflict'>) {
  const { user, navigator } = found();
  return (
    <AuthConflictPage
      conflict={route.arguments}
      user={user}
      onContinue={() => navigator.push('/auth_conflict_comfirm', route.arguments)}
      onCancel={() => route.close()}
    />
  );
}

export function AuthConflictComfirm({ route }: RouteProps<'/auth_conflict_comfirm'>) {
  const { net, user, navigator } = found();
  const comfirm = useController(route, () => new AuthConflictComfirmController(net, user, navigator, route.arguments));
  return (
    <AuthConflictComfirmPage conflict={route.arguments} comfirm={comfirm} user={user} onCancel={() => route.close()} />
  );
}
