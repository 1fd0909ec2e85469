import { playGame } from '../kit/play_game';
import { field, SpaceFistRound } from './round';

void playGame({
  ...field,
  texts: {
    en: {
      byTilt: 'Shake the phone to punch, tilt it to aim. Spare the green satellites!',
      byFinger: 'Tap the rocks when their ring closes. Spare the green satellites!',
    },
    'zh-CN': {
      byTilt: '晃动手机出拳，左右倾斜瞄准。绿色小卫星是朋友，别打它！',
      byFinger: '光圈收拢时点击陨石出拳。绿色小卫星是朋友，别打它！',
    },
  },
  begin: () => new SpaceFistRound(),
});
