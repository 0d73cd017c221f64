import { useEffect, useRef, useState } from 'react';
import { rewriteDownloadHost } from '@/services/media/deviceFiles/downloadMirror';
import type { ImageSource } from '@/services/vault/roleImages';
import { getVaultImageUrl } from '@/services/vault/vaultImages';
import { CardImage } from './CardImage';
import type { GalleryImage } from './images';
import { type ImageOptions, useCardImage } from './useCardImage';

interface PickerBarProps extends ImageOptions {
  image: GalleryImage;
  confirmLabel: string;
  onConfirm?: (url: string, id: string, source: ImageSource) => void;
  onError: (error: string) => void;
}

/** The selected image, and the button that confirms the choice. */
export function PickerBar({ image, confirmLabel, onConfirm, onError, strict, mirror }: PickerBarProps) {
  const preview = useCardImage(image, { strict, mirror });
  const [isReading, setReading] = useState(false);
  const isThere = useRef(false);
  useEffect(() => {
    isThere.current = true;
    return () => {
      isThere.current = false;
    };
  }, []);

  async function confirm(): Promise<void> {
    setReading(true);
    onError('');
    try {
      const url = await urlOf(image, mirror);
      if (isThere.current) {
        if (url) onConfirm?.(url, image.id, image.source);
      } else if (url.startsWith('blob:')) {
        URL.revokeObjectURL(url);
      }
    } catch (error) {
      console.warn('[ImageGallery] read selected image failed:', error);
      onError('读取图片失败，请稍后重试');
    }
    setReading(false);
  }

  const isUsable = image.source === 'uploaded' || Boolean(image.directUrl);
  return (
    <div className="ag-picker-bar" data-bottom-bar>
      <span className="ag-picker-preview">
        <CardImage image={image} url={preview} />
      </span>
      <span className="ag-picker-text">已选择一张图片</span>
      <button
        type="button"
        className="button button--small button--primary ag-confirm"
        disabled={isReading || !isUsable}
        onClick={confirm}
      >
        {isReading ? '读取中…' : confirmLabel}
      </button>
    </div>
  );
}

/** The URL for the caller, who has to revoke it if it is an object URL. */
const urlOf = async ({ source, id, directUrl = '' }: GalleryImage, mirror: string | null): Promise<string> =>
  source === 'uploaded' ? getVaultImageUrl(id) : rewriteDownloadHost(directUrl, mirror);
