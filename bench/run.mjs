import { readdir } from 'node:fs/promises';
import { createServer } from 'vite';

// node bench/run.mjs [name …] [--long]: runs all measurements, or those named.
process.env.NODE_ENV = 'production'; // What people get: without the log for developers.
const wanted = process.argv.slice(2).filter((word) => word !== '--long');
const vite = await createServer({
  configFile: false,
  appType: 'custom',
  server: { middlewareMode: true, ws: false, watch: null },
  optimizeDeps: { noDiscovery: true },
});
for (const file of await readdir(import.meta.dirname)) {
  const name = file.match(/^(.+)\.bench\.ts$/)?.[1];
  if (!name || (wanted.length > 0 && !wanted.includes(name))) continue;
  console.log(`\n${name}`);
  const measurement = await vite.ssrLoadModule(`${import.meta.dirname}/${file}`);
  await measurement.run();
}
await vite.close();
