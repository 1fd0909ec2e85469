import { type ReadonlySignal, type Signal, useSignal, useSignalEffect } from '@preact/signals';
import type { ComponentChildren } from 'preact';
import { useContext, useEffect } from 'preact/hooks';
import { safeAddress } from '../platform/safe_address';
import { dp } from './dp';
import { Surroundings } from './surroundings';
import { TintedIcon } from './tinted_icon';
import css from './image_from_url.module.css';

interface Props {
  /**
   * `asset://` leads to the app's own pictures, `file://` to its files on the device; `data:` holds the picture itself.
   * All else is an address in the web.
   */
  address: string;
  /** Design pixels. Without them the picture fills the room it has. */
  width?: number;
  height?: number;
  fit: 'cover' | 'contain' | 'fill';
  /** For pictures that say something the text around them doesn't. */
  alt?: string;
  /** Takes the place of a picture that can't be shown, or that has no address. */
  instead?: ComponentChildren;
}

type State = 'loading' | 'shown' | 'failed';

/** Until a picture that was lost is asked for again; then twice as long, up to a minute, as it may be gone for good. */
const firstRetryMs = 5000;
const longestRetryMs = 60_000;

export function ImageFromUrl({ width, height, ...picture }: Props) {
  const size = (length?: number) => (length === undefined ? '100%' : dp(length));
  return (
    <span class={css.box} style={{ width: size(width), height: size(height) }}>
      <Picture key={picture.address} {...picture} />
    </span>
  );
}

function Picture({ address, fit, alt = '', instead }: Omit<Props, 'width' | 'height'>) {
  const source = useSource(address);
  const state = useSignal<State>('loading');
  useRetries(source, state);
  const isRemote = !/^(asset:\/\/|file:\/\/|data:)/.test(address);

  if (source.value === null || state.value === 'failed') {
    if (instead !== undefined) return <>{instead}</>;
    return (
      <span class={css.failed} role={alt ? 'img' : undefined} aria-label={alt || undefined}>
        <TintedIcon name="ui_refresh" />
      </span>
    );
  }
  return (
    <span class={isRemote ? css.remote : ''} data-state={state}>
      {source.value && (
        <img
          src={source.value}
          alt={alt}
          style={{ objectFit: fit }}
          loading="lazy"
          decoding="async"
          draggable={false}
          onLoad={() => (state.value = 'shown')}
          onError={() => (state.value = 'failed')}
        />
      )}
    </span>
  );
}

/** Some pages stay open as long as the app: what got lost with the connection would be missing there all the time. */
function useRetries(source: ReadonlySignal<string | null | undefined>, state: Signal<State>) {
  useSignalEffect(() => {
    const address = source.value;
    if (!address || state.value !== 'failed') return undefined;
    const unseen = new Image();
    let timer = 0;
    const retryIn = (milliseconds: number) => {
      unseen.onerror = () => retryIn(Math.min(2 * milliseconds, longestRetryMs));
      timer = window.setTimeout(() => (unseen.src = address), milliseconds);
    };
    unseen.onload = () => (state.value = 'loading');
    retryIn(firstRetryMs);
    return () => {
      clearTimeout(timer);
      unseen.onload = unseen.onerror = null;
    };
  });
}

/** What the browser can load: undefined while a file is being looked up, null when there is nothing to load. */
function useSource(address: string) {
  const { files } = useContext(Surroundings);
  const source = useSignal(directSource(address));

  useEffect(() => {
    if (source.value !== undefined) return undefined;
    let url: string | undefined;
    let isGone = false;
    void files.read(address.replace(/^file:\/+/, '')).then((file) => {
      if (!isGone) source.value = file ? (url = URL.createObjectURL(file)) : null;
    });
    return () => {
      isGone = true;
      if (url) URL.revokeObjectURL(url);
    };
  }, []);
  return source;
}

function directSource(address: string) {
  if (address.startsWith('asset://')) return `/${address.slice('asset://'.length)}`;
  if (address.startsWith('file://')) return undefined;
  return address.startsWith('data:') ? address : (safeAddress(address) ?? null);
}
