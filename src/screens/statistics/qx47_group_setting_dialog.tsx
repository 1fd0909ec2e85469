import { type Signal, useSignal } from '@preact/signals';
import { useContext } from 'preact/hooks';
import { translate, translateWithParams, type MessageKey } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import { KButton } from '../../ui/ko_button';
import { Surroundings } from '../../ui/surroundings';
import { SettingItemView } from '../shared/setting_item_view';
import { WorkoutSheet } from './workout_sheet';
import css from './qx47_dialogs.module.css';

interface QX47GroupSetting {
  groups: number;
  /** Repetitions in each group */
  reps: number;
  restSeconds: number;
}

declare module '../../platform/navigator' {
  interface RouteMap {
    QX47GroupSettingDialog: { in: QX47GroupSetting; out: QX47GroupSetting };
  }
}

interface Row {
  name: keyof QX47GroupSetting;
  label: MessageKey;
  question: MessageKey;
  amount: MessageKey;
  most: number;
}

const rows: readonly Row[] = [
  { name: 'groups', label: 'trainingGroups', question: 'setTrainingGroups', amount: 'groupsAmount', most: 8 },
  { name: 'reps', label: 'repsInGroup', question: 'setRepsInGroup', amount: 'repsAmount', most: 500 },
  { name: 'restSeconds', label: 'restTime', question: 'setRestTime', amount: 'secondsAmount', most: 180 },
];

export function QX47GroupSettingDialog({ route }: { route: Route<'QX47GroupSettingDialog'> }) {
  const setting = useSignal(route.arguments);
  return (
    <WorkoutSheet label={translate('groupSetting')}>
      <h2>{translate('groupSetting')}</h2>
      <div class={css.rows}>
        {rows.map((row) => (
          <Amount key={row.name} row={row} setting={setting} />
        ))}
      </div>
      <KButton.nomal width={328} height={115} radius={56} onClick={() => route.close(setting.value)}>
        {translate('comfirm')}
      </KButton.nomal>
    </WorkoutSheet>
  );
}

function Amount({ row, setting }: { row: Row; setting: Signal<QX47GroupSetting> }) {
  const { navigator } = useContext(Surroundings);
  const { name, label, question, amount, most } = row;
  const textOf = (count: number) => translateWithParams(amount, { count });
  const choose = async () => {
    const index = await navigator.push('KoSelectDialog', {
      title: translate(question),
      items: Array.from({ length: most }, (_, at) => textOf(at + 1)),
      index: setting.value[name] - 1,
    });
    if (index !== undefined) setting.value = { ...setting.value, [name]: index + 1 };
  };
  return <SettingItemView title={translate(label)} value={textOf(setting.value[name])} onClick={choose} />;
}
