/** In pictures. Who is missed for longer has gone. Both may be missed for longer: they may be doing the same. */
const longestMiss = { one: 6, both: 15 };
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

/** Where a player was seen last. All places are across the screen. */
interface Way {
  readonly place: number;
  /** From one picture to the next */
  readonly speed: number;
  readonly missedPictures: number;
}

/** Tells two people apart who look alike to the detector: by their sides, and by their ways when they walk past each other. */
export class TwoPlayers {
  /** Of the first and the second player. Empty until both were seen. */
  #ways: readonly Way[] = [];
  /** The first one usually stands on the left. */
  #usualPlaces: readonly number[] = [];
  #passingPictures = 0;
  #emptyPictures = 0;
  /** One has gone, and it is known who. */
  #isOneLeft = false;

  /**
   * Takes the places of those in the next picture, from left to right. Tells whether the left one is the second player;
   * nothing where nobody is seen, or one hides the other and nobody can tell who it is.
   */
  see([left, right]: readonly [left?: number, right?: number], width: number): boolean | undefined {
    if (left === undefined) {
      this.#emptyPictures++;
      return undefined;
    }
    if (this.#ways.length === 0) {
      if (right === undefined) return false;
      this.#usualPlaces = [left, right];
      this.#ways = this.#usualPlaces.map((place) => ({ place, speed: 0, missedPictures: 0 }));
    }
    const areExchanged = right === undefined ? this.#isSecond(left, width) : this.#havePassed(left, right, width);
    const places = areExchanged ? [right, left] : [left, right];
    this.#ways = this.#ways.map((way, slot) => next(way, areExchanged === undefined ? undefined : places[slot]));
    return areExchanged;
  }

  #havePassed(left: number, right: number, width: number) {
    const unlikeliness = (first: number, second: number) =>
      this.#unlikeliness(0, first, width) + this.#unlikeliness(1, second, width);
    const [usualLeft, usualRight] = this.#usualPlaces as [number, number];
    const areAtHome = Math.abs(left - usualLeft) + Math.abs(right - usualRight) < (usualRight - usualLeft) / 2;
    const havePassed = !areAtHome && unlikeliness(right, left) < unlikeliness(left, right);
    this.#passingPictures = havePassed && this.#passingPictures < longestPassing ? this.#passingPictures + 1 : 0;
    this.#isOneLeft = false;
    this.#emptyPictures = 0;
    if (this.#passingPictures > 0) return true;
    this.#usualPlaces = [left, right].map((place, slot) => {
      const usual = this.#usualPlaces[slot]!;
      return usual + settling * (place - usual);
    });
    return false;
  }

  /** Whether the only one in the picture is the second player. */
  #isSecond(place: number, width: number) {
    const [usualLeft, usualRight] = this.#usualPlaces as [number, number];
    const isAtRight = Math.abs(place - usualRight) < Math.abs(place - usualLeft);
    if (this.#emptyPictures > longestMiss.both) return isAtRight; // Whoever is back first.
    this.#emptyPictures = 0;

    const [first, second] = this.#ways.map(nextPlace);
    if (Math.abs(first! - second!) < hidden * width) return undefined;
    const hasOneGone = Number.isNaN(first! + second!);
    if (hasOneGone && !this.#isOneLeft) {
      this.#isOneLeft = true;
      return isAtRight; // Who stays is at their own place. On the way past each other, they may have been mixed up.
    }
    const isSecond = this.#unlikeliness(1, place, width) < this.#unlikeliness(0, place, width);
    const way = settling * (place - this.#usualPlaces[isSecond ? 1 : 0]!);
    this.#usualPlaces = this.#usualPlaces.map((usual) => usual + way); // Whoever is alone may stay in the middle.
    return isSecond;
  }

  /** That this player is there now: on their way, or come back from an edge or to where they usually stand. */
  #unlikeliness(slot: number, now: number, width: number) {
    const returned = Math.min(Math.abs(now - this.#usualPlaces[slot]!), now, width - now) ** 2 + (reach * width) ** 2;
    const expected = nextPlace(this.#ways[slot]!);
    return Number.isNaN(expected) ? returned : Math.min(returned, (now - expected) ** 2);
  }
}

/** Nothing for those who have gone. */
const nextPlace = ({ place, speed, missedPictures }: Way) =>
  missedPictures > longestMiss.one ? NaN : place + speed * (missedPictures + 1);

function next({ missedPictures, ...way }: Way, place: number | undefined): Way {
  if (place === undefined) return { ...way, missedPictures: missedPictures + 1 };
  const step = (place - way.place) / (missedPictures + 1);
  const speed = missedPictures > longestMiss.one ? 0 : steadiness * way.speed + (1 - steadiness) * step;
  return { place, speed, missedPictures: 0 };
}
