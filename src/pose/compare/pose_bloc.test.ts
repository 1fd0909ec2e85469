import { expect, test } from 'vitest';
import type { PoseData } from '../pose_data';
import { PoseBloc } from './pose_bloc';

const pose = {} as PoseData;
const show = ({ state, isDetecting, targetPose, userPose }: PoseBloc) =>
  [state, isDetecting, targetPose, userPose].map(({ value }) => (value === pose ? 'pose' : value));

test('poses stay through a pause and are gone after a stop', () => {
  const bloc = new PoseBloc();
  bloc.pauseDetection();
  bloc.updateDisplaySnapshot({ targetPose: pose });
  expect(show(bloc)).toEqual(['PoseInitial', false, undefined, undefined]);

  bloc.startDetection();
  bloc.updateDisplaySnapshot({ targetPose: pose, userPose: pose });
  bloc.pauseDetection();
  expect(show(bloc)).toEqual(['DetectionInProgress', false, 'pose', 'pose']);

  bloc.startDetection();
  bloc.updateDisplaySnapshot({ userPose: pose });
  expect(show(bloc)).toEqual(['DetectionInProgress', true, undefined, 'pose']);

  bloc.stopDetection();
  expect(show(bloc)).toEqual(['DetectionPaused', false, undefined, undefined]);
});
