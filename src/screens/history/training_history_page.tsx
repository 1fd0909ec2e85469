import { formatDuration } from '../../l10n/ko_date_time_util';
import { translate, translateWithParams } from '../../l10n/translate';
import { localShortTime } from '../../platform/local_time';
import type { TrainingSessionListItem } from '../../pose/record/training_session_view';
import { ImageFromUrl } from '../../ui/image_from_url';
import { KoLoadingView } from '../../ui/ko_loading_view';
import { PullToRefresh } from '../../ui/pull_to_refresh';
import { TintedIcon } from '../../ui/tinted_icon';
import { CardButton } from '../shared/cards';
import { ReportPage } from './report_page';
import { ReportCard, ScoreBadge, scoreColour, TagChip } from './report_parts';
import type { TrainingHistoryController } from './training_history_controller';
import css from './training_history_page.module.css';

declare module '../../platform/navigator' {
  interface RouteMap {
    '/training_history': object;
  }
}

/** The trainings that are kept on this phone */
export function TrainingHistoryPage({ history }: { history: TrainingHistoryController }) {
  const { sessions } = history;
  if (history.state.value === 'loading') {
    return (
      <ReportPage title={translate('trainingHistory')}>
        <div class={css.middle}>
          <KoLoadingView size={132.9} />
        </div>
      </ReportPage>
    );
  }
  return (
    <ReportPage title={translateWithParams('trainingHistoryCount', { count: sessions.length })}>
      {sessions.length === 0 ? (
        <div class={css.middle}>
          <TintedIcon name="ui_dumbbell" size={150} />
          <h2>{translate('trainingHistoryEmpty')}</h2>
          <p>{translate('trainingHistoryEmptyHint')}</p>
        </div>
      ) : (
        <PullToRefresh refresh={history.refresh}>
          <ul class={css.list}>
            {sessions.map((session) => (
              <li key={session.id}>
                <HistoryCard session={session} onOpen={() => history.open(session.id)} />
              </li>
            ))}
          </ul>
        </PullToRefresh>
      )}
    </ReportPage>
  );
}

function HistoryCard({ session, onOpen }: { session: TrainingSessionListItem; onOpen: () => void }) {
  const { scorePercent, snapshotPath, summaryPreview } = session;
  const isMatch = session.reportType === 'pk_recap';
  const count = translateWithParams(isMatch ? 'pkRoundsCountLabel' : 'segmentCountLabel', {
    count: session.segmentCount,
  });
  const facts = [
    localShortTime(session.startedAt),
    ...(session.durationSec > 0 ? [formatDuration(session.durationSec)] : []), // Early matches have none.
    count,
    scorePercent + translate('scoreUnit'),
  ];
  return (
    <ReportCard class={css.card}>
      <span class={css.picture}>
        <ScoreBadge scorePercent={scorePercent} />
        {snapshotPath && <ImageFromUrl address={`file://${snapshotPath}`} fit="cover" instead={null} />}
      </span>
      <div class={css.texts}>
        <CardButton class={css.title} onClick={onOpen}>
          {session.videoTitle || translate('untitledCourse')}
        </CardButton>
        {/* Lines break after a dot, and nowhere else. */}
        <p class={css.facts}>{facts.map((fact) => fact.replaceAll(' ', '\u00a0')).join('\u00a0· ')}</p>
        <p class={css.tags}>
          {isMatch && <TagChip label={translate('pkReportTypeTag')} isHighlighted />}
          {session.hasLocalSummary && <TagChip label={translate('localSummaryTag')} />}
          {session.hasAiSummary && <TagChip label={translate('aiSummaryTag')} isHighlighted />}
        </p>
        {summaryPreview && (
          <p class={css.preview} style={{ color: scoreColour(scorePercent / 100) }}>
            {summaryPreview}
          </p>
        )}
      </div>
      <TintedIcon name="ui_forward" size={48} class={css.chevron} />
    </ReportCard>
  );
}
