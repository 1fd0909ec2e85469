import type { Pen } from './clay';
import type { Point } from './numbers';

interface Spark extends Point {
  speed: Point;
  colour: string;
  size: number;
  /** Seconds */
  age: number;
  text?: string;
}

const lifetime = 0.8;

/** What flies off when something is hit, and the points that it brought. */
export class Sparks {
  #sparks: Spark[] = [];

  burst(at: Point, colours: readonly string[], count = 12, force = 260) {
    for (let index = 0; index < count; index++) {
      const angle = Math.random() * 2 * Math.PI;
      const speed = force * (0.3 + Math.random() * 0.7);
      this.#sparks.push({
        ...at,
        speed: { x: speed * Math.cos(angle), y: speed * Math.sin(angle) - force * 0.3 },
        colour: colours[index % colours.length]!,
        size: 4 + Math.random() * 9,
        age: Math.random() * 0.2,
      });
    }
  }

  say(text: string, at: Point, colour = '#fff') {
    this.#sparks.push({ ...at, speed: { x: 0, y: -90 }, colour, size: 30, age: 0, text });
  }

  step(seconds: number) {
    for (const spark of this.#sparks) {
      spark.age += seconds;
      spark.x += spark.speed.x * seconds;
      spark.y += spark.speed.y * seconds;
      if (!spark.text) spark.speed.y += 700 * seconds;
    }
    this.#sparks = this.#sparks.filter(({ age }) => age < lifetime);
  }

  draw(pen: Pen) {
    pen.save();
    pen.textAlign = 'center';
    for (const { x, y, age, size, colour, text } of this.#sparks) {
      const left = 1 - age / lifetime;
      pen.fillStyle = colour;
      pen.globalAlpha = Math.min(1, 2 * left);
      if (text) {
        pen.font = `800 ${size}px system-ui, sans-serif`;
        pen.fillText(text, x, y);
      } else {
        pen.beginPath();
        pen.arc(x, y, size * left, 0, 2 * Math.PI);
        pen.fill();
      }
    }
    pen.restore();
  }
}
