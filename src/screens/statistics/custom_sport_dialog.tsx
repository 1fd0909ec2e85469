import type { DeviceModel } from '../../backend/device_model';
import { nameOf } from '../../devices/device_texts';
import * as KoDateTimeUtil from '../../l10n/ko_date_time_util';
import { translate } from '../../l10n/translate';
import type { Route } from '../../platform/navigator';
import { roundHalfAway } from '../../platform/rounding';
import { KButton } from '../../ui/ko_button';
import { TintedIcon } from '../../ui/tinted_icon';
import type { PosterSharing } from '../shared/poster_sharing';
import { PosterPanel, SharePoster } from '../shared/share_poster';
import { ShareTiles } from '../shared/share_tiles';
import { WorkoutSheet } from './workout_sheet';
import css from './custom_sport_dialog.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    /** Seconds, and repetitions a minute */
    CustomSportDialog: {
      in: { count: number; time: number; kcal: number; averageSpeed: number; device?: DeviceModel };
    };
  }
}

interface Props {
  route: Route<'CustomSportDialog'>;
  sharing: PosterSharing;
}

/** How a workout with a device went, as a poster for others to see */
export function CustomSportDialog({ route, sharing }: Props) {
  const { count, time, kcal, averageSpeed, device } = route.arguments;
  const icon = device?.localDeviceState.icon;
  return (
    <WorkoutSheet label={translate('thisSportReport')}>
      <SharePoster
        sharing={sharing}
        class={css.poster}
        picture={icon && `asset://${icon}`}
        device={device ? nameOf(device) : ''}
      >
        <p class={css.count}>
          <strong>{count}</strong> {translate('times')}
        </p>
        <p class={css.caption}>{translate('currentData')}</p>
        <PosterPanel>
          <p>
            <TintedIcon name="sports_duration" size={50} class={css.icon ?? ''} />
            <b>{KoDateTimeUtil.format(time)}</b>
            {translate('runtime')}
          </p>
          <p>
            <TintedIcon name="calories" size={50} class={css.icon ?? ''} />
            <b>{kcal.toFixed(1)}</b>
            kcal
          </p>
          <p>
            <TintedIcon name="average_duration" size={50} class={css.icon ?? ''} />
            <b>{roundHalfAway(averageSpeed)}</b>
            {translate('times')}/min
          </p>
        </PosterPanel>
      </SharePoster>
      <ShareTiles sharing={sharing} />
      <KButton.outlined width={328} height={115} radius={56} onClick={() => route.close()}>
        {translate('close')}
      </KButton.outlined>
    </WorkoutSheet>
  );
}
