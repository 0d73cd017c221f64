import { readAsDataUrl } from '@/lib/media/dataUrl';
import type { SubjectReference } from '@/services/media/model/imageBatch';
import type { ImageSource } from '@/services/vault/roleImages';
import { getVaultImageUrl } from '@/services/vault/vaultImages';
import { readPickedImage } from '@/state/pickedImages';

/** An image of the vault, or a file from the device, which is kept there as a picked image. */
export interface Reference {
  /** Unique in the list; for a file also the picked image's id. */
  key: string;
  vaultImage?: { source: ImageSource; id: string; url: string };
}

/** The URL for a preview; null when the image is gone. */
export async function referenceUrl({ key, vaultImage }: Reference): Promise<string | null> {
  if (vaultImage?.source === 'uploaded') return getVaultImageUrl(vaultImage.id);
  if (vaultImage) return vaultImage.url;
  const file = await readPickedImage(key);
  return file ? URL.createObjectURL(file) : null;
}

/** What the order contains; null when the device has lost the file. */
export async function subjectOf({ key, vaultImage }: Reference): Promise<SubjectReference | null> {
  if (vaultImage) return { source_type: vaultImage.source, image_id: vaultImage.id };
  const file = await readPickedImage(key).catch(() => undefined);
  return file ? { image_base64: await readAsDataUrl(file) } : null;
}
