import { buildPart, openEmptyBrowser } from '../killable_browser';

export const buildPage = () => buildPart('tests/history/page.ts');

/** Starts a browser that keeps its data in `profile`, with a page that has the app's history and nothing else. */
export async function openBrowser(profile: string, script: string) {
  const { browser, page } = await openEmptyBrowser(profile);
  await page.addScriptTag({ type: 'module', content: script });
  await page.waitForFunction(() => 'trainingHistory' in globalThis);
  return { browser, page };
}
