import { readFileSync } from 'node:fs';
import { build, type Plugin } from 'vite';

/** Where the app finds each game, and what that is made of. */
const games: Record<string, string> = {
  'assets/html/TarvexGame/Glidero/spacefist/spacefist.html': 'space_fist',
  'assets/html/TarvexGame/Brontal/brickbuster/frame.html': 'star_hero',
  'assets/html/TarvexGame/Brontal/cat/cat.html': 'cat',
  'assets/html/TarvexGame/Brontal/maze/maze.html': 'maze',
};

/** Puts each game into a single page, because the frame in which it runs can't load anything more. */
export const gamePages = (): Plugin => ({
  name: 'game-pages',
  async generateBundle() {
    const pages = Object.entries(games).map(async ([fileName, game]) => ({ fileName, source: await gamePage(game) }));
    for (const page of await Promise.all(pages)) this.emitFile({ type: 'asset', ...page });
  },
  configureServer({ middlewares }) {
    middlewares.use(async (request, response, next) => {
      const game = games[request.url!.slice(1)];
      if (!game) return next();
      response.setHeader('content-type', 'text/html; charset=utf-8');
      response.end(await gamePage(game));
    });
  },
});

async function gamePage(game: string) {
  const built = await build({
    configFile: false,
    logLevel: 'warn',
    publicDir: false,
    build: {
      write: false,
      target: 'chrome120',
      lib: { entry: `games/${game}/main.ts`, formats: ['iife'], name: 'game' },
    },
  });
  const [bundle] = [built].flat();
  if (!bundle || !('output' in bundle)) throw new Error(`${game} was not built`);
  const code = bundle.output[0].code.replaceAll('</', '<\\/'); // Or the text of a tag would end the script.
  return readFileSync('games/game.html', 'utf8').replace('/* game */', () => code);
}
