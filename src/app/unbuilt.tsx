import { UnbuiltView } from '../screens/shared/unbuilt_view';
import { CustomAppBar } from '../ui/custom_app_bar';
import css from './unbuilt.module.css';

export const Unbuilt = () => (
  <div class={css.unbuilt}>
    <CustomAppBar title="" />
    <UnbuiltView />
  </div>
);
