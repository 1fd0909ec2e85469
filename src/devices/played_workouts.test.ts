import { expect, test } from 'vitest';
import type { DeviceEnum } from '../backend/device_model';
import { hexOfNumber } from '../platform/bluetooth_text';
import { MemoryDisk } from '../platform/fake/memory_disk';
import type { Route } from '../platform/navigator';
import type { CountdownController, CountdownState } from './countdown_controller';
import { controllers } from './devices_service';
import { hoopReports } from './kinds/hoop_protocol';
import { aa55Reports } from './kinds/horizontalbar_protocol';
import { llRopeReports } from './kinds/ll_rope_controller';
import { ropeReports } from './kinds/rope_protocol';
import { stairClimberReports } from './kinds/stair_climber_protocol';
import { connected } from './simulated/connected';
import { SimulatedDevice } from './simulated/simulated_device';
import type { BottomWorkState } from './workout';

type Report = [workState: BottomWorkState, time: number, count: number];
const inOrder = { STOP: 0, ON: 1, PAUSE: 2 };

/** How each kind tells of a workout without a target. Counters end at 9999; calories go on. */
const kinds: [DeviceEnum, kcalOfOne: number, tell: (...report: Report) => string][] = [
  [
    'rope',
    0.052,
    (workState, time, count) => {
      const others = { speed: 0, interruptCount: 0, currentJumps: 0, target: 0, mode: 1 };
      return ropeReports.write('status', { ...others, state: inOrder[workState], time, count: count % 10_000 });
    },
  ],
  [
    'll_rope',
    2,
    (workState, time, count) => {
      const others = { speed: 0, trips: 0, currentJumps: 0, kcal: count * 2 };
      return llRopeReports.write('live', { ...others, state: inOrder[workState], time, count: count % 10_000 });
    },
  ],
  [
    'hoop',
    0.005,
    (workState, time, count) => {
      const state = { PAUSE: 0, ON: 1, STOP: 2 }[workState];
      const others = { mode: 3, interruptCount: 0, speed: 0, maxTurns: 0, battery: 50 };
      return hoopReports.write('live', { ...others, state, time, count: count % 10_000, calories: count * 5 });
    },
  ],
  [
    'horizontalbar',
    0.052,
    (workState, time, count) =>
      aa55Reports.write('status', { state: inOrder[workState], time, count: count % 10_000, target: 0, mode: 1 }),
  ],
  [
    'stair_climber',
    0.1,
    (workState, time, count) => {
      const start = stairClimberReports.write('live', { state: inOrder[workState], time, count: count % 10_000 });
      return `${start}0000${hexOfNumber(count, 2, 'little')}00000000010000`;
    },
  ],
];

type Event = 'start' | 'end' | 'sheet closed' | 'link lost' | 'link back' | 'app killed';
type Story = [title: string, events: (Event | Report)[], filed: [time: number, count: number][], sheets: number];

const stories: Story[] = [
  ['ended with the last ones', ['start', ['ON', 0, 0], ['ON', 10, 12], ['STOP', 11, 14]], [[11, 14]], 1],
  [
    'paused and ended on the device',
    [
      ['ON', 10, 12],
      ['PAUSE', 10, 12],
      ['STOP', 0, 0],
    ],
    [[10, 12]],
    1,
  ],
  [
    'told of again and again',
    [
      ['ON', 10, 12],
      ['ON', 10, 12],
      ['STOP', 10, 12],
      'sheet closed',
      ['ON', 10, 12],
      ['STOP', 10, 12],
      ['STOP', 0, 0],
    ],
    [[10, 12]],
    1,
  ],
  [
    'still told of when the next one is asked for',
    [
      ['ON', 10, 12],
      ['STOP', 10, 12],
      'sheet closed',
      'start',
      ['STOP', 10, 12],
      ['ON', 1, 2],
      ['ON', 5, 7],
      'end',
      ['STOP', 5, 7],
    ],
    [
      [10, 12],
      [5, 7],
    ],
    2,
  ],
  [
    'begun anew on the device',
    [
      ['ON', 10, 12],
      ['ON', 2, 3],
      ['ON', 6, 8],
      ['PAUSE', 6, 8],
      ['ON', 1, 1],
      ['STOP', 4, 5],
    ],
    [
      [10, 12],
      [6, 8],
      [4, 5],
    ],
    1,
  ],
  [
    'past what the counter can tell',
    [
      ['ON', 3000, 9998],
      ['ON', 3001, 10_001],
      ['STOP', 3010, 10_012],
    ],
    [
      [3000, 10_000],
      [10, 12],
    ],
    1,
  ],
  [
    'going on while the link is lost',
    [['ON', 10, 12], 'link lost', 'link back', ['ON', 20, 30], ['STOP', 20, 30]],
    [
      [10, 12],
      [10, 18],
    ],
    1,
  ],
  [
    'over when the link is back',
    [['ON', 10, 12], 'link lost', 'link back', ['STOP', 20, 30]],
    [
      [10, 12],
      [10, 18],
    ],
    1,
  ],
  [
    'followed by a faster one while the link is lost',
    [['ON', 100, 50], 'link lost', 'link back', ['ON', 50, 60], ['STOP', 50, 60]],
    [
      [100, 50],
      [50, 60],
    ],
    1,
  ],
  [
    'followed by a longer one that begins out of reach',
    [['ON', 10, 12], ['STOP', 10, 12], 'sheet closed', 'link lost', 'link back', ['ON', 20, 30], ['STOP', 20, 30]],
    [
      [10, 12],
      [20, 30],
    ],
    2,
  ],
  [
    'still told of when the app opens again',
    [
      ['ON', 10, 12],
      ['STOP', 10, 12],
      'sheet closed',
      'app killed',
      ['STOP', 10, 12],
      ['ON', 10, 12],
      ['ON', 1, 1],
      ['STOP', 1, 1],
    ],
    [
      [10, 12],
      [1, 1],
    ],
    2,
  ],
  [
    'going on while the app is closed',
    [['ON', 10, 12], 'app killed', ['ON', 20, 30], ['STOP', 20, 30]],
    [
      [10, 12],
      [10, 18],
    ],
    1,
  ],
  [
    'ended without another one after the app was closed',
    [['ON', 10, 12], 'app killed', ['STOP', 10, 12]],
    [[10, 12]],
    1,
  ],
  [
    'going on after a rest, a lost link and a closed app',
    [['ON', 10, 12], ['ON', 60, 12], 'link lost', 'app killed', ['ON', 70, 15], ['STOP', 70, 15]],
    [
      [60, 12],
      [10, 3],
    ],
    1,
  ],
  [
    'over when the app opens again',
    [['ON', 10, 12], 'app killed', ['STOP', 20, 30], 'sheet closed', 'app killed', ['STOP', 20, 30]],
    [
      [10, 12],
      [10, 18],
    ],
    1,
  ],
];
const played = kinds.flatMap(([kind, ...language]) =>
  stories.map(([title, ...story]) => [kind, title, ...language, ...story] as const),
);

