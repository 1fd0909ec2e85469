import { computed, effect, signal, untracked, type ReadonlySignal } from '@preact/signals';
import type { DetectionEngine } from '../../detection/detection_engine';
import type { MultiPlayerPreviewScorer, MultiPlayerScoreEntry } from '../../detection/multi_player_preview_scorer';
import type { PoseDetectionService } from '../../detection/pose_detection_service';
import type { PreviewReferencePoseSampler } from '../../detection/preview_reference_pose_sampler';
import type { LensDirection } from '../../platform/camera';
import type { Clock } from '../../platform/clock';
import { selectBestPose } from '../../pose/compare/body_checks';
import { unseenMs } from '../../pose/compare/players_activity';
import type { PkRoundHighlight, PkSessionSummary } from '../../pose/record/pk_session_summary';
import type { LessonVideo } from './lesson_video';
import type { Phase } from './phase';
import type { TrainingCamera } from './training_camera';

const highlightMs = 1500;

interface Needs {
  scorer: MultiPlayerPreviewScorer;
  sampler: PreviewReferencePoseSampler;
  detection: Pick<PoseDetectionService, 'processVideoAtTime'>;
  camera: TrainingCamera;
  video: LessonVideo;
  engine: Pick<DetectionEngine, 'display' | 'poseAssigner' | 'session'>;
  phase: ReadonlySignal<Phase>;
  clock: Clock;
}

/** The round that was just won. */
export interface RoundWon extends PkRoundHighlight {
  /** Somebody else than in the round before. */
  readonly isNewWinner: boolean;
}

/** Two people before one camera, scored from before the training on. With one person it does nothing. */
export class TwoPlayerMatch {
  /** For a moment after each round. */
  readonly roundWon = signal<RoundWon | undefined>(undefined);
  readonly scorer: MultiPlayerPreviewScorer;

  #lastWinner: number | undefined;
  /** Of the latest camera */
  #lens: LensDirection | undefined;
  /** When each player was last in the picture. */
  readonly #seenAt = [0, 0];
  #endHighlight = () => {};
  readonly #watches: (() => void)[];

  constructor(private readonly needs: Needs) {
    const { scorer, sampler, camera, video, phase, clock } = needs;
    this.scorer = scorer;
    const stage = computed(() => {
      if (camera.playerCount === 1) return undefined;
      const current = phase.value;
      if (current === 'running') return 'match';
      return current === 'idle' || current === 'scanning' ? 'preview' : undefined;
    });
    this.#watches = [
      // What people try out before a match doesn't count in it.
      effect(() => (stage.value === 'preview' ? () => untracked(() => scorer.resetScores()) : undefined)),
      effect(() => {
        if (stage.value !== 'preview' || video.state.value !== 'ready') return undefined;
        untracked(() => sampler.start(this.#lookAtCoach));
        return () => untracked(() => sampler.stop({ clear: true }));
      }),
      // The front camera shows people mirrored, the other one doesn't.
      effect(() => {
        const lens = camera.service.lensDirection ?? this.#lens;
        if (this.#lens && lens !== this.#lens) {
          untracked(() => scorer.exchangePlayers());
          this.#seenAt.reverse();
        }
        this.#lens = lens;
      }),
      // Nobody has left the picture because of a pause: in it, nobody is looked for.
      effect(() => {
        if (stage.value === 'match') this.#seenAt.fill(clock.now());
      }),
      effect(() => {
        if (stage.value === 'preview') this.#scorePreview();
        else if (stage.value === 'match') this.#scoreMatch();
      }),
    ];
  }

  /** The scores to show. At the start, before anybody is scored, nobody is said to be out of the picture. */
  get players(): readonly MultiPlayerScoreEntry[] {
    const { engine, clock } = this.needs;
    const isSettled = engine.session?.canDeliverCoaching;
    const isThere = (slot: number) => !isSettled || clock.now() - this.#seenAt[slot]! < unseenMs;
    return this.scorer.entries.value.map((one, slot) => ({ ...one, inFrame: one.inFrame || isThere(slot) }));
  }

  /** How it stands. Nothing if one person trains alone. */
  get summary(): PkSessionSummary | undefined {
    const { playerCount } = this.needs.camera;
    return playerCount > 1 ? this.scorer.buildSessionSummary(playerCount) : undefined;
  }

  /** Called just before the engine stops. */
  finish() {
    this.#forgetRounds();
    return this.summary;
  }

  onClose() {
    for (const end of this.#watches) end();
    this.#forgetRounds();
  }

  /** While the video stands, one look is enough. */
  readonly #lookAtCoach = async () => {
    const { sampler, detection, video } = this.needs;
    const positionMs = video.positionMs;
    const latest = sampler.latest.peek();
    if (latest?.videoTimeMs === positionMs) return latest;
    return selectBestPose(await detection.processVideoAtTime(video.path, positionMs));
  };

  #scorePreview() {
    const { sampler, camera, clock } = this.needs;
    const candidates = camera.preview.poses.value;
    const reference = sampler.latest.value;
    const { playerCount, service } = camera;
    const mirrored = service.lensDirection === 'front';
    untracked(() => this.scorer.update({ candidates, playerCount, mirrored, now: clock.now(), reference }));
  }

  /** With each picture that the engine has looked at. */
  #scoreMatch() {
    const { engine, camera, clock } = this.needs;
    const { userPose, targetPose } = engine.display;
    const snapshots = userPose.value ? engine.poseAssigner.lastSnapshots : [];
    const reference = targetPose.value;
    const { playerCount } = camera;
    untracked(() => {
      const shares = engine.session?.playerShares;
      this.scorer.updateFromSnapshots({ snapshots, playerCount, now: clock.now(), reference, shares });
      this.#announce(this.scorer.consumeRoundHighlight());
      for (const [slot, { inFrame }] of this.scorer.entries.value.entries()) {
        if (inFrame) this.#seenAt[slot] = clock.now();
      }
    });
  }

  #announce(round: PkRoundHighlight | undefined) {
    if (!round) return;
    this.#endHighlight();
    this.roundWon.value = { ...round, isNewWinner: round.winnerSlot !== this.#lastWinner };
    this.#lastWinner = round.winnerSlot;
    this.#endHighlight = this.needs.clock.after(highlightMs, () => (this.roundWon.value = undefined));
  }

  #forgetRounds() {
    this.#endHighlight();
    this.#lastWinner = undefined;
    this.roundWon.value = undefined;
  }
}
