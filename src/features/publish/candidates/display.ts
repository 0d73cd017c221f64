/*
 * Derives what is shown of a candidate: its info line, the reason why it can't be selected, its
 * image URL and its shape. The functions work on the metadata that the builders kept, where one
 * fact can stand under several names, so much of the code is about which name goes first.
 */
import type { TFunction } from 'i18next';
import { imageShape } from '@/features/works/model/imageShape';
import { formatDay } from '@/lib/calendar/formatDay';
import type { JsonRecord } from '@/lib/values';
import { resolveImageUrl } from '@/services/api/storageUrls';
import { buildStyleTagList } from '@/services/music/musicStyles/tags';
import { mvPosterShape } from '@/services/vault/model/mvItem';
import type { PublishCandidate } from '../model/candidate';
import { collapseText, firstText } from '../model/text';
import { mvCategory } from './builders';

/**
 * Empty text means that nothing stands in the way, and `candidateInfoLine` relies on it being
 * falsy. The spread also works for a candidate without `disabledReasonValues`.
 */
export const candidateDisabledText = (
  { disabledReasonKey, disabledReasonValues }: PublishCandidate,
  t: TFunction<'publishWork'>,
): string => (disabledReasonKey ? t(disabledReasonKey, { ...disabledReasonValues }) : '');

const isMvMaterial = ({ meta }: PublishCandidate): boolean => mvCategory(meta) === 'mv_materials';

export const mvKindText = (candidate: PublishCandidate, t: TFunction<'publishWork'>): string =>
  t(isMvMaterial(candidate) ? 'mv.materials' : 'mv.works');

/**
 * An empty string or a duration of 0 falls through to the next name of the field.
 */
export const songStyle = (meta: JsonRecord) => ({
  genre: firstText(meta.genre, meta.style),
  moods: meta.moods || meta.mood,
  grooves: meta.grooves || meta.groove,
  bpm: collapseText(meta.bpm),
  scale: collapseText(meta.scale),
  timeSig: firstText(meta.time_sig, meta.timeSig),
  durationMs: meta.duration_ms || meta.duration || meta.audio_duration_ms,
});

function infoParts(candidate: PublishCandidate, t: TFunction<'publishWork'>, language: string): string[] {
  const { type, meta, createdAt } = candidate;
  const typeLabel = t(`type.${type}`);
  // If `formatDay` gives nothing, the first 10 characters are used, which hold the day in an ISO
  // timestamp.
  const date = createdAt ? formatDay(createdAt) || createdAt.slice(0, 10) : t('stored');
  switch (type) {
    case 'mv':
      return [mvKindText(candidate, t), collapseText(meta.source_audio_title), date];
    case 'music': {
      const tags = buildStyleTagList(songStyle(meta), language);
      // Style tags take the place of type and date, which appear only for a song without tags.
      return tags.length > 0 ? tags : [typeLabel, date];
    }
    case 'playlist':
      return [typeLabel, `${meta.song_count} 首`, date];
    case 'image':
      return [typeLabel, date];
  }
}

/**
 * A reason replaces the whole line. Empty parts are removed before joining, so an MV without a
 * source title doesn't get two separators in a row.
 */
export const candidateInfoLine = (
  candidate: PublishCandidate,
  t: TFunction<'publishWork'>,
  language: string,
): string =>
  candidateDisabledText(candidate, t) || infoParts(candidate, t, language).filter(Boolean).join(' · ');

const resolvedOrRaw = (url: string): string => resolveImageUrl(url) ?? url;

/**
 * `preferFull` puts the medium before the thumbnail. An image without a thumbnail gives the same
 * URL either way, as its builder sets medium and cover alike.
 */
export function candidateImageUrl(
  { meta, mediaUrl, coverUrl }: PublishCandidate,
  preferFull = false,
): string {
  const thumbnail = firstText(meta.thumb_url, meta.cover_thumb_url, meta.thumbnail_url);
  const full = firstText(mediaUrl, meta.image_url, coverUrl);
  return resolvedOrRaw(preferFull ? full || thumbnail : thumbnail || coverUrl || full);
}

export const candidateCoverUrl = (candidate: PublishCandidate, preferFull = false): string =>
  candidate.type === 'image' ? candidateImageUrl(candidate, preferFull) : resolvedOrRaw(candidate.coverUrl);

/**
 * Any shape other than portrait counts as landscape.
 */
export const imageOrientation = ({ meta }: PublishCandidate): 'portrait' | 'landscape' =>
  imageShape(meta) === 'portrait' ? 'portrait' : 'landscape';

export const mvCardRatio = (metadata: JsonRecord): '4:3' | '3:4' => mvPosterShape({ metadata });