test.each(played)('%s: a workout %s is filed once', async (kind, _, kcalOfOne, tell, events, filed, sheets) => {
  const disk = new MemoryDisk();
  const requests: number[][] = [];
  let shown = 0;
  const open = async () => {
    const all = await connected(kind, controllers[kind], () => new SimulatedDevice(kind), disk);
    all.navigator.stack.subscribe((stack) => {
      if (stack.at(-1)!.name.endsWith('SportDialog')) shown++;
    });
    return { ...all, controller: all.controller as unknown as CountdownController<CountdownState> };
  };
  let { clock, controller, device, navigator, uploaded, workouts } = await open();
  const happen: Record<Event, () => unknown> = {
    start: () => void controller.ask('ON'),
    end: () => void controller.changeWorkState('STOP'),
    'sheet closed': () => navigator.back(),
    'link lost': () => device.drop(),
    'link back': () => controller.link(),
    'app killed': async () => {
      requests.push(...uploaded());
      ({ clock, controller, device, navigator, uploaded, workouts } = await open());
      await workouts.sendUnsent();
    },
  };
  for (const event of events) {
    if (typeof event === 'string') await happen[event]();
    else device.say(tell(...event));
    await clock.advance(1000);
  }
  requests.push(...uploaded());
  expect([requests.map(([time, count]) => [time, count]), shown]).toEqual([filed, sheets]);
  const sum = (place: number) => requests.reduce((total, request) => total + request[place]!, 0);
  expect(sum(2)).toBeCloseTo(sum(1) * kcalOfOne);
});

/** What ropes tell while nobody trips over them */
const jumped: [DeviceEnum, tell: (state: number, count: number, speed: number) => string][] = [
  [
    'rope',
    (state, count, speed) => {
      const others = { time: count, interruptCount: 0, currentJumps: count, target: 0, mode: 1 };
      return ropeReports.write('status', { ...others, state, count, speed });
    },
  ],
  [
    'll_rope',
    (state, count, speed) => {
      const others = { time: count, trips: 0, currentJumps: count, kcal: 0 };
      return llRopeReports.write('live', { ...others, state, count, speed });
    },
  ],
];

test.each(jumped)('%s: a sheet tells the best of its own workout', async (kind, tell) => {
  const { clock, device, navigator } = await connected(kind, controllers[kind], () => new SimulatedDevice(kind));
  const bestOf = async (...reports: [state: number, count: number, speed: number][]) => {
    for (const report of reports) device.say(tell(...report));
    const { arguments: sheet } = navigator.top.value as Route<'LLSportDialog'>;
    navigator.back();
    await clock.advance(0);
    return [sheet.maxJumps, sheet.maxSpeed];
  };
  expect(await bestOf([1, 20, 190], [1, 50, 210], [0, 50, 0])).toEqual([50, 210]);
  expect(await bestOf([0, 50, 0], [1, 1, 60], [1, 10, 70], [0, 10, 0])).toEqual([10, 70]);
});
