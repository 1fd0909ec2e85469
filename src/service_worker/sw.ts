import { ExpirationPlugin } from 'workbox-expiration';
import { PrecacheController, PrecacheRoute } from 'workbox-precaching';
import { registerRoute } from 'workbox-routing';
import { CacheFirst, StaleWhileRevalidate } from 'workbox-strategies';

declare const self: ServiceWorkerGlobalScope & {
  /** All that a start needs. Files without a revision have another name once their content changes. */
  files: { url: string; revision: string | null }[];
};
const files = self.files; // The build puts the list in the place of these words.

const kept = new PrecacheController();
kept.addToCacheList(files);
registerRoute(new PrecacheRoute(kept));

/** One after the other, hundreds of small files take minutes on a slow line. All at once, they would hold up the app. */
const lanes = 4;

async function fetchFiles(event: ExtendableEvent) {
  const left = files.values();
  const fetchNext = async () => {
    for (const { url, revision } of left) {
      // On the way to the phone, networks keep copies of files, and hand them out long after a release. An address that belongs
      // to one content has no old copy.
      const address = revision ? `${url}?${revision}` : url;
      const request = new Request(address, { cache: revision ? 'reload' : 'default', priority: 'low' });
      const params = { cacheKey: kept.getCacheKeyForURL(url) };
      await Promise.all(kept.strategy.handleAll({ event, request, params }));
    }
  };
  await Promise.all(Array.from({ length: lanes }, fetchNext));
}

// `index.html` under a name of its own: it came together with the files that it asks for.
const page = files.find(({ url }) => /^assets\/index-[\w-]+\.html$/.test(url))!.url;
/** What the backend answers, pages in frames among it, and what people may want to read. */
const isNoApp = /^\/(fit|media|stand-in|veltrano_website|licences)\b/;
registerRoute(
  ({ request, url, sameOrigin }) =>
    sameOrigin && (url.pathname === '/' || (request.mode === 'navigate' && !isNoApp.test(url.pathname))),
  async ({ request }) => (await kept.matchPrecache(page)) ?? fetch(request),
);

registerRoute(
  ({ url, sameOrigin }) => sameOrigin && url.pathname.startsWith('/engines/'),
  new CacheFirst({
    cacheName: 'engines',
    matchOptions: { ignoreVary: true }, // One file may be asked for as a module and as plain data.
    plugins: [new ExpirationPlugin({ maxEntries: 20, purgeOnQuotaError: true })],
  }),
);

registerRoute(
  ({ request }) => request.destination === 'image',
  // Another picture may take the place of one under the same name.
  new StaleWhileRevalidate({
    cacheName: 'pictures',
    fetchOptions: {
      mode: 'cors', // Only what another host lets us read can be kept. The rest is shown all the same.
      credentials: 'same-origin',
      cache: 'no-cache', // Else the browser's own cache would answer, for weeks with the old picture.
    },
    plugins: [
      new ExpirationPlugin({ maxEntries: 300, purgeOnQuotaError: true }),
      { handlerDidError: ({ request }) => fetch(request) },
    ],
  }),
);

// A new version takes over at once. `app/new_version.ts` decides when it is shown.
self.addEventListener('install', (event) => {
  event.waitUntil(fetchFiles(event));
  void self.skipWaiting();
});
self.addEventListener('activate', (event) => {
  void loadStuckPagesAnew();
  event.waitUntil(self.clients.claim());
  void kept.activate(event); // Deletes what only the last version needed.
});

/**
 * Earlier versions could keep a page whose files had gone from the server. People then saw nothing but the icon, at every
 * start, and nothing ran that could have helped. Where the app runs, one of its windows holds a lock.
 */
async function loadStuckPagesAnew() {
  const windows = self.clients.matchAll({ type: 'window' }); // Asked first: those of a first visit come with the claim.
  const { held = [] } = await navigator.locks.query();
  if (held.length > 0) return;
  for (const window of await windows) if (new URL(window.url).pathname === '/') void window.navigate(window.url);
}

/** A tap on a notification leads to the app, and then it has done its work. */
self.addEventListener('notificationclick', (event) => {
  event.notification.close();
  event.waitUntil(showApp());
});

async function showApp() {
  const [app] = await self.clients.matchAll({ type: 'window', includeUncontrolled: true });
  await (app ? app.focus() : self.clients.openWindow('/'));
}
