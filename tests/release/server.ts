import { cpSync, mkdtempSync, readdirSync, readFileSync, renameSync, rmSync, statSync, writeFileSync } from 'node:fs';
import { createServer } from 'node:http';
import type { AddressInfo } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import express from 'express';
import { standInBackend } from '../../server/stand_in';

/** Serves the app as it was built for the journeys, until `release` puts another version in its place. */
export async function serveRelease() {
  const folder = mkdtempSync(join(tmpdir(), 'release-'));
  cpSync(`node_modules/.cache/journeys/${process.env.JOURNEYS_PORT}/app`, folder, { recursive: true });
  const worker = join(folder, 'sw.js');
  const picturesAndSounds = /\{[^{}]*"url":"assets\/\w+\/[^}]*\},?/g; // They would only take time.
  writeFileSync(worker, readFileSync(worker, 'utf8').replaceAll(picturesAndSounds, ''));
  const { app } = standInBackend();
  let oldPage: string | undefined;
  app.get('/', ({ url }, response, next) => void (url === '/' && oldPage ? response.send(oldPage) : next()));
  app.use(express.static(folder, { cacheControl: false }));
  const server = createServer(app);
  let releases = 0;
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  return {
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    release: () => renameParts(folder, ++releases),
    /** The same, but networks on the way still hand out what they have copied of the last version. */
    releaseBehindOldPage(copies: 'page' | 'page and first files' = 'page') {
      oldPage = readFileSync(join(folder, 'index.html'), 'utf8');
      for (const [file] of copies === 'page' ? [] : oldPage.matchAll(/\/assets\/[^"]+\.js/g)) {
        const code = readFileSync(join(folder, file));
        app.get(file, (_, response) => void response.type('js').send(code));
      }
      renameParts(folder, ++releases);
    },
    close() {
      server.closeAllConnections();
      server.close();
      rmSync(folder, { recursive: true });
    },
  };
}

/** The same app, but each file whose name changes with its content has another name: the old ones are gone. */
function renameParts(folder: string, release: number) {
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((file) =>
    statSync(join(folder, file)).isFile(),
  );
  const hashes = files.flatMap((file) => /^(?:assets|engines)\/[^/]+-([\w-]{8})\.\w+$/.exec(file)?.[1] ?? []);
  const anyHash = new RegExp(hashes.join('|'), 'g');
  const renamed = (text: string) => text.replaceAll(anyHash, (hash) => `v${release}${hash.slice(2)}`);
  for (const file of files) {
    const path = join(folder, file);
    if (/\.(js|css|html)$/.test(file)) writeFileSync(path, renamed(readFileSync(path, 'utf8')));
    renameSync(path, join(folder, renamed(file)));
  }
}
