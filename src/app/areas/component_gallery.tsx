import { ComponentGalleryPage } from '../../screens/settings/component_gallery_page';
import { TestController } from '../../screens/settings/test_controller';
import { showToast } from '../../ui/toast';
import { routeSamples, screenNames } from '../route_samples';
import { services } from '../services';
import { useController } from '../use_controller';

export function ComponentGallery() {
  const { storage, user } = services;
  const test = useController(() => {
    user.init(); // This page opens without the start page, which does that else.
    return new TestController(storage);
  });
  const addSampleTrainings = async () => {
    await (await import('../sample_trainings')).addSampleTrainings();
    showToast('Added');
  };
  const openScreen = (name: string) => {
    // Name and arguments come out of one typed table, which TypeScript can't follow here.
    const open = services.navigator.push as (name: string, ...args: unknown[]) => unknown;
    void open.call(services.navigator, name, routeSamples[name as keyof typeof routeSamples]);
  };
  return (
    <ComponentGalleryPage
      test={test}
      screens={screenNames}
      openScreen={openScreen}
      addSampleTrainings={addSampleTrainings}
    />
  );
}
