/** In pictures. Who is missed for longer has gone. */
const longestMiss = 6;
/** In pictures. Who is on the other side for longer has not just walked past: the two have changed places. */
const longestPassing = 30;
/** How far a usual place moves on with each picture. */
const settling = 0.01;
/** How much of the speed is that of the pictures before: places tremble. */
const steadiness = 0.7;
/** As parts of the picture's width. The detector sees only one of two who are nearer to each other. */
const hidden = 0.07;
/** Whoever is nearer to where a player just was is that player, and nobody who returned. */
const reach = 0.1;

interface Player {
  /** All places are across the screen. */
  readonly place: number;
  /** From one picture to the next */
  readonly speed: number;
  readonly missedPictures: number;
  readonly usualPlace: number;
}

/** Tells two people apart who look alike to the detector: by their sides, and by their ways when they walk past each other. */
export class TwoPlayers {
  /** The first one usually stands on the left. Empty until both were seen. */
  #players: readonly Player[] = [];
  #passingPictures = 0;

  /**
   * Takes the places of those in the next picture, from left to right. Tells whether they are the first and the second
   * player in this order; of one who hides the other nobody can tell who it is.
   */
  see([left, right]: readonly [left: number, right?: number], width: number): 'inOrder' | 'exchanged' | 'unclear' {
    if (this.#players.length === 0) {
      if (right !== undefined) this.#players = [left, right].map(standing);
      return 'inOrder';
    }
    if (right === undefined && this.#isOneHidden(width)) {
      this.#players = this.#players.map((player) => moved(player, undefined, false));
      return 'unclear';
    }
    const [first, second] = this.#players.map((player) => (place?: number) => unlikeliness(player, place, width));
    const hasPassed = second!(left) + first!(right) < first!(left) + second!(right);
    if (right !== undefined) {
      this.#passingPictures = hasPassed && this.#passingPictures < longestPassing ? this.#passingPictures + 1 : 0;
    }
    const areExchanged = right === undefined ? hasPassed : this.#passingPictures > 0;
    const places = areExchanged ? [right, left] : [left, right];
    const isSettled = right !== undefined && !areExchanged;
    this.#players = this.#players.map((player, slot) => moved(player, places[slot], isSettled));
    return areExchanged ? 'exchanged' : 'inOrder';
  }

  #isOneHidden(width: number) {
    const [first, second] = this.#players.map(nextPlace);
    return Math.abs(first! - second!) < hidden * width;
  }
}

const standing = (place: number): Player => ({ place, speed: 0, missedPictures: 0, usualPlace: place });

/** Nothing for those who have gone. */
const nextPlace = ({ place, speed, missedPictures }: Player) =>
  missedPictures > longestMiss ? NaN : place + speed * (missedPictures + 1);

/** That this player is there now: on their way, or come back from an edge or to where they usually stand. */
function unlikeliness(player: Player, now: number | undefined, width: number) {
  if (now === undefined) return 0;
  const returned = Math.min(Math.abs(now - player.usualPlace), now, width - now) ** 2 + (reach * width) ** 2;
  const next = nextPlace(player);
  return Number.isNaN(next) ? returned : Math.min(returned, (now - next) ** 2);
}

function moved(player: Player, place: number | undefined, isSettled: boolean): Player {
  const { missedPictures, usualPlace } = player;
  if (place === undefined) return { ...player, missedPictures: missedPictures + 1 };
  const step = (place - player.place) / (missedPictures + 1);
  return {
    place,
    speed: missedPictures > longestMiss ? 0 : steadiness * player.speed + (1 - steadiness) * step,
    missedPictures: 0,
    usualPlace: isSettled ? usualPlace + settling * (place - usualPlace) : usualPlace,
  };
}
