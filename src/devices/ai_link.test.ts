import { expect, test } from 'vitest';
import type { AiLinkReports } from '../platform/ai_link_channel';
import { FakeClock } from '../platform/fake/clock';
import { AiLink, type WeightData } from './ai_link';
import { SimulatedBodyScale } from './simulated/body_scale';

function start() {
  const clock = new FakeClock();
  const scale = new SimulatedBodyScale(clock);
  const link = new AiLink(scale);
  const heard: [string, WeightData][] = [];
  const bindings: boolean[] = [];
  link.initDataChange(
    (...reading) => heard.push(reading),
    (isBind) => bindings.push(isBind),
  );
  return { clock, scale, link, heard, bindings };
}

test('each call gets an answer of its own, also after one that stayed without', async () => {
  const { clock, link, bindings } = start();
  const answers = [link.unBindBleService(), link.bindBleService()];
  await clock.advance(0);
  expect(await Promise.all(answers)).toEqual([true, true]);

  const [unbound, boundAgain] = [link.unBindBleService(), link.bindBleService()];
  await clock.advance(0);
  expect([await unbound, await boundAgain]).toEqual([false, true]);
  expect(bindings).toEqual([true, false, true]);
});

test('readings arrive while it looks for scales, the last of them final', async () => {
  const { clock, scale, link, heard } = start();
  scale.weigh(68.5);
  await clock.advance(2000);
  expect(heard).toEqual([]);

  void link.bindBleService();
  void link.startScan();
  scale.weigh(68.5);
  await clock.advance(2000);
  expect(heard.map(([, { weight, status }]) => [weight, status])).toEqual([
    ['274', 1],
    ['617', 1],
    ['685', 1],
    ['685', 255],
  ]);
  expect(heard.at(-1)).toEqual([scale.mac, { status: 255, weightUnit: 0, weightDecimal: 1, weight: '685', adc: 520 }]);
  expect(clock.pending).toBe(0);
});

test('a report that is not as agreed fails back to the plugin', () => {
  let reports!: AiLinkReports;
  const heard: unknown[] = [];
  const channel = Object.assign(new SimulatedBodyScale(new FakeClock()), {
    setMethodCallHandler: (handler: AiLinkReports) => (reports = handler),
  });
  new AiLink(channel).initDataChange((...reading) => heard.push(reading));
  expect(() => reports.onDataChange({ weight: 685, mac: 'C8:47' })).toThrow();
  expect(() => reports.onBindChange({ isBind: 'yes' })).toThrow();
  expect(heard).toEqual([]);
});

test('the body mass index is worked out here, the rest by the plugin', async () => {
  const { scale, link } = start();
  const body = { sex: 0, age: 30, heightCm: 175, adc: 520, weightKg: 70 };
  const model = await link.getAlgorithm(body);
  expect(model).toMatchObject({ bmr: 1649, bmi: 70 / 3.0625 });
  expect(model).not.toHaveProperty('sfr');

  scale.getAlgorithm = async () => ({}) as never;
  await expect(link.getAlgorithm(body)).rejects.toThrow();
  scale.getAlgorithm = async () => undefined as never;
  expect(await link.getAlgorithm(body)).toMatchObject({ bmi: 0, bmr: 0 });
});
