import { useContext } from 'preact/hooks';
import type { Navigator } from '../../platform/navigator';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { Gallery } from '../../ui/gallery';
import { Surroundings } from '../../ui/surroundings';
import { TintedIcon } from '../../ui/tinted_icon';
import type { TestController } from './test_controller';
import css from './test_page.module.css';

/** For developers: opened by its address, `/test`. */
export const TestPage = ({ test, upgrade }: { test: TestController; upgrade: () => void }) => (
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

/** Screens to which none of the others leads yet. */
const unreached: Record<string, (navigator: Navigator) => void> = {
  体态初测: (navigator) => void navigator.push('/posture_baseline'),
};

function UnreachedScreens() {
  const { navigator } = useContext(Surroundings);
  return (
    <nav class={css.screens}>
      {Object.entries(unreached).map(([name, open]) => (
        <button key={name} type="button" onClick={() => open(navigator)}>
          {name}
        </button>
      ))}
    </nav>
  );
}
