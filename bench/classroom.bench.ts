import { median } from '../src/platform/numbers';
import { leave, longestFrame, onTestPage, timeToRest } from './open_pages';

const rounds = 9;

const courses = Array.from({ length: 300 }, (_, index) => ({
  courseCode: `KT${index}`,
  title: `Course ${index}`,
  subtitle: 'As long as most of them are',
  coverUrl: `/media/covers/${index % 2 ? 'yoga_flow' : 'boxing'}.webp?${index}`,
  tags: 'hot\tPopular\t#D2764A\t#FFEFE4',
  durationMin: 20,
  kcal: 120,
  rating: 4.8,
  bodyPart: 'Core',
}));

/** What three hundred courses cost: opening them beside an empty page, and scrolling through them. */
export const run = () =>
  onTestPage(async (page) => {
    let sent: object[] = [];
    await page.route('**/appRedeem/favorite*', (route) => route.fulfill({ json: { code: 0, msg: '', data: sent } }));
    const button = page.getByRole('button', { name: '/redeem_favorite' });

    const times: [full: number[], empty: number[]] = [[], []];
    for (let round = 0; round < rounds; round++) {
      for (const [index, data] of [courses, []].entries()) {
        sent = data;
        times[index as 0 | 1].push(await timeToRest(button, '/redeem_favorite'));
        await leave(page, '/redeem_favorite');
      }
    }
    const [full, empty] = times.map(median) as [number, number];
    console.log(
      `300 courses: at rest ${full.toFixed(0)} ms after the tap, an empty page ${empty.toFixed(0)} ms: ${(full / empty).toFixed(2)} times`,
    );

    sent = courses;
    await timeToRest(button, '/redeem_favorite');
    const list = page.locator('[data-layer="/redeem_favorite"] ul').locator('..');
    console.log(`scrolling through them: longest frame ${(await longestFrame(list)).toFixed(0)} ms`);
  });
