import { effect, type ReadonlySignal, untracked } from '@preact/signals';
import { translate } from '../../../l10n/translate';
import { type Clock, within } from '../../../platform/clock';
import { guarded } from '../../../platform/log';
import type { Navigator } from '../../../platform/navigator';
import { Newest } from '../../../platform/newest';
import type { CoachingSpeechService } from '../../../speech/coaching_speech_service';
import { forSpeech } from '../../../speech/matcha_tts_text';
import { showToast } from '../../../ui/toast';
import type { AnswerLanguage, AskAi } from '../../../voice/ai_question';
import { OneAtATime } from '../../shared/one_at_a_time';
import { type CoachPanel, forPanel } from '../coach_panel';
import type { Phase } from '../phase';
import type { SessionArchive } from './session_archive';
import type { SessionReport, Told } from './session_report';

const aiPatienceMs = 45_000;

interface Needs {
  /** Missing for guests: they get the report that the phone writes. */
  askAi: () => AskAi | undefined;
  answerLanguage: () => AnswerLanguage;
  panel: CoachPanel;
  speech: Pick<CoachingSpeechService, 'stop' | 'currentKind' | 'speakAwaitingCompletion'>;
  navigator: Pick<Navigator, 'push'>;
  phase: ReadonlySignal<Phase>;
  clock: Clock;
}

/** Tells people how their session went: shown, spoken, and opened once by itself. The next start ends that. */
export class ReportDelivery {
  readonly #opening = new OneAtATime();
  /** From one session's end to the next start. Answers that come later are stored, but nobody is told. */
  readonly #stays = new Newest();
  #stay = this.#stays.begin();
  readonly #endWatch: () => void;

  constructor(private readonly needs: Needs) {
    this.#endWatch = effect(() => {
      if (needs.phase.value === 'scanning') untracked(this.#dismiss);
    });
  }

  /** The report waits for the classroom, to which it is on its way. */
  get isOpening() {
    return this.#opening.isBusy;
  }

  deliver = async (archive: SessionArchive) => {
    const { report } = archive;
    if (!report) return;
    const { askAi, answerLanguage, speech, clock } = this.needs;
    const stay = this.#stay;
    speech.stop();
    const ask = report.question && askAi();
    if (ask) this.#show(report, report.speak, { isLoading: true });
    const reply = guarded('PoseComparison', () => ask?.(report.question!(answerLanguage())));
    const inTime = await within(clock, aiPatienceMs, reply, stay);
    const { speak, shown = speak } = await this.#improve(archive, inTime);
    if (!inTime) void this.#addLate(archive, reply, stay);
    if (stay.aborted) return;

    this.#show(report, shown);
    if (archive.id.peek()) void this.open(archive);
    const spoken = forSpeech(speak, { compact: true }) || speak;
    await speech.speakAwaitingCompletion({ text: spoken, kind: 'trainingReport', interrupt: true });
  };

  /** The person wants to read it. */
  open = (archive: SessionArchive) =>
    this.#opening.run(async () => {
      const stay = this.#stay;
      const place = await archive.place();
      if (stay.aborted) return;
      if (!place) return showToast(translate('openReportFailed'));
      const page = archive.isInHistory ? '/training_settlement' : '/training_history_detail';
      await this.needs.navigator.push(page, place);
    });

  onClose() {
    this.#endWatch();
    this.#stays.cancel();
  }

  async #addLate(archive: SessionArchive, reply: Promise<string | undefined>, stay: AbortSignal) {
    const late = await reply;
    if (!late) return;
    const { speak, shown = speak } = await this.#improve(archive, late);
    if (!stay.aborted) this.#show(archive.report!, shown);
  }

  /** Whatever becomes of the record, people are told something. */
  async #improve(archive: SessionArchive, reply: string | undefined): Promise<Told> {
    return (await guarded('PoseComparison', () => archive.improve(reply))) ?? archive.report!;
  }

  #show({ scorePercent, scoreLines }: SessionReport, text: string, { isLoading = false } = {}) {
    this.needs.panel.text.value = {
      kind: 'report',
      text: forPanel(text, 'report'),
      isLoading,
      scorePercent,
      scoreLines,
    };
  }

  readonly #dismiss = () => {
    const { panel, speech } = this.needs;
    this.#stay = this.#stays.begin();
    if (panel.text.peek()?.kind === 'report') panel.text.value = undefined;
    if (speech.currentKind === 'trainingReport') speech.stop();
  };
}
