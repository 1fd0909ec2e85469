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
  const picturesAndSounds = /\{url:"assets\/\w+\/[^}]*\},?/g; // They would only take time.
  writeFileSync(worker, readFileSync(worker, 'utf8').replaceAll(picturesAndSounds, ''));
  const { app } = standInBackend();
  app.use(express.static(folder, { cacheControl: false }));
  const server = createServer(app);
  await new Promise<void>((resolve) => server.listen(0, '127.0.0.1', resolve));
  return {
    address: `http://127.0.0.1:${(server.address() as AddressInfo).port}`,
    release: () => renameParts(folder),
    close() {
      server.closeAllConnections();
      server.close();
      rmSync(folder, { recursive: true });
    },
  };
}

/** The same app, but each file whose name changes with its content has another name: the old ones are gone. */
function renameParts(folder: string) {
  const files = readdirSync(folder, { recursive: true, encoding: 'utf8' }).filter((file) =>
    statSync(join(folder, file)).isFile(),
  );
  const hashes = files.flatMap((file) => /^(?:assets|engines)\/[^/]+-([\w-]{8})\.\w+$/.exec(file)?.[1] ?? []);
  const anyHash = new RegExp(hashes.join('|'), 'g');
  const renamed = (text: string) => text.replaceAll(anyHash, (hash) => `next${hash.slice(4)}`);
  for (const file of files) {
    const path = join(folder, file);
    if (/\.(js|css|html)$/.test(file)) {
      const text = renamed(readFileSync(path, 'utf8'));
      writeFileSync(path, text.replace(/(url:"index.html",revision:)"\w+"/, '$1"next"'));
    }
    renameSync(path, join(folder, renamed(file)));
  }
}
