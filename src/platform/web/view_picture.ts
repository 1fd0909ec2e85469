import { within } from '../clock';
import { logError } from '../log';
import { loadable } from '../safe_address';
import type { PictureOfView } from '../view_picture';
import { webClock } from './clock';
import { encodePicture } from './encode_picture';

/** Pictures that take longer to arrive are left out. */
const patienceMs = 5000;

/**
 * The browser draws HTML only inside an SVG, which may load nothing: style rules, pictures and icons are put into it.
 * From a `blob:` address it couldn't be read back, so it is written out as `data:`.
 */
export const pictureOfView: PictureOfView = async (view, pixelRatio) => {
  try {
    await picturesArrived(view);
    const { width, height } = sizeOf(view);
    const drawnWidth = Math.round(width * pixelRatio);
    const drawnHeight = Math.round(height * pixelRatio);
    const html = await new Copy(view).toHtml();
    const svg =
      `<svg xmlns="http://www.w3.org/2000/svg" width="${drawnWidth}" height="${drawnHeight}" viewBox="0 0 ${width} ${height}"` +
      ' preserveAspectRatio="none">' + // Rounding to whole pixels would leave a pale line at the edge else.
      `<foreignObject width="${width}" height="${height}">${html}</foreignObject></svg>`;

    const drawing = new Image();
    drawing.src = `data:image/svg+xml;charset=utf-8,${encodeURIComponent(svg)}`;
    await drawing.decode();
    const canvas = new OffscreenCanvas(drawnWidth, drawnHeight);
    canvas.getContext('2d')!.drawImage(drawing, 0, 0, drawnWidth, drawnHeight);
    return await encodePicture(canvas, { type: 'image/png' });
  } catch (error) {
    logError('picture of a view', error);
    return undefined;
  }
};

/** As laid out. What is seen of a turned page would be its other way round. */
function sizeOf(element: HTMLElement) {
  const { width, height } = getComputedStyle(element);
  return { width: Number.parseFloat(width), height: Number.parseFloat(height) };
}

async function picturesArrived(view: HTMLElement) {
  const pictures = Array.from(view.querySelectorAll('img'), (picture) => {
    picture.loading = 'eager'; // Out of sight, a lazy one would never come.
    return picture.decode().catch(() => {});
  });
  await within(webClock, patienceMs, Promise.all(pictures));
  await webClock.nextFrame(); // Who shows a picture once it has arrived has done so by then.
}

/** A view with everything that its look depends on, in one text. */
class Copy {
  /** By address: an icon may be there twenty times. */
  readonly #data = new Map<string, Promise<string>>();

  constructor(private readonly view: HTMLElement) {}

