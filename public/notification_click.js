// Part of the service worker: a tap on a notification leads to the app, and then it has done its work.
addEventListener('notificationclick', (event) => {
  event.notification.close();
  event.waitUntil(
    clients
      .matchAll({ type: 'window', includeUncontrolled: true })
      .then(([app]) => (app ? app.focus() : clients.openWindow('/'))),
  );
});
