import { UnbuiltView } from '../screens/shared/unbuilt_view';
import { CustomAppBar } from '../ui/custom_app_bar';

export const Unbuilt = () => (
  <>
    <CustomAppBar title="" />
    <UnbuiltView />
  </>
);
