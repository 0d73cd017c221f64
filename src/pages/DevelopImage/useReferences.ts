import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { releaseUrl } from '@/lib/media/objectUrls';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { compressUploadImage } from '@/services/media/imageCompression/forEditing';
import { MAX_REFERENCE_IMAGES } from '@/services/media/model/imageBatch';
import type { ImageSource } from '@/services/vault/roleImages';
import { dropPickedImages, pickImage } from '@/state/pickedImages';
import type { Reference } from './references';

export const REFERENCE_FILE_TYPES = ['image/jpeg', 'image/png', 'image/webp'];
const MAX_FILE_BYTES = 20 * 1024 * 1024;

/** One after another: a decoded photo takes much memory. */
async function compressAll(files: File[]): Promise<File[]> {
  const images: File[] = [];
  for (const file of files) {
    const { blob } = await compressUploadImage(file);
    images.push(new File([blob], file.name, { type: blob.type }));
  }
  return images;
}

/** Adds reference images to the form's list, and removes them. */
export function useReferences(
  list: Reference[],
  update: (edit: (references: Reference[]) => Reference[]) => void,
) {
  const { t } = useTranslation('developImage');
  const [compressing, setCompressing] = useState(false);
  const visit = useLatestOnly();

  async function addFiles(chosen: File[]): Promise<void> {
    const files = chosen.slice(0, MAX_REFERENCE_IMAGES - list.length);
    if (files.some((file) => !REFERENCE_FILE_TYPES.includes(file.type))) return window.alert(t('err_format'));
    if (files.some((file) => file.size > MAX_FILE_BYTES)) return window.alert(t('err_size'));

    const isMounted = visit.watch();
    setCompressing(true);
    const images = await compressAll(files).catch(() => null);
    setCompressing(false);
    if (!images) {
      if (isMounted()) window.alert(t('err_format'));
      return;
    }
    update((now) => {
      // A pick from the vault may have taken a place meanwhile.
      const fitting = images.slice(0, MAX_REFERENCE_IMAGES - now.length);
      return [...now, ...fitting.map((image) => ({ key: pickImage(image) }))];
    });
  }

  function addFromVault(url: string, id: string, source: ImageSource): void {
    // The preview of an uploaded image is read again by its id.
    releaseUrl(url);
    if (list.length >= MAX_REFERENCE_IMAGES) window.alert(t('ref_limit_reached'));
    else update((now) => [...now, { key: randomUuid(), vaultImage: { source, id, url } }]);
  }

  function remove(index: number): void {
    const removed = list[index];
    if (removed && !removed.vaultImage) dropPickedImages([removed.key]);
    update((now) => now.filter(({ key }) => key !== removed?.key));
  }

  return { list, compressing, addFiles, addFromVault, remove };
}

export type References = ReturnType<typeof useReferences>;
