/** Another at each start, so that no text from outside can name it. */
const mark = crypto.getRandomValues(new Uint32Array(4)).join('-');

/**
 * From here on the browser runs only the app's own files and what is marked. A text from outside that gets into a page
 * as HTML, or an address that starts with `javascript:`, stays without effect.
 */
export function runOwnCodeOnly() {
  const policy = document.createElement('meta');
  policy.httpEquiv = 'Content-Security-Policy';
  // Small workers are built into the script that starts them, and begin from a `blob:`.
  policy.content = `script-src 'self' 'nonce-${mark}'; worker-src 'self' blob:; object-src 'none'; base-uri 'none'; form-action 'none'`;
  document.head.append(policy);
}

/** For a page of our own that goes into a frame together with its code: the frame keeps to the same policy. */
export const marked = (page: string) => page.replace('<script>', `<script nonce="${mark}">`);
