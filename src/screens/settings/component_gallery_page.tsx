import { useContext } from 'preact/hooks';
import { translateText, type MessageKey } from '../../l10n/translate';
import type { Navigator } from '../../platform/navigator';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { Gallery } from '../../ui/gallery';
import { Surroundings } from '../../ui/surroundings';
import { TintedIcon } from '../../ui/tinted_icon';
import type { TestController } from './test_controller';
import css from './component_gallery_page.module.css';

/** For developers: opened by its address, `/test`. */
export const ComponentGalleryPage = ({ test, upgrade }: { test: TestController; upgrade: () => void }) => (
  <div class={css.page}>
    <CustomAppBar title="TestView" centerTitle />
    <main class={css.body}>
      <button type="button" class={css.counter} onClick={test.run}>
        测试 {test.counter}
      </button>
      <UnreachedScreens />
      <Gallery />
    </main>
    <div class={css.floating}>
      <button type="button" aria-label="Delete" onClick={test.delete}>
        <TintedIcon name="ui_delete" />
      </button>
      <button type="button" aria-label="Restore" disabled>
        <TintedIcon name="ui_restore" />
      </button>
      <button type="button" aria-label="Upgrade" onClick={upgrade}>
        <TintedIcon name="ui_system_update" />
      </button>
    </div>
  </div>
);

/** Screens to which none of the others leads yet. Binding a phone number needs someone signed in. */
const unreached: Partial<Record<MessageKey, (navigator: Navigator) => unknown>> = {
  posture: (navigator) => navigator.push('/posture_baseline'),
  register: (navigator) => navigator.push('/register'),
  resetPassword: (navigator) => navigator.push('/resetPassword', { phone: '13800138000' }),
  bindPhone: (navigator) => navigator.push('/phone_bind', { type: 'login' }),
  bindByCode: (navigator) => navigator.push('/code_bind', { extra: '' }),
};

function UnreachedScreens() {
  const { navigator } = useContext(Surroundings);
  return (
    <nav class={css.screens}>
      {Object.entries(unreached).map(([title, open]) => (
        <button key={title} type="button" onClick={() => open(navigator)}>
          {translateText(title)}
        </button>
      ))}
    </nav>
  );
}
