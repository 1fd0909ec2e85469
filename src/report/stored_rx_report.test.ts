import { expect, test } from 'vitest';
import type { JsonMap } from '../platform/json_fields';
import { sessionFromReport } from '../pose/record/training_session_record';
import { demoLesson, recordDemoLesson } from './demo_session.fixture';
import { composeFromDetail, hydrateRxForDetail } from './stored_rx_report';
import { composeLocal } from './training_rx_report';

const report = recordDemoLesson();
const recordWith = (rxReport?: JsonMap) =>
  sessionFromReport({ id: 'a', report, localSummary: '', videoTitle: '热身', rxReport });

/** Knows the demo lesson by its course alone. */
const catalog = {
  loadByKbId: async () => undefined,
  load: async (courseId?: string) => (courseId === demoLesson.courseId ? demoLesson : undefined),
};
const hydrate = (rxReport?: JsonMap, minutesLater = 60) =>
  hydrateRxForDetail(recordWith(rxReport), catalog, report.endedAt + minutesLater * 60_000);

const withoutReport = {
  schema: 'Tarvex_rx_v1',
  source: 'local_from_detail',
  kbBacked: false,
  scorePercent: 80,
  riskLevel: 'low',
  diagnosis: [],
  doctorAdvice: '',
};
const courseId = demoLesson.courseId;

test.each<[string, JsonMap | undefined, JsonMap]>([
  ['no report', undefined, withoutReport],
  [
    'no diagnosis',
    {
      courseId,
      kbId: 'old',
      source: 'kb_personalized',
      prescriptionPending: false,
      diagnosis: [],
      rx: { emergency: '停' },
    },
    { kbId: 'old', kbBacked: true, diagnosis: [{ name: '整体姿态尚可' }], rx: { emergency: '停' } },
  ],
  [
    'a diagnosis that the AI still writes',
    { courseId, prescriptionPending: true, diagnosis: [], doctorAdvice: '' },
    { diagnosis: [], doctorAdvice: '', prescriptionPending: false, hotspots: [{}], kbId: demoLesson.kbId },
  ],
  ['a match', { mode: 'pk', players: [] }, { mode: 'pk', players: [] }],
])('a stored session with %s', async (_, stored, expected) => {
  expect(await hydrate(stored)).toMatchObject(expected);
});

test('nobody waits for ever for an answer of the AI', async () => {
  const waiting = composeLocal({ report });
  expect(await hydrate(waiting, 1)).toEqual(waiting);
  expect(await hydrate(waiting, 10)).toEqual({ ...waiting, prescriptionPending: false });
});

test('out of a record and a knowledge base', () => {
  const rx = composeFromDetail(recordWith(), demoLesson);
  expect(rx).toMatchObject({ kbBacked: true, courseId, diagnosis: [{ name: '整体姿态尚可' }] }); // It keeps no joints.
});
