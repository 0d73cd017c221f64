import { type ComponentProps, type CSSProperties, useRef } from 'react';
import { CachedImage, type CacheMode } from '../CachedImage/CachedImage';
import { isZoomed } from './transform';
import { useZoom } from './useZoom';

export interface ZoomableImageProps extends Omit<ComponentProps<'img'>, 'ref'> {
  maxScale?: number;
  doubleTapScale?: number;
  /** With a key, the image is loaded through the account's cache. */
  cacheKey?: string;
  cacheMode?: CacheMode;
}

/**
 * An image that can be pinched, panned and double-tapped. Taps on it don't reach the elements behind it, so a
 * viewer closes only when the user taps beside the image.
 */
export function ZoomableImage({
  maxScale = 4,
  doubleTapScale = 2,
  cacheKey = '',
  cacheMode = 'local-first',
  src,
  alt = '',
  style,
  onClick,
  onLoad,
  ...attributes
}: ZoomableImageProps) {
  const element = useRef<HTMLImageElement>(null);
  const { transform, isTouched, reset, handlers } = useZoom(element, src, { maxScale, doubleTapScale });
  const zoomed = isZoomed(transform);

  const image = {
    ...attributes,
    ...handlers,
    ref: element,
    src,
    draggable: false,
    style: {
      ...style,
      touchAction: zoomed ? 'none' : 'pan-y',
      userSelect: 'none',
      WebkitUserSelect: 'none',
      transform: `translate3d(${transform.x}px, ${transform.y}px, 0) scale(${transform.scale})`,
      transformOrigin: 'center',
      transition: isTouched ? 'none' : 'transform 0.16s ease-out',
      willChange: 'transform',
      cursor: zoomed ? 'grab' : style?.cursor,
    } satisfies CSSProperties,
    onClick: (event) => {
      event.stopPropagation();
      onClick?.(event);
    },
    onLoad: (event) => {
      reset();
      onLoad?.(event);
    },
  } satisfies ComponentProps<'img'>;

  return <CachedImage {...image} alt={alt} cacheKey={cacheKey} cacheMode={cacheMode} />;
}
