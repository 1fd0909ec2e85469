import { loadTexts } from '../src/l10n/translate';

// Tests choose a language by setting `locale`; both tables are there for them.
await Promise.all([loadTexts('en'), loadTexts('zh-CN')]);
