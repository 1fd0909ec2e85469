import { playGame } from '../kit/play_game';
import { field } from './levels';
import { StarHeroRound } from './round';

void playGame({
  ...field,
  texts: {
    en: {
      byTilt: 'Tilt the phone to move the bat. Keep the star in the air and break all bricks.',
      byFinger: 'Drag the bat with a finger. Keep the star in the air and break all bricks.',
    },
    'zh-CN': {
      byTilt: '左右倾斜手机移动挡板，别让小星星落地，打碎所有砖块！',
      byFinger: '用手指拖动挡板，别让小星星落地，打碎所有砖块！',
    },
  },
  begin: () => new StarHeroRound(),
});
