import type { LeaderboardMetric } from '../../backend/redeem_net';
import { translate, translateWithParams, type MessageKey } from '../../l10n/translate';
import { textIn } from '../../platform/json_fields';
import { PullToRefresh } from '../../ui/pull_to_refresh';
import { TintedIcon } from '../../ui/tinted_icon';
import { BottomBar } from '../shared/bottom_bar';
import { CoverPicture } from '../shared/cover_picture';
import { PageDataView } from '../shared/page_data_view';
import { DropDown } from './drop_down';
import { type LeaderboardRow, nameOf, primaryValue, secondaryLine, userIdOf } from './leaderboard_rows';
import { SubtitledBar } from './subtitled_bar';
import type { TrainingLeaderboardController } from './training_leaderboard_controller';
import css from './training_leaderboard_page.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/training_leaderboard': object;
  }
}

const windows: Record<number, MessageKey> = { 1: 'leaderboardToday', 7: 'leaderboardWeek', 30: 'leaderboardMonth' };

const metrics: Record<LeaderboardMetric, MessageKey> = {
  kcal: 'leaderboardByKcal',
  sessions: 'leaderboardBySessions',
  avgScore: 'leaderboardByScore',
  duration: 'leaderboardByTime',
};

/** Who has trained most, and where the person stands among them */
export function TrainingLeaderboardPage({ board }: { board: TrainingLeaderboardController }) {
  const window = translate(windows[board.days.value]!);
  const metric = translate(metrics[board.metric.value]);
  return (
    <main class={css.page}>
      <div class={css.head}>
        <SubtitledBar
          title={translate('trainingLeaderboard')}
          subtitle={translateWithParams('leaderboardOrder', { window, metric })}
        />
        <div class={css.filters}>
          <DropDown
            label={translate('leaderboardPeriod')}
            options={Object.entries(windows).map(([days, key]) => [days, translate(key)] as const)}
            chosen={String(board.days.value)}
            onChoose={(days) => board.setDays(Number(days))}
          />
          <DropDown
            label={translate('leaderboardMetric')}
            options={Object.entries(metrics).map(
              ([key, label]) => [key as LeaderboardMetric, translate(label)] as const,
            )}
            chosen={board.metric.value}
            onChoose={board.setMetric}
          />
        </div>
      </div>
      {/* The loading figure takes over from the sign at once. */}
      <PullToRefresh refresh={async () => void board.load()}>
        <PageDataView of={board.rows} empty={translate('leaderboardEmpty')}>
          {(rows) => (
            <ol class={css.rows}>
              {rows.map((row, index) => (
                <Row key={userIdOf(row) || index} row={row} place={index + 1} board={board} />
              ))}
            </ol>
          )}
        </PageDataView>
      </PullToRefresh>
      <MyBar board={board} />
    </main>
  );
}

interface RowProps {
  row: LeaderboardRow;
  place: number;
  board: TrainingLeaderboardController;
}

const Row = ({ row, place, board }: RowProps) => (
  <li aria-current={board.isMe(row)}>
    <b class={css.place}>{place}</b>
    <CoverPicture address={textIn(row.avatar)} class={css.avatar} instead={<TintedIcon name="ui_person" size={60} />} />
    <div>
      <h2>{nameOf(row)}</h2>
      <p>{secondaryLine(row, board.metric.value)}</p>
    </div>
    <strong>{primaryValue[board.metric.value](row)}</strong>
  </li>
);

function MyBar({ board }: Pick<RowProps, 'board'>) {
  const place = board.myRank.value;
  const row = board.rows.data.value?.[place - 1];
  if (!row) return null;
  return (
    <BottomBar class={css.mine}>
      <span>{translateWithParams('myRank', { place })}</span>
      <strong>{primaryValue[board.metric.value](row)}</strong>
    </BottomBar>
  );
}
