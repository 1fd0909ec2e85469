import { KoBottomComfirmDialog } from './ko_bottom_comfirm_dialog';
import { KoComfirmDialog } from './ko_comfirm_dialog';
import { KoInputDialog } from './ko_input_dialog';
import { KoSelectDialog } from './ko_select_dialog';
import { KoSelectDialog2 } from './ko_select_dialog2';
import { KoSelectDialog3 } from './ko_select_dialog3';
import { KoToggleComfirmDialog } from './ko_toggle_comfirm_dialog';
import { KoWaitDialog } from './ko_wait_dialog';

/** The app's standard dialogs, each opened under its own name. */
export const dialogRoutes = {
  KoBottomComfirmDialog: { view: KoBottomComfirmDialog, kind: 'sheet', refuses: ['outside'] },
  KoComfirmDialog: { view: KoComfirmDialog, kind: 'dialog', refuses: ['outside'] },
  KoInputDialog: { view: KoInputDialog, kind: 'dialog', refuses: ['outside'] },
  KoToggleComfirmDialog: { view: KoToggleComfirmDialog, kind: 'sheet', refuses: ['outside', 'drag'] },
  KoSelectDialog: { view: KoSelectDialog, kind: 'sheet', refuses: ['outside', 'drag'] },
  KoSelectDialog2: { view: KoSelectDialog2, kind: 'sheet' },
  KoSelectDialog3: { view: KoSelectDialog3, kind: 'sheet', refuses: ['outside'] },
  KoWaitDialog: { view: KoWaitDialog, kind: 'dialog', refuses: ['outside', 'back'] },
} as const;
