import { expect, test } from 'vitest';
import { PoseActionBundle } from './pose_action_bundle';
import { PoseActionGroupCatalog } from './pose_action_group_catalog';
import { PoseActionTimeline } from './pose_action_timeline';

test('the catalogue holds every kind of movement once', () => {
  expect(PoseActionGroupCatalog.size).toBe(48);
  expect(PoseActionGroupCatalog.get('lunge')).toEqual({
    id: 'lunge',
    label: '弓步',
    region: 'lower',
    keyLandmarks: new Set(['leftKnee', 'rightKnee', 'leftHip', 'rightHip']),
    motionMode: 'pose',
    laterality: 'either',
    geometryNote: '前后脚，前膝弯',
    failHint: '前后分腿，前膝弯曲成弓步',
    activityPolicy: 'relativeToDemo',
    keyLandmarkWeight: 1.35,
    otherLandmarkWeight: 0.78,
  });
});

test.each([
  [[], 'none', 'relativeToDemo'],
  [['nope'], 'none', 'relativeToDemo'],
  [['squat', 'nope', 'torsoUpright'], 'squat+torsoUpright', 'relativeToDemo'],
  [['plankHold', 'kneeFlexHold'], 'plankHold+kneeFlexHold', 'poseOnly'],
  [['mountDismount'], 'mountDismount', 'poseOnly'],
  [['mirrorFollow'], 'mirrorFollow', 'relativeToDemo'],
])('a bundle of %j', (ids, label, policy) => {
  const { debugLabel, resolvedActivityPolicy } = PoseActionBundle.fromIds(ids);
  expect([debugLabel, resolvedActivityPolicy]).toEqual([label, policy]);
});

test('gaps belong to the segment before, the beginning to the first one', () => {
  const segment = (id: string, startMs: number, endMs: number, compare: boolean) => {
    return { actionGroupIds: [id], startMs, endMs, label: id, compare };
  };
  const timeline = new PoseActionTimeline('c', [
    segment('squat', 3000, 10000, true),
    segment('lunge', 12000, 20000, false),
  ]);
  const at = [-5, 1000, 3000, 10000, 11000, 12000, 25000];
  expect(at.map((ms) => timeline.labelAt(ms))).toEqual(['squat', 'squat', 'squat', 'squat', 'squat', 'lunge', 'lunge']);
  expect([timeline.resolve(5000).debugLabel, timeline.compareAt(12000)]).toEqual(['squat', false]);
  expect(timeline.resolve(5000)).toBe(timeline.resolve(6000));

  const empty = new PoseActionTimeline('c', []);
  expect([empty.resolve(0), empty.labelAt(0), empty.compareAt(0)]).toEqual([PoseActionBundle.empty, undefined, true]);
});
