import { useContext } from 'preact/hooks';
import type { BaseDeiviceController } from '../../../devices/base_deivice_controller';
import { translate } from '../../../l10n/translate';
import { Surroundings } from '../../../ui/surroundings';
import { ItemBlueDataView } from './data_tiles';

/** Of the oldest pages, ab roller and fascia gun */
export function StatisticsButton({ device }: { device: BaseDeiviceController }) {
  const { navigator } = useContext(Surroundings);
  const { deviceCategory: deviceType } = device.deviceModel.value;
  return (
    <button type="button" onClick={() => navigator.push('/Statictics', { deviceType })}>
      <ItemBlueDataView title={translate('dataStatistcs')} />
    </button>
  );
}
