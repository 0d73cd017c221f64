/*
 * Reads a work's images and their common frame out of metadata that comes in several shapes. Both
 * functions try the possible fields in a fixed order and let the first usable one decide. Missing
 * data leads to an empty list or the landscape frame, not to an error.
 */
import { declaredShape, measuredShape, ratioShape } from '@/features/works/model/imageShape';
import { MAX_PUBLISH_IMAGES } from '@/features/works/model/limits';
import { asList, asRecord, type JsonRecord, trimmedText } from '@/lib/values';
import { resolveImageUrl } from '@/services/api/storageUrls';
import type { ProfileWork } from '@/services/works/profileWorks';

export interface WorkImage {
  id: string;
  url: string;
  thumbUrl: string;
}

/**
 * Picks the first value with text and resolves that one alone; the later values aren't tried if it
 * yields no URL.
 */
const firstUrl = (...values: unknown[]) => resolveImageUrl(values.find(trimmedText));

/** A list of one image, or of none without a URL. */
const workImage = (id: unknown, url?: string, thumbUrl?: string): WorkImage[] =>
  url ? [{ id: String(id), url, thumbUrl: thumbUrl ?? url }] : [];

/** Older works list plain URLs, and the oldest have only a cover. */
export function collectWorkImages(
  work: Pick<ProfileWork, 'id' | 'media_url' | 'cover_url' | 'metadata'>,
): WorkImage[] {
  const meta = work.metadata ?? {};
  // An entry without an id of its own is named after its place in the list. Places are counted
  // before entries without a URL drop out, so the ids may have gaps.
  const entries = asList(meta.images)
    .map(asRecord)
    .flatMap((entry, place) =>
      workImage(
        entry.item_id ?? entry.id ?? place,
        firstUrl(entry.image_url, entry.url, entry.media_url),
        firstUrl(entry.thumb_url, entry.thumbnail_url, entry.image_url, entry.url),
      ),
    );
  const plainUrls = asList(meta.image_urls).flatMap((url, place) => workImage(`url-${place}`, firstUrl(url)));
  // The work's own id serves here, as this source yields one image at most.
  const cover = workImage(
    work.id,
    firstUrl(work.media_url, work.cover_url, meta.image_url, meta.public_url, meta.url, meta.thumb_url),
    firstUrl(meta.thumb_url, meta.thumbnail_url),
  );
  // Sources are never mixed: a single usable entry in the first list hides all the plain URLs and
  // the cover.
  return [entries, plainUrls, cover].find(({ length }) => length > 0)?.slice(0, MAX_PUBLISH_IMAGES) ?? [];
}

/** The frame that all images of a work share. */
export function imageWorkOrientation(metadata: JsonRecord): 'portrait' | 'landscape' {
  const { cover_ratio_kind: kind, display_aspect_ratio: displayRatio } = metadata;
  if (kind === 'portrait' || kind === 'landscape') return kind;
  // A display ratio with any text settles the matter even if it can't be read: 'tall' ends as
  // landscape, whatever the measured size. Without one, a declared shape goes before a measured
  // one.
  const shape = trimmedText(displayRatio)
    ? ratioShape(displayRatio)
    : (declaredShape(metadata) ?? measuredShape(metadata));
  // Square and unknown shapes both share the landscape frame.
  return shape === 'portrait' ? 'portrait' : 'landscape';
}
