import {
  type ComponentPropsWithRef,
  type SyntheticEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react';
import { useLatest } from '@/lib/react/useLatest';
import { refusalStatus, replyBody } from '@/services/api/replies';
import { imageElementUrl, toStorageOriginalUrl } from '@/services/api/storageUrls';
import { isTooLarge } from '@/services/media/thumbnailCache/limits';
import { referrerPolicyForUrl } from '@/services/media/thumbnailCache/sources';
import type { CacheMode } from './imageState';
import { useCachedImage } from './useCachedImage';

export type { CacheMode };

export interface CachedImageProps extends Omit<ComponentPropsWithRef<'img'>, 'src'> {
  /** Identifies the image in the account's cache; empty to disable caching. */
  cacheKey: string;
  /** The network URL. Without it, "local-first" still shows a cached image for the key. */
  src?: string | null;
  cacheMode?: CacheMode;
}

/** URLs of the storage's resizer that failed while the original could be shown: each is tried only once in a visit. */
const notResized = new Set<string>();

/**
 * Not every installation of the storage can resize images. Where it can, the original of an image that it refuses
 * might stop the page.
 */
async function lacksResizer(url: string): Promise<boolean> {
  const reply = await fetch(url).catch(() => null);
  return reply?.status === 404 || (!!reply && refusalStatus(reply.status, await replyBody(reply)) === 403);
}

/**
 * An image that comes from the account's cache where possible. It stays invisible until it can be painted
 * completely, so that it never shows half-loaded or broken.
 */
export function CachedImage({
  cacheKey,
  src,
  cacheMode = 'network-race',
  loading = 'lazy',
  decoding = 'async',
  referrerPolicy,
  alt = '',
  style,
  onLoad,
  onError,
  ref,
  ...attributes
}: CachedImageProps) {
  const element = useRef<HTMLImageElement>(null);
  useImperativeHandle(ref, () => element.current!, []);
  const [failedSource, setFailedSource] = useState('');
  const [largeGif, setLargeGif] = useState('');
  const wanted = src ? imageElementUrl(src, src === largeGif) : '';
  const isOriginal = wanted === failedSource || notResized.has(wanted);
  const source = isOriginal ? toStorageOriginalUrl(wanted) : wanted;
  const { shown, noteLoaded, recover } = useCachedImage(element, {
    cacheKey,
    source,
    cacheMode,
    loading,
  });
  const { url, decoded, failed, loadedUrl } = shown;
  const onErrorNow = useLatest(onError);
  const isHidden = failed || !url || (!decoded && loadedUrl !== url);

  async function fail(event: SyntheticEvent<HTMLImageElement>): Promise<void> {
    if (await recover()) return;
    const canShowOriginal = source !== toStorageOriginalUrl(source) && (await lacksResizer(source));
    if (element.current?.getAttribute('src') !== url) return;
    if (canShowOriginal) setFailedSource(source);
    else onErrorNow.current?.(event);
  }

  return (
    <img
      {...attributes}
      ref={element}
      alt={alt}
      loading={decoded || url.startsWith('blob:') ? 'eager' : loading}
      decoding={decoded ? 'sync' : decoding}
      referrerPolicy={referrerPolicy ?? referrerPolicyForUrl(url || source)}
      src={url || undefined}
      style={isHidden ? { ...style, opacity: 0 } : style}
      onLoad={(event) => {
        if (!url || event.currentTarget.getAttribute('src') !== url) return;
        if (isTooLarge(event.currentTarget, source)) {
          if (src && imageElementUrl(src, true) !== wanted) setLargeGif(src);
          else void fail(event);
          return;
        }
        noteLoaded();
        if (source !== wanted) notResized.add(wanted);
        onLoad?.(event);
      }}
      onError={(event) => {
        if (event.currentTarget.getAttribute('src') === url) void fail(event);
      }}
    />
  );
}
