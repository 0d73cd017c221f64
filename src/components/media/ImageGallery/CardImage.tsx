import { CachedImage } from '../CachedImage/CachedImage';
import type { GalleryImage } from './images';
import { thumbnailKey } from './useCardImage';

/** A thumbnail, or the style sheet's placeholder if there is none. */
export function CardImage({ image, url }: { image: GalleryImage; url: string }) {
  if (!url) return null;
  // The data is on the device already.
  if (url.startsWith('blob:')) return <img src={url} alt="" decoding="async" />;
  return <CachedImage cacheKey={thumbnailKey(image.source, image.id)} src={url} alt="" />;
}
