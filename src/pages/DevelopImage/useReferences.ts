import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { readAsDataUrl } from '@/lib/media/dataUrl';
import { releaseUrl } from '@/lib/media/objectUrls';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { userStore } from '@/lib/state/userStore';
import { accountScopeId } from '@/platform/storedSession';
import { compressUploadImage } from '@/services/media/imageCompression/forEditing';
import { MAX_REFERENCE_IMAGES, type SubjectReference } from '@/services/media/model/imageBatch';
import type { ImageSource } from '@/services/vault/roleImages';

export const REFERENCE_FILE_TYPES = ['image/jpeg', 'image/png', 'image/webp'];
const MAX_FILE_BYTES = 20 * 1024 * 1024;

export interface Reference {
  key: string;
  /** If it is an object URL, the list releases it. */
  previewUrl: string;
  subject: SubjectReference;
}

/** One after another: a decoded photo takes much memory. */
async function compressAll(files: File[]) {
  const images: { blob: Blob; dataUrl: string }[] = [];
  for (const file of files) {
    const { blob } = await compressUploadImage(file);
    images.push({ blob, dataUrl: await readAsDataUrl(blob) });
  }
  return images;
}

const stores = userStore<{ list: Reference[] }>(({ signal, get }) => {
  signal.addEventListener('abort', () => {
    for (const { previewUrl } of get().list) releaseUrl(previewUrl);
  });
  return { list: [] };
});

/**
 * The reference images in the order of their mention numbers. Like the
 * prompt, they are kept when the page is left.
 */
export function useReferences() {
  const { t } = useTranslation('developImage');
  const [userId] = useState(accountScopeId);
  const store = stores(userId);
  const list = useStore(store, (state) => state.list);
  const [compressing, setCompressing] = useState(false);
  const visit = useLatestOnly();

  const freePlaces = () => MAX_REFERENCE_IMAGES - store.getState().list.length;

  function append(previewUrl: string, subject: SubjectReference): void {
    const reference = { key: randomUuid(), previewUrl, subject };
    store.setState((current) => ({ list: [...current.list, reference] }));
  }

  async function addFiles(chosen: File[]): Promise<void> {
    const files = chosen.slice(0, freePlaces());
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
    // A pick from the vault may have taken a place meanwhile.
    for (const { blob, dataUrl } of images.slice(0, freePlaces())) {
      append(URL.createObjectURL(blob), { image_base64: dataUrl });
    }
  }

  function addFromVault(url: string, imageId: string, source: ImageSource): void {
    if (freePlaces() > 0) {
      append(url, { source_type: source, image_id: imageId });
    } else {
      releaseUrl(url);
      window.alert(t('ref_limit_reached'));
    }
  }

  function remove(index: number): void {
    releaseUrl(list[index]?.previewUrl);
    store.setState({ list: list.filter((_, place) => place !== index) });
  }

  return { list, compressing, addFiles, addFromVault, remove };
}

export type References = ReturnType<typeof useReferences>;
