import { CustomAppBar } from '../../ui/custom_app_bar';
import { Gallery } from '../../ui/gallery';
import { TintedIcon } from '../../ui/tinted_icon';
import { SharedGallery } from '../shared/shared_gallery';
import type { TestController } from './test_controller';
import css from './component_gallery_page.module.css';

interface Props {
  test: TestController;
  screens: readonly string[];
  openScreen: (name: string) => void;
  addSampleTrainings: () => void;
}

/** For developers: opened by its address, `/test`. */
export const ComponentGalleryPage = ({ test, screens, openScreen, addSampleTrainings }: Props) => (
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
    </main>
    <div class={css.floating}>
      <button type="button" aria-label="Delete" onClick={test.delete}>
        <TintedIcon name="ui_delete" />
      </button>
      <button type="button" aria-label="Restore" disabled>
        <TintedIcon name="ui_restore" />
      </button>
    </div>
  </div>
);
