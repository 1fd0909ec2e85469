import type { Plugin } from 'vite';

/**
 * Adds `index.html` once more, under a name that changes with its content. That is the one phones keep: of `index.html`
 * itself, networks may hand out an old copy, whose files are gone.
 */
export const keptPage = (): Plugin => ({
  name: 'kept-page',
  enforce: 'post',
  generateBundle: {
    order: 'post',
    handler(_, bundle) {
      const page = bundle['index.html'];
      if (page?.type === 'asset') this.emitFile({ type: 'asset', name: 'index.html', source: page.source });
    },
  },
});
