import type { AudioPlayer, SoundPlayer } from '../../platform/audio_player';
import type { Clock } from '../../platform/clock';
import { guarded } from '../../platform/log';

const musicVolume = 0.7;
/** Whoever leaves to put on music of their own has done so by then. */
const listeningMs = 60_000;
const sound = (name: string) => `/assets/audio/other/training_training_${name}.mp3`;

interface Players {
  countDown: SoundPlayer;
  go: SoundPlayer;
  music: AudioPlayer;
}

/** What is heard while a course is trained; its clips are silent. Where a sound fails, the training goes on. */
export class SessionSounds {
  #isMusicDue = false;
  #endListening = () => {};

  constructor(
    private readonly players: Players,
    private readonly clock: Clock,
  ) {
    players.music.isPlaying.subscribe((isPlaying) => {
      // When a call is over, the browser lets it go on, though the course may stand by then.
      if (isPlaying && !this.#isMusicDue) players.music.pause();
    });
  }

  /** All at once at the beginning: a cue that is fetched when it is due comes late. */
  load() {
    const { countDown, go, music } = this.players;
    music.volume = musicVolume;
    music.isLooping = true;
    void guarded('countdown', () => countDown.load(sound('countdown')));
    void guarded('start signal', () => go.load(sound('go')));
    void guarded('training music', () => music.load(sound('systemmusic')));
  }

  playTrainingCountDown() {
    void guarded('countdown', () => this.players.countDown.play());
  }

  playTrainingGo() {
    void guarded('start signal', () => this.players.go.play());
  }

  /** From its beginning */
  playTrainingBG() {
    this.players.music.stop();
    this.resumeMusic();
  }

  /** Music that people have put on in another app, or a call, isn't silenced by it. */
  resumeMusic() {
    this.#endListening();
    this.players.music.volume = musicVolume;
    this.#isMusicDue = true;
    if (!this.players.music.isInterrupted) this.startMusic();
  }

  /** For people who ask for it themselves: from now on it is heard again. */
  startMusic() {
    if (this.#isMusicDue) void guarded('training music', () => this.players.music.play());
  }

  /** For an app out of sight: what plays in silence is still stopped by other music, and that is how it is noticed. */
  hushMusic() {
    this.#endListening();
    this.players.music.volume = 0;
    this.#endListening = this.clock.after(listeningMs, () => this.pauseMusic());
  }

  pauseMusic() {
    this.#endListening();
    this.#isMusicDue = false;
    this.players.music.pause();
  }

  dispose() {
    this.#endListening();
    for (const player of Object.values(this.players)) player.dispose();
  }
}
