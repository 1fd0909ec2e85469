import { signal } from '@preact/signals';
import type { RedeemNet } from '../../backend/redeem_net';
import { postureCourseCode, type PostureReport } from '../../detection/posture_baseline';
import type { AppLifecycle } from '../../platform/app_lifecycle';
import type { Clock } from '../../platform/clock';
import { localDateTime } from '../../platform/local_time';
import type { UserStore } from '../../stores/user_store';
import { type Measurement, type PostureRun, testSeconds } from './posture_run';

interface Result {
  report: PostureReport;
  endedAt: number;
}

export class PostureBaselineController {
  readonly phase = signal<'intro' | 'run' | Result>('intro');
  /** A test that saw nobody isn't worth it, and guests have no place to save to. */
  readonly saving = signal<'notMeasured' | 'guest' | 'running' | 'saved' | 'failed'>('notMeasured');
  /** The same id and times at each attempt, or the second would make a second report. */
  #upload = {};
  #endWatch = () => {};

  constructor(
    readonly run: PostureRun,
    readonly classroom: Pick<RedeemNet, 'courses' | 'uploadTrainingReport'>,
    private readonly user: Pick<UserStore, 'isGuestOrUnavailable'>,
    private readonly clock: Clock,
    private readonly lifecycle: AppLifecycle,
  ) {}

  /** Whoever takes a call finds the test where it was. */
  onInit() {
    this.#endWatch = this.lifecycle.isInForeground.subscribe((isInForeground) => {
      if (this.phase.peek() !== 'run') return;
      if (isInForeground) void this.run.resume();
      else this.run.pause();
    });
  }

  onClose() {
    this.#endWatch();
    this.run.pause();
  }

  start = async () => {
    this.phase.value = 'run';
    this.#finish(await this.run.start());
  };

  save = async () => {
    this.saving.value = 'running';
    const reply = await this.classroom.uploadTrainingReport(this.#upload);
    this.saving.value = reply.ok ? 'saved' : 'failed';
  };

  #finish({ baseline, startedAt }: Measurement) {
    const endedAt = this.clock.now();
    const report = baseline.rxReport();
    this.#upload = {
      reportUuid: crypto.randomUUID(),
      courseCode: postureCourseCode,
      courseTitle: '体态初测',
      lessonTitle: '体态初测',
      scorePercent: 0,
      durationSec: testSeconds, // However long a call in between took.
      startedAt: localDateTime(startedAt),
      endedAt: localDateTime(endedAt),
      localSummary: `高低肩：${report.posture.shoulder}；膝关节：${report.posture.knee}`,
      rxReport: report,
    };
    this.phase.value = { report, endedAt };
    if (!baseline.measured) this.saving.value = 'notMeasured';
    else if (this.user.isGuestOrUnavailable) this.saving.value = 'guest';
    else void this.save();
  }
}
