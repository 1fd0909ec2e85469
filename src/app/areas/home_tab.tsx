import type { HomeController } from '../../screens/main/home_controller';
import { HomeView } from '../../screens/main/home_view';
import { services } from '../services';

export const HomeTab = ({ home }: { home: HomeController }) => <HomeView home={home} user={services.user} />;
