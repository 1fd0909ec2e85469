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
import { services } from '../services';
import { useController } from '../use_controller';

export function Register() {
  const { accountNet, user, navigator } = services;
  const register = useController(() => new RegisterController(accountNet, user, navigator, webClock));
  return <RegisterPage register={register} />;
}

export function ResetPassword({ route }: RouteProps<'/resetPassword'>) {
  const reset = useController(() => new ResetPasswordController(services.accountNet, route, webClock));
  return <ResetPasswordPage reset={reset} />;
}

export function PhoneBind({ route }: RouteProps<'/phone_bind'>) {
  const { accountNet, user, navigator } = services;
  const binding = useController(() => new PhoneBindController(accountNet, user, navigator, route, webClock));
  return <PhoneBindPage binding={binding} />;
}

export function CodeBind({ route }: RouteProps<'/code_bind'>) {
  const { accountNet, user, navigator } = services;
  const binding = useController(() => new CodeBindController(accountNet, user, navigator, route, webClock));
  return <CodeBindPage binding={binding} />;
}

export function PwdBind({ route }: RouteProps<'/pwd_bind'>) {
  const { accountNet, user, navigator } = services;
  const binding = useController(() => new PwdBindController(accountNet, user, navigator, route));
  return <PwdBindPage binding={binding} />;
}

export function AuthConflict({ route }: RouteProps<'/auth_conflict'>) {
  const { user, navigator } = services;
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
  const { accountNet, user, navigator } = services;
  const comfirm = useController(() => new AuthConflictComfirmController(accountNet, user, navigator, route.arguments));
  return (
    <AuthConflictComfirmPage conflict={route.arguments} comfirm={comfirm} user={user} onCancel={() => route.close()} />
  );
}
