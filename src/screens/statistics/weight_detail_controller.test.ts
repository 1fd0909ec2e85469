import { signal } from '@preact/signals';
import { expect, test, vi } from 'vitest';
import { noUser } from '../../backend/login_response';
import { AiLink } from '../../devices/ai_link';
import { SimulatedBodyScale } from '../../devices/simulated/body_scale';
import { weightKG } from '../../devices/weight_kg';
import { FakeClock } from '../../platform/fake/clock';
import { WeightDetailController } from './weight_detail_controller';

function open(body: { age?: string; height?: string } = { age: '30', height: '175' }) {
  const clock = new FakeClock();
  const scale = new SimulatedBodyScale(clock);
  const user = {
    userId: 7,
    userData: signal({ ...noUser, sex: '男', goalBodyWeight: '60', ...body }),
    initWeight: signal(80),
  };
  const upload = vi.fn(async (_weighing: { bodyWeight: number }) => {});
  const store = { currentDeviceCategory: '' };
  const page = new WeightDetailController(new AiLink(scale), user, { upload }, store, clock);
  void page.onInit();
  const shown = () => ({
    isFinish: page.isFinish.value,
    kg: weightKG(page.weightData.value),
    rows: page.weightMessureModel.value?.output.length ?? 0,
    score: page.score.value,
  });
  return { clock, scale, page, upload, shown };
}

const nothing = { isFinish: true, kg: 0, rows: 0, score: 0 };

test('on the scale, the report, again with another weight, and never settled', async () => {
  const { clock, scale, page, upload, shown } = open();
  await clock.advance(1000);
  scale.weigh(70);
  await clock.advance(1599);
  expect(shown()).toEqual({ ...nothing, isFinish: false });
  await clock.advance(1);
  const first = { isFinish: true, kg: 70, rows: 17, score: 94 };
  expect([shown(), page.weightProgress.value]).toEqual([first, 0.5]);
  expect(upload).toHaveBeenLastCalledWith({ userId: 7, bodyWeight: 70, adc: 520 });

  page.startMessure();
  expect(shown()).toEqual({ ...first, isFinish: false });
  await clock.advance(8000);
  expect(shown()).toEqual(first);

  // The second report fails: nothing of the first may stand under the new weight.
  const { getAlgorithm } = scale;
  scale.getAlgorithm = async () => ({}) as never;
  page.startMessure();
  scale.weigh(85);
  await clock.advance(2000);
  expect([shown(), page.weightProgress.value]).toEqual([{ ...nothing, kg: 85 }, 0]);

  // Two readings close to each other: the answer to the older one comes last.
  const answers: (() => void)[] = [];
  scale.getAlgorithm = async (call) => {
    await new Promise<void>((resolve) => answers.push(resolve));
    return getAlgorithm(call);
  };
  page.startMessure();
  scale.read(90, 255);
  page.startMessure();
  scale.read(66.15, 255);
  answers[1]!();
  await clock.advance(0);
  answers[0]!();
  await clock.advance(0);
  expect(shown()).toMatchObject({ rows: 17, score: 99 });
  expect(upload.mock.calls.map(([{ bodyWeight }]) => bodyWeight)).toEqual([70, 85, 90, 66.2]);

  page.onClose();
  await clock.advance(0);
  expect(clock.pending).toBe(0);
});

test('whoever leaves at once is not measured elsewhere', async () => {
  const { clock, scale, page, shown } = open();
  const startScan = vi.spyOn(scale, 'startScan');
  await clock.advance(500);
  page.onClose();
  await clock.advance(20_000);
  expect([startScan.mock.calls.length, shown().isFinish, clock.pending]).toEqual([0, false, 0]);
});

test('without age or height there is no report, but a weight, and it is kept', async () => {
  const { clock, scale, upload, shown } = open({ age: '30', height: '175.5' });
  await clock.advance(1000);
  scale.weigh(70);
  await clock.advance(2000);
  expect(shown()).toEqual({ ...nothing, kg: 70 });
  expect(upload).toHaveBeenCalledExactlyOnceWith({ userId: 7, bodyWeight: 70, adc: 520 });
});
