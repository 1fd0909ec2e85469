import { laterFirst } from '../later';

const account = () => import('./account_pages');

export const loginRoutes = {
  '/index': { view: laterFirst(async () => (await import('./start_page')).Index) },
  '/login': { view: laterFirst(async () => (await import('./login_pages')).Login) },
  '/register': { view: laterFirst(async () => (await account()).Register) },
  '/resetPassword': { view: laterFirst(async () => (await account()).ResetPassword) },
  '/code_bind': { view: laterFirst(async () => (await account()).CodeBind) },
  '/pwd_bind': { view: laterFirst(async () => (await account()).PwdBind) },
  '/phone_bind': { view: laterFirst(async () => (await account()).PhoneBind) },
  '/auth_conflict': { view: laterFirst(async () => (await account()).AuthConflict) },
  '/auth_conflict_comfirm': { view: laterFirst(async () => (await account()).AuthConflictComfirm) },
  PrivacyPolicyDialog: {
    view: laterFirst(async () => (await import('../../ui/dialogs/privacy_policy_dialog')).PrivacyPolicyDialog),
    kind: 'sheet',
    refuses: ['outside', 'drag'],
  },
} as const;
