/*
 * Turns raw records of the vault into publish candidates of one common shape. Each builder
 * collects title, cover, medium and prompt from the places where a record may hold them, then
 * passes its conditions to `verdict`, which decides whether the candidate can be selected and
 * names the reason if not. The builders drop nothing: an unsuitable record still becomes a
 * candidate with a reason, and leaving it out is up to the catalog.
 */
import { UNTITLED_WORK } from '@/features/works/model/workFacts';
import { asRecord, asText, finiteNumber, type JsonRecord } from '@/lib/values';
import { isAudioLabItem, musicCoverImage } from '@/services/vault/model/musicItem';
import { isLyricsMv, mvCardPosterUrl, normalizeMvVaultItem } from '@/services/vault/model/mvItem';
import { isStemVaultItem } from '@/services/vault/musicVaultCandidates';
import type { DisabledReason, PublishCandidate } from '../model/candidate';
import { collapseText, firstText, pickPromptText } from '../model/text';

const SONG_PROMPT_KEYS = ['inspiration', 'music_inspiration', 'prompt', 'rendered_prompt', 'final_prompt'];
const IMAGE_PROMPT_KEYS = ['prompt', 'final_prompt', 'rendered_prompt', 'image_prompt', 'original_prompt'];
const MV_PROMPT_KEYS = ['prompt', 'mv_prompt', 'video_prompt'];

const MV_WORK_ASSETS = ['lyrics_video', 'final_mv_video'];
const MV_MATERIAL_ASSETS = ['storyboard_video_clip', 'vidu_generated_video', 'mv_material'];

/** The first reason that applies, in the given order, makes the candidate unselectable. */
function verdict(
  reasons: Partial<Record<DisabledReason, boolean>>,
): Pick<PublishCandidate, 'selectable' | 'disabledReasonKey'> {
  // `Object.keys` returns such names in the order they were written, so the order in each
  // builder's literal is the order of precedence. A song that is both unsaved and without a cover
  // gives `disabled.not_saved`.
  const reason = (Object.keys(reasons) as DisabledReason[]).find((key) => reasons[key]);
  return { selectable: !reason, disabledReasonKey: reason ? `disabled.${reason}` : '' };
}

/**
 * Spread first in the builders, so that a later field can replace one of these, as the MV's
 * `description` does.
 */
function commonFields(item: JsonRecord) {
  const meta = asRecord(item.metadata);
  return {
    id: collapseText(item.id),
    description: collapseText(meta.work_description),
    createdAt: asText(item.created_at),
    meta,
  };
}

/**
 * A `library_id` marks the song as published even if `published` is false. What the song lacks is
 * tested last, so a missing cover is named only when nothing else stands in the way.
 */
export function toMusicCandidate(item: JsonRecord): PublishCandidate {
  const meta = asRecord(item.metadata);
  const coverUrl = collapseText(musicCoverImage(meta));
  const mediaUrl = collapseText(meta.audio_url);
  return {
    ...commonFields(item),
    type: 'music',
    title: firstText(item.title, meta.song_title, UNTITLED_WORK),
    coverUrl,
    mediaUrl,
    promptText: pickPromptText(meta, SONG_PROMPT_KEYS),
    ...verdict({
      music_stem_group: isStemVaultItem(meta),
      not_saved: meta.status !== 'saved',
      published: meta.published === true || Boolean(meta.library_id),
      music_audio_lab: isAudioLabItem(meta),
      music_source_missing: !collapseText(meta.oss_key),
      music_audio_missing: !mediaUrl,
      music_cover_missing: !coverUrl,
    }),
  };
}

export function toPlaylistCandidate(item: JsonRecord): PublishCandidate {
  const meta = asRecord(item.metadata);
  // A count of 0 on the item itself is kept, as `??` passes over only null and undefined. A count
  // that isn't a number becomes 0, and the playlist is then judged empty.
  const songCount = finiteNumber(item.song_count ?? meta.song_count) ?? 0;
  // The count and the kind are written back into `meta`, where the info line and the catalog's
  // filter read them. Only an explicit `publish_eligible: false` blocks a playlist; a record
  // without that field passes.
  return {
    id: collapseText(item.id),
    type: 'playlist',
    title: collapseText(item.name, '未命名歌单'),
    description: firstText(item.description, meta.description),
    coverUrl: firstText(item.cover_url, meta.cover_url),
    mediaUrl: '',
    promptText: '',
    createdAt: asText(item.updated_at) || asText(item.created_at),
    meta: { ...meta, song_count: songCount, kind: item.kind ?? 'normal' },
    disabledReasonValues: { title: collapseText(item.publish_blocked_song_title, '该曲目') },
    ...verdict({
      playlist_liked: item.kind === 'liked',
      playlist_empty: songCount === 0,
      playlist_song_not_approved: item.publish_eligible === false,
    }),
  };
}

/** A published image can still be selected: it may be part of another work, after the cover. */
export function toImageCandidate(item: JsonRecord): PublishCandidate {
  const meta = asRecord(item.metadata);
  const title = collapseText(item.title, '未命名图片');
  // An image is its own cover, so this one URL fills both fields.
  const url = firstText(item.image_url, meta.image_url);
  return {
    ...commonFields(item),
    type: 'image',
    title,
    coverUrl: url,
    mediaUrl: url,
    promptText: pickPromptText(meta, IMAGE_PROMPT_KEYS, title),
    ...verdict({ not_saved: meta.status !== 'saved', image_missing: !url }),
  };
}

export const mvCategory = (meta: JsonRecord): string =>
  firstText(meta.publish_candidate_category, meta.vault_category);

/**
 * For a lyrics video, the second source of the cover is `false`, so without a poster it has no
 * cover. Unlike with songs, `published` goes before `not_saved`.
 */
export function toMvCandidate(item: JsonRecord): PublishCandidate {
  const mv = normalizeMvVaultItem(item);
  const meta = mv.metadata;
  // Any category but `mv_works`, an empty one included, is judged as material. A `final_mv_video`
  // filed under `mv_materials` therefore gives `mv_type_unsupported`.
  const acceptedAssets = mvCategory(meta) === 'mv_works' ? MV_WORK_ASSETS : MV_MATERIAL_ASSETS;
  const mediaUrl = collapseText(meta.video_url);
  return {
    ...commonFields(item),
    type: 'mv',
    title: collapseText(item.title, 'VESARO MV'),
    description: firstText(meta.work_description, meta.source_audio_title),
    coverUrl: firstText(mvCardPosterUrl(mv), !isLyricsMv(mv) && meta.cover_url),
    mediaUrl,
    promptText: pickPromptText(meta, MV_PROMPT_KEYS),
    ...verdict({
      published: meta.published === true || Boolean(meta.video_library_id || meta.profile_work_id),
      not_saved: meta.status !== 'saved',
      mv_type_unsupported: !acceptedAssets.includes(collapseText(meta.mv_asset_type)),
      mv_video_missing: !mediaUrl,
    }),
  };
}
