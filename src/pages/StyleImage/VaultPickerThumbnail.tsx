import { useState } from 'react';
import { CachedImage } from '@/components/media/CachedImage/CachedImage';
import { ImageIcon } from '@/features/generation/images/icons';
import { useResolvedUrl } from '@/lib/react/useResolvedUrl';
import { thumbnailUrlOf, type VaultPickerItem } from './vaultItems';

export function VaultPickerThumbnail({ item }: { item: VaultPickerItem }) {
  const key = `${item.source}:${item.id}`;
  const url = useResolvedUrl(key, () => thumbnailUrlOf(item));
  const [brokenUrl, setBrokenUrl] = useState<string | null>(null);

  if (!url || url === brokenUrl) return <ImageIcon />;
  const showPlaceholder = () => setBrokenUrl(url);
  return url.startsWith('blob:') ? (
    <img src={url} alt="" loading="lazy" onError={showPlaceholder} />
  ) : (
    <CachedImage cacheKey={`vault-image-picker:${key}:thumbnail`} src={url} onError={showPlaceholder} />
  );
}
