import { later } from './later';

/** For routes that are still to come: they say so. */
export const unbuilt = { view: later(async () => (await import('./unbuilt')).Unbuilt) };
