import { parseUrl } from '@/lib/parseUrl';
import type { JsonRecord } from '@/lib/values';
import { optionalText, toText } from '../fields';
import { anyCase, each, recordOf } from '../schema';

export type MvImageStatus = 'pending' | 'ready' | 'failed';

/** Of the stored values, only a failure is used as it is; otherwise the URL decides. */
function readStatus(stored: unknown, _index: number, source: JsonRecord): MvImageStatus {
  if (stored === 'failed') return 'failed';
  return toText(source.image_url || source.imageUrl) ? 'ready' : 'pending';
}

export const IMAGE_LOCATION_FIELDS = [
  'image_url',
  'temp_image_url',
  'oss_key',
  'thumb_url',
  'thumb_key',
  'vault_section',
] as const;

/** The image fields of scripts, character images and storyboards. Images are generated after the texts. */
export const imageFields = {
  ...each(anyCase(optionalText), IMAGE_LOCATION_FIELDS),
  vault_item_id: (value: unknown) => toText(value) || null,
  image_status: anyCase(readStatus),
  ...each(toText, ['image_error', 'image_model', 'image_trace_id']),
};

const normalizeImageFields = recordOf(imageFields);
export type MvGeneratedImage = ReturnType<typeof normalizeImageFields>;

export const hasReadyImage = (item: Pick<MvGeneratedImage, 'image_status' | 'image_url'>): boolean =>
  item.image_status === 'ready' && Boolean(item.image_url);

const isOnHost = (url: string | undefined, host: string): boolean =>
  host !== '' && parseUrl(url ?? '')?.hostname === host;

/** From 0 to 15: the higher, the more permanent this copy. `mediaHost` is the app's own media host. */
export function imageSourceScore(image: Partial<MvGeneratedImage>, mediaHost: string): number {
  return (
    (isOnHost(image.image_url, mediaHost) ? 8 : 0) +
    (isOnHost(image.thumb_url, mediaHost) ? 4 : 0) +
    (image.oss_key ? 2 : 0) +
    (image.vault_item_id ? 1 : 0)
  );
}
