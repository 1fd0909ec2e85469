import { chromium } from '@playwright/test';
import { build, type Rolldown } from 'vite';
import { findChromium } from '../../scripts/chromium.mjs';

const address = 'http://localhost/';

export async function buildPage(): Promise<string> {
  const [built] = (await build({
    configFile: false,
    logLevel: 'error',
    build: { write: false, lib: { entry: 'tests/history/page.ts', formats: ['es'] } },
  })) as Rolldown.RolldownOutput[];
  return built!.output[0].code;
}

/** Starts a browser that keeps its data in `profile`, with a page that has the app's history and nothing else. */
export async function openBrowser(profile: string, script: string) {
  const browser = await chromium.launchPersistentContext(profile, { executablePath: findChromium() });
  const page = browser.pages()[0]!;
  await page.route(address, (route) => route.fulfill({ contentType: 'text/html', body: '<body>' }));
  await page.goto(address);
  await page.addScriptTag({ type: 'module', content: script });
  await page.waitForFunction(() => 'trainingHistory' in globalThis);
  return { browser, page };
}
