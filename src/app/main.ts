// Whoever has an older browser reads in index.html that it is too old.
if (CSS.supports('mask-image: none')) {
  // On its own, so that no style file keeps the browser from drawing the icon at once.
  import('./run').catch((error: unknown) => {
    console.error(error);
    setTimeout(startAnew, 3000); // The connection broke, or a new version took the place of these files.
  });
}
