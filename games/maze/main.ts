import { playGame } from '../kit/play_game';
import { field } from './maze';
import { MazeRound } from './round';

void playGame({
  ...field,
  texts: {
    en: {
      byTilt: 'Tilt the phone to roll through the maze. Fetch the little ones and be home before dark!',
      byFinger: 'Hold a finger where she should roll. Fetch the little ones and be home before dark!',
    },
    'zh-CN': {
      byTilt: '倾斜手机带刺猬妈妈走迷宫，接上小刺猬，天黑前回家！',
      byFinger: '手指按住她该去的方向，接上小刺猬，天黑前回家！',
    },
  },
  begin: () => new MazeRound(),
});
