/** In pictures. Who is missed for longer has gone. */
const longestMiss = 6;
/** In pictures. Who is on the other side for longer has not just walked past: the two have changed places. */
const longestPassing = 30;
/** How far a usual place moves on with each picture. */
const settling = 0.01;
/** How much of the speed is that of the pictures before: places tremble. */
const steadiness = 0.7;
/** As a part of the picture's width. Whoever is nearer to where a player just was is that player, and nobody who returned. */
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

  /** Takes the places of those in the next picture, from left to right. Tells whether the left one is the second player. */
  see([left, right]: readonly [left: number, right?: number], width: number): boolean {
    if (this.#players.length === 0) {
      if (right !== undefined) this.#players = [left, right].map(standing);
      return false;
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
    return areExchanged;
  }
}

const standing = (place: number): Player => ({ place, speed: 0, missedPictures: 0, usualPlace: place });

/** That this player is there now: on their way, or come back from an edge or to where they usually stand. */
function unlikeliness({ place, speed, missedPictures, usualPlace }: Player, now: number | undefined, width: number) {
  if (now === undefined) return 0;
  const returned = Math.min(Math.abs(now - usualPlace), now, width - now) ** 2 + (reach * width) ** 2;
  return missedPictures > longestMiss
    ? returned
    : Math.min(returned, (now - place - speed * (missedPictures + 1)) ** 2);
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
