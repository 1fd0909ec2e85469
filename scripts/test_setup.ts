import { afterAll, vi } from 'vitest';
import { loadTexts, locale } from '../src/l10n/translate';

// Tests choose a language by setting `locale`; both tables are there for them.
await Promise.all([loadTexts('en'), loadTexts('zh-CN')]);

// Test files share one run of the modules, so each leaves things as it found them.
locale.value = 'zh-CN';
afterAll(() => {
  vi.unstubAllGlobals();
  vi.restoreAllMocks();
});
