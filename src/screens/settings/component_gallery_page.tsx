import type { ComponentProps } from 'preact';
import { CustomAppBar } from '../../ui/custom_app_bar';
import { Gallery } from '../../ui/gallery';
import { TintedIcon } from '../../ui/tinted_icon';
import css from './component_gallery_page.module.css';
import { SharingSample } from './sharing_sample';
import { SharedGallery } from '../shared/shared_gallery';
import type { TestController } from './test_controller';

interface Props extends ComponentProps<typeof SharingSample> {
  test: TestController;
  screens: readonly string[];
  openScreen: (name: string) => void;
  upgrade: () => void;
  addSampleTrainings: () => void;
}

/** For developers: opened by its address, `/test`. */
export const ComponentGalleryPage = ({
  test,
  screens,
  openScreen,
  upgrade,
  addSampleTrainings,
  ...platform
}: Props) => (
  <div class={css.page}>
    <CustomAppBar title="TestView" centerTitle />
    <main class={css.body}>
      <button type="button" class={css.counter} onClick={test.run}>
        测试 {test.counter}
      </button>
      <a class={css.counter} href="/?devices=simulated">
        Simulated devices
      </a>
      <button type="button" class={css.counter} onClick={addSampleTrainings}>
        Add sample trainings
      </button>
      <nav class={css.screens} aria-label="Screens">
        {screens.map((name) => (
          <button key={name} type="button" onClick={() => openScreen(name)}>
            {name}
          </button>
        ))}
      </nav>
      <Gallery>
        <SharedGallery />
      </Gallery>
      <SharingSample {...platform} />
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
