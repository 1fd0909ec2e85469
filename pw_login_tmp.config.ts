import { defineConfig } from '@playwright/test';
import { findChromium } from './scripts/chromium.mjs';

// A port and a build of their own, so that the journeys never meet an app that is being worked on.
// Playwright reads this file again in each worker: the environment carries the first choice to them.
const port = (process.env.JOURNEYS_PORT ??= String(20_000 + (process.pid % 20_000)));
const build = '/tmp/login/build';

export default defineConfig({
  testDir: '/work/main/tests',
  testMatch: '*.journey.ts',
  outputDir: 'node_modules/.cache/journey-traces',
  forbidOnly: !!process.env.CI,
  use: {
    baseURL: `http://127.0.0.1:${port}`,
    viewport: { width: 412, height: 915 },
    hasTouch: true,
    isMobile: true,
    locale: 'en-GB',
    serviceWorkers: 'block',
    trace: 'retain-on-failure',
    launchOptions: {
      executablePath: findChromium(),
      args: ['--disable-quic', '--disable-background-networking', '--disable-component-update'],
    },
  },
  webServer: {
    command: `npx vite build --emptyOutDir --outDir ${build} --logLevel warn && npx vite preview --outDir ${build} --bypass-lock`,
    env: { PORT: port },
    url: `http://127.0.0.1:${port}`,
  },
});
