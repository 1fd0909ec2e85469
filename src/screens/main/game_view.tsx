import { translate, translateWithParams } from '../../l10n/translate';
import { CardButton, WhiteCard } from '../shared/cards';
import type { GameController, GameParam } from './game_controller';
import css from './game_view.module.css';

/** The games that people play with the phone fixed to their equipment. */
export const GameView = ({ game }: { game: GameController }) => (
  <div class={css.view}>
    <header>
      <h1>{translate('tabFitnessGame')}</h1>
      <p>{translate('gamesHow')}</p>
    </header>
    <div class={css.count}>
      <h2>{translate('allGames')}</h2>
      {translateWithParams('gamesCount', { count: game.games.length })}
    </div>
    <ul class={css.games}>
      {game.games.map((one) => (
        <li key={one.html}>
          <Card game={one} onTap={() => game.playGame(one)} />
        </li>
      ))}
    </ul>
  </div>
);

const Card = ({ game, onTap }: { game: GameParam; onTap: () => void }) => (
  <WhiteCard class={css.card}>
    <div class={css.cover}>
      <img src={`/${game.image}`} alt="" loading="lazy" />
      <span class={css.tilt}>{translate('gameByTilt')}</span>
      <span class={css.way}>{translate(game.orientation === 'portrait' ? 'gameUpright' : 'gameOnItsSide')}</span>
    </div>
    <div class={css.facts}>
      <CardButton class={css.name} onClick={onTap}>
        {translate(game.title)}
      </CardButton>
      <p>{translate(game.text)}</p>
      <p class={css.product}>
        <img src={`/${game.productIcon}`} alt="" loading="lazy" />
        <span>{translateWithParams('gameWith', { product: translate(game.product) })}</span>
      </p>
    </div>
  </WhiteCard>
);
