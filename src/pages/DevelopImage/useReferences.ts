import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { randomUuid } from '@/lib/crypto/randomUuid';
import { readAsDataUrl } from '@/lib/media/dataUrl';
import { releaseUrl } from '@/lib/media/objectUrls';
import { useLatest } from '@/lib/react/useLatest';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { compressUploadImage } from '@/services/media/imageCompression/forEditing';
import { MAX_REFERENCE_IMAGES, type SubjectReference } from '@/services/media/model/imageBatch';
import type { ImageSource } from '@/services/vault/roleImages';

export const REFERENCE_FILE_TYPES = ['image/jpeg', 'image/png', 'image/webp'];
const MAX_FILE_BYTES = 20 * 1024 * 1024;

export interface Reference {
  key: string;
  /** Where it is an object URL, the list owns it. */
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

function releasePreviews(references: Reference[]): void {
  for (const { previewUrl } of references) releaseUrl(previewUrl);
}

/** The reference images in the order of their mention numbers. They last as long as the screen. */
export function useReferences() {
  const { t } = useTranslation('developImage');
  const [list, setList] = useState<Reference[]>([]);
  const [compressing, setCompressing] = useState(false);
  const latestList = useLatest(list);
  const visit = useLatestOnly();

  useEffect(() => () => releasePreviews(latestList.current), [latestList]);

  const freePlaces = () => MAX_REFERENCE_IMAGES - latestList.current.length;

  function append(previewUrl: string, subject: SubjectReference): void {
    const reference = { key: randomUuid(), previewUrl, subject };
    setList((current) => [...current, reference]);
  }

  async function addFiles(chosen: File[]): Promise<void> {
    const files = chosen.slice(0, freePlaces());
    if (files.some((file) => !REFERENCE_FILE_TYPES.includes(file.type))) return window.alert(t('err_format'));
    if (files.some((file) => file.size > MAX_FILE_BYTES)) return window.alert(t('err_size'));

    const isMounted = visit.watch();
    setCompressing(true);
    const images = await compressAll(files).catch(() => null);
    if (!isMounted()) return;
    setCompressing(false);
    if (!images) return window.alert(t('err_format'));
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
    setList(list.filter((_, place) => place !== index));
  }

  return { list, compressing, addFiles, addFromVault, remove };
}

export type References = ReturnType<typeof useReferences>;
