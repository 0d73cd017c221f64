/*
 * Reads the images, songs and videos that are attached to a shot as references. Entries that
 * cannot be used are dropped instead of repaired: an image needs a URL, and a media section needs
 * a known source and a positive length. Image assets can then be compared by a key that is built
 * from their URL or their vault source.
 */
import { isTrue, nonNegativeInt, oneOf, optionalText, recordList, toText, toTrimmedString } from '../fields';
import { AUDIO_PURPOSES, type MvAudioPurpose } from '../plans/productionOptions';
import { each, listOf, omitUndefined, recordOf } from '../schema';
import { vaultReference } from './vaultReference';

const imageAssetFields = {
  url: toTrimmedString,
  source_type: oneOf(['generated', 'uploaded', 'local']),
  ...each(optionalText, ['source_id', 'oss_key']),
};

const readFrameAsset = recordOf(imageAssetFields);
export type MvFrameAsset = ReturnType<typeof readFrameAsset>;

/**
 * Without a URL there is no frame, whatever else was stored.
 */
export function normalizeFrameAsset(value: unknown): MvFrameAsset | undefined {
  const asset = readFrameAsset(value);
  return asset.url ? asset : undefined;
}

const readImageAsset = recordOf({
  ...imageAssetFields,
  ...each(optionalText, ['name', 'title', 'description']),
  category: oneOf(['storyboard']),
  origin: oneOf(['user_added']),
});
export type MvReferenceImageAsset = ReturnType<typeof readImageAsset>;

export const normalizeReferenceImageAssets = listOf(readImageAsset, (asset) => asset.url);

/** Identifies an asset's image; empty if it has none that can be loaded. */
export function referenceAssetKey({ url, source_type, source_id }: MvReferenceImageAsset): string {
  // A web address wins even if the asset also names its vault source.
  if (/^https?:\/\//i.test(url)) return url;
  if (source_type && source_id) return vaultReference(source_type, source_id);
  // Other URLs, such as a local "blob:" one, identify nothing without a source.
  return url.startsWith('vault:') ? url : '';
}

/**
 * Each source belongs to one media type, so a video source in an audio list is refused.
 */
const MEDIA_SOURCES = { audio: ['music_vault', 'project_song'], video: ['mv_material', 'mv_work'] } as const;
export type MvMediaType = keyof typeof MEDIA_SOURCES;

/** A section of a song or a video that is used as a reference for a clip. */
export interface MvReferenceMediaAsset {
  media_type: MvMediaType;
  source_type: (typeof MEDIA_SOURCES)[MvMediaType][number];
  source_id?: string;
  title: string;
  url?: string;
  oss_key?: string;
  /**
   * The used section, in milliseconds; its end is greater than its start.
   */
  trim_start_ms: number;
  trim_end_ms: number;
  source_start_ms: number;
  source_end_ms: number;
  duration_ms: number;
  purpose?: MvAudioPurpose;
  /** Attached by the system, not by the user. */
  automatic: boolean;
}

export function normalizeReferenceMediaAssets(
  value: unknown,
  mediaType: MvMediaType,
): MvReferenceMediaAsset[] {
  return recordList(value).flatMap((asset) => {
    const sourceType = MEDIA_SOURCES[mediaType].find((source) => source === asset.source_type);
    // With `??` a stored 0 counts as a trim. Only a missing or null one falls back to the source
    // range, so a source from 1000 to 4000 without trims gives a section of 3000 ms.
    const trimStart = nonNegativeInt(asset.trim_start_ms ?? asset.source_start_ms);
    const trimEnd = nonNegativeInt(asset.trim_end_ms ?? asset.source_end_ms);
    // This also drops an asset that has no end at all, since its end is read as 0.
    if (!sourceType || trimEnd <= trimStart) return [];
    return omitUndefined({
      media_type: mediaType,
      source_type: sourceType,
      source_id: optionalText(asset.source_id),
      title: toText(asset.title),
      url: optionalText(asset.url),
      oss_key: optionalText(asset.oss_key),
      trim_start_ms: trimStart,
      trim_end_ms: trimEnd,
      source_start_ms: nonNegativeInt(asset.source_start_ms ?? trimStart),
      source_end_ms: nonNegativeInt(asset.source_end_ms ?? trimEnd),
      duration_ms: nonNegativeInt(asset.duration_ms ?? trimEnd - trimStart),
      purpose: oneOf(AUDIO_PURPOSES)(asset.purpose),
      automatic: isTrue(asset.automatic),
    });
  });
}
