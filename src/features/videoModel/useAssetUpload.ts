import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { SONG_FILES } from '@/components/audio/songFiles';
import { useFileChooser } from '@/lib/react/useFileChooser';
import { errorText } from '@/services/api/errorText';
import type { ViduAsset, ViduMediaType } from '@/services/mv/model/vidu';
import { uploadViduAsset } from '@/services/mv/viduVideo';

/** Updates the current list, which may have changed during a long upload. */
export type ChangeAssets = (update: (held: ViduAsset[]) => ViduAsset[]) => void;

const ACCEPTED_FILES: Record<ViduMediaType, string> = {
  image: '.jpg,.jpeg,.png,.webp,.bmp,image/jpeg,image/png,image/webp,image/bmp',
  video: '.mp4,.mov,.avi,.webm,.mkv,.flv,.mxf,.ts,video/*',
  audio: SONG_FILES,
};

export interface AssetSlot {
  mediaType: ViduMediaType;
  assets: ViduAsset[];
  max: number;
  disabled?: boolean;
  onChange: ChangeAssets;
}

interface UploadPolicy {
  /**
   * Adds each asset as soon as it is uploaded. By default, the picked files are added all
   * together or not at all.
   */
  addEach?: boolean;
}

/** Uploads the picked files one after another, as many as the slot has room for. */
export function useAssetUpload(
  { mediaType, assets, max, disabled = false, onChange }: AssetSlot,
  { addEach = false }: UploadPolicy = {},
) {
  const { t } = useTranslation('viduVideo');
  const { t: tCommon } = useTranslation('common');
  const [uploading, setUploading] = useState(false);
  const [error, setError] = useState('');
  const room = max - assets.length;
  /** Only cuts off new assets, because the list may meanwhile belong to a mode that allows more. */
  const append = (added: ViduAsset[]) =>
    onChange((held) => [...held, ...added.slice(0, Math.max(0, max - held.length))]);

  async function upload(files: File[]): Promise<void> {
    setUploading(true);
    setError('');
    try {
      const stored: ViduAsset[] = [];
      for (const file of files.slice(0, room)) {
        const asset = await uploadViduAsset(file, mediaType);
        if (addEach) append([asset]);
        else stored.push(asset);
      }
      append(stored);
    } catch (failure) {
      setError(errorText(failure, t('upload_failed')));
    }
    setUploading(false);
  }

  const { open, inputProps } = useFileChooser({
    accept: ACCEPTED_FILES[mediaType],
    multiple: max > 1,
    onChoose: upload,
    onRefuse: addEach ? () => setError(tCommon('error.file_unreadable')) : undefined,
  });
  const isLocked = disabled || uploading;
  return {
    uploading,
    isLocked,
    hasRoom: room > 0,
    error,
    open,
    inputProps: { ...inputProps, disabled: isLocked || room <= 0 },
    remove: (asset: ViduAsset) => onChange((held) => held.filter(({ key }) => key !== asset.key)),
  };
}