  async toHtml() {
    const copy = this.view.cloneNode(true) as HTMLElement;
    const { width, height } = sizeOf(this.view);
    // In the picture's corner, wherever it stands on the page.
    copy.style.cssText += `;position:relative;inset:auto;margin:0;transform:none;width:${width}px;height:${height}px`;
    for (const element of [copy, ...copy.querySelectorAll<HTMLElement>('*')]) {
      const style = element.getAttribute('style');
      if (style?.includes('url(')) element.setAttribute('style', await this.#withData(style));
      if (element instanceof HTMLImageElement && element.src) element.src = await this.#dataAt(element.src);
    }

    const style = document.createElement('style');
    const rules = [...document.styleSheets].flatMap((sheet) => this.#rulesIn(rulesOf(sheet)));
    style.textContent = await this.#withData(`${rules.join('\n')} * { transition: none !important }`);
    copy.prepend(style);
    return xmlOf(this.#withAncestors(copy));
  }

  /** Those that apply here. Without its steps, an animation shows how it ends. */
  #rulesIn(rules: ArrayLike<CSSRule>): string[] {
    return Array.from(rules).flatMap((rule) => {
      if (rule instanceof CSSKeyframesRule || rule instanceof CSSFontFaceRule) return [];
      // The picture has another size than the screen, so what depends on that is settled here.
      if (rule instanceof CSSMediaRule)
        return matchMedia(rule.conditionText).matches ? this.#rulesIn(rule.cssRules) : [];
      if (rule instanceof CSSLayerBlockRule) return [`@layer ${rule.name} {`, ...this.#rulesIn(rule.cssRules), '}'];
      if (rule instanceof CSSStyleRule && !this.#has(rule.selectorText)) return [];
      return [rule.cssText];
    });
  }

  #has(selector: string) {
    const elements = selector.replaceAll(/::[\w-]+/g, ':not(_)'); // The element itself in place of its `::before`.
    return this.view.matches(elements) || this.view.querySelector(elements) !== null;
  }

  async #withData(css: string) {
    const parts = css.split(/url\((?:"([^"]*)"|'([^']*)'|([^)]*))\)/);
    const text = [parts[0]!];
    for (let index = 1; index < parts.length; index += 4) {
      const address = parts[index] ?? parts[index + 1] ?? parts[index + 2]!;
      text.push(`url("${await this.#dataAt(address)}")`, parts[index + 3]!);
    }
    return text.join('');
  }

  #dataAt(address: string): Promise<string> | string {
    if (address.startsWith('data:')) return address;
    const whole = new URL(address, location.href).href;
    const known = this.#data.get(whole) ?? fetchData(whole);
    this.#data.set(whole, known);
    return known;
  }

  /** Style rules name the elements around the view, too, and it inherits from them. They themselves aren't drawn. */
  #withAncestors(copy: HTMLElement) {
    const parent = this.view.parentElement!;
    const screen = this.view.closest<HTMLElement>('[data-layer]') ?? document.body;
    let outermost = parent.cloneNode() as HTMLElement;
    const { width, height } = sizeOf(screen);
    outermost.style.cssText = `all:initial;display:block;container-type:size;width:${width}px;height:${height}px;${inheritedFrom(parent)}`;
    outermost.append(copy);
    for (let around = parent.parentElement; around && around !== document.body; around = around.parentElement) {
      const shell = around.cloneNode() as HTMLElement;
      shell.style.cssText = 'display:contents';
      shell.append(outermost);
      outermost = shell;
    }
    outermost.lang = document.documentElement.lang; // Chinese and Japanese draw some characters differently.
    return outermost;
  }
}

const inherited = ['color', 'font', 'letter-spacing', 'line-break', 'overflow-wrap', 'text-align', 'white-space'];

function inheritedFrom(element: HTMLElement) {
  const style = getComputedStyle(element);
  const variables = [...element.computedStyleMap().keys()].filter((name) => name.startsWith('--'));
  return [...inherited, ...variables].map((name) => `${name}:${style.getPropertyValue(name)}`).join(';');
}

/** One picture that can't be had leaves a gap and not the whole undrawn. */
async function fetchData(address: string): Promise<string> {
  try {
    const signal = AbortSignal.timeout(patienceMs);
    const load = (cache?: RequestCache) => fetch(loadable(address), { signal, cache });
    // Many hosts allow reading only when asked. What was merely shown before lies in the browser's cache without that.
    const response = await load().catch(() => load('reload'));
    if (!response.ok) throw new Error(`HTTP ${response.status}`);
    const content = await response.blob();
    return await new Promise((resolve, reject) => {
      const reader = new FileReader();
      reader.onload = () => resolve(reader.result as string);
      reader.onerror = () => reject(reader.error!);
      reader.readAsDataURL(content);
    });
  } catch (error) {
    logError('picture in a view', error);
    return "data:image/svg+xml,<svg xmlns='http://www.w3.org/2000/svg'/>"; // Without any, a torn picture would be drawn.
  }
}

/** People's names hold halves of emoji and control characters, which no XML may. */
const xmlOf = (element: HTMLElement) =>
  new XMLSerializer()
    .serializeToString(element)
    .toWellFormed()
    // oxlint-disable-next-line no-control-regex
    .replaceAll(/[\u0000-\u0008\u000b\u000c\u000e-\u001f\ufffe\uffff]/g, '');

/** The link to a file that was asked for without a connection stays in the page, and refuses to be read. */
function rulesOf(sheet: CSSStyleSheet): ArrayLike<CSSRule> {
  try {
    return sheet.cssRules;
  } catch {
    return [];
  }
}
