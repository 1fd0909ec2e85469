import { playGame } from '../kit/play_game';
import { field } from './level';
import { CatRound } from './round';

void playGame({
  ...field,
  texts: {
    en: {
      byTilt: 'Whit leaps by himself. Tilt the phone left and right to land on the next island, up to the flag.',
      byFinger: 'Whit leaps by himself. Hold a finger where he should land, up to the flag.',
    },
    'zh-CN': {
      byTilt: '伟特会自己跳。左右倾斜手机，让他落在下一座小岛上，一直跳到旗子那里！',
      byFinger: '伟特会自己跳。手指按住他该落下的方向，一直跳到旗子那里！',
    },
  },
  begin: () => new CatRound(),
});
