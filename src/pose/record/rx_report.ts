/** What the phone, the classroom and the AI call the parts of a report. */
type ReportKey =
  // Who wrote it, and out of what
  | 'schema'
  | 'source'
  | 'kbBacked'
  | 'kbId'
  | 'courseId'
  | 'prescriptionPending' // The AI still writes on it.
  // In words
  | 'headline'
  | 'badge'
  | 'summary'
  | 'speakSummary'
  | 'localSummary'
  | 'aiSummary'
  | 'poseFollowAlongSummary'
  // What was found, and what to do about it
  | 'durationSec'
  | 'scorePercent'
  | 'riskLevel'
  | 'diagnosis'
  | 'doctorAdvice'
  | 'hotspots'
  | 'rx'
  | 'dailyPlan'
  | 'shortRisks'
  | 'prescriptionCompensations'
  | 'matchedCompensationNames'
  // The settlement
  | 'axes'
  | 'worstFrame'
  | 'kcal'
  | 'calorie' // Older reports have one of these two for `kcal`.
  | 'calories'
  | 'matchPercent'
  | 'courseCode'
  | 'lessonId'
  | 'actionGroups'
  // Where the classroom keeps it
  | 'cloudId'
  | 'reportUuid'
  // Of a match
  | 'reportType'
  | 'mode'
  | 'dataMode'
  | 'videoTitle'
  | 'overallScorePercent'
  | 'totalRounds'
  | 'playerCount'
  | 'players'
  | 'roundHighlights'
  | 'pkSession'
  | 'pkRecap';

/**
 * The report that people read, of a training or of a match if `isPkRx`. The AI or any version of the app may have written
 * it, so whoever reads a value checks it. Nothing is cleaned before that: what can't be read, or has another name, is
 * stored again as it came.
 */
export type RxReport = { readonly [Key in ReportKey]?: unknown };
