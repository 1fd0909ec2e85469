import { createContext } from 'preact';
import type { Files } from '../platform/files';
import type { Navigator } from '../platform/navigator';

/** What shared views need of the app around them, so that pages needn't hand it on. */
export interface Surroundings {
  navigator: Navigator;
  files: Files;
}

/** Given by the root view, above all pages. */
export const Surroundings = createContext({} as Surroundings);
