import type { MessageKey } from '../../l10n/translate';
import type { Navigator, Route } from '../../platform/navigator';

export interface GameParam extends NonNullable<Route<'/js_game'>['arguments']> {
  title: MessageKey;
  /** How it is played, in a line */
  text: MessageKey;
  image: string;
  /** What the phone is fixed to */
  product: MessageKey;
  productIcon: string;
}

const [wheelIcon, kitIcon] = ['assets/img/icon_product_15.png', 'assets/img/icon_product_17.png'];

export class GameController {
  readonly games: readonly GameParam[] = [
    {
      html: 'assets/html/TarvexGame/Glidero/spacefist/spacefist.html',
      image: 'assets/img/31.jpg',
      title: 'gameSpaceFist',
      text: 'gameSpaceFistHow',
      product: '健腹轮',
      productIcon: wheelIcon,
      orientation: 'portrait',
    },
    {
      html: 'assets/html/TarvexGame/Brontal/brickbuster/frame.html',
      image: 'assets/img/91_1.jpg',
      title: 'gameStarHero',
      text: 'gameStarHeroHow',
      product: 'fitnessKit',
      productIcon: kitIcon,
      orientation: 'reverseLandscape',
    },
    {
      html: 'assets/html/TarvexGame/Brontal/cat/cat.html',
      image: 'assets/img/91_3.jpg',
      title: 'gameCat',
      text: 'gameCatHow',
      product: 'fitnessKit',
      productIcon: kitIcon,
      orientation: 'reverseLandscape',
    },
    {
      html: 'assets/html/TarvexGame/Brontal/maze/maze.html',
      image: 'assets/img/91_2.jpg',
      title: 'gameMaze',
      text: 'gameMazeHow',
      product: 'fitnessKit',
      productIcon: kitIcon,
      orientation: 'reverseLandscape',
    },
  ];

  constructor(
    private readonly navigator: Navigator,
    /** Games are played by finger where the answer is no. */
    private readonly askForMotion: () => Promise<unknown>,
  ) {}

  playGame = async (game: GameParam) => {
    await this.askForMotion();
    await this.navigator.push('/js_game', game);
  };
}
