/*
 * Turns a published music work into a track for the player. Other works are turned away first;
 * then columns, metadata and author are gathered into one input for `normalizeTrack`. Some
 * metadata is converted here, while values such as the tempo and the scale are handed on as they
 * are. Review status and visibility decide what listeners may do with the track.
 */
import { asList, asText, finiteNumber } from '@/lib/values';
import type { Track } from '@/player/model/track';
import { resolveWorkAiKind } from '@/services/media/model/aiProvenance';
import { normalizeTrack } from '@/services/music/tracks/normalizeTrack';
import type { ProfileWork } from '@/services/works/profileWorks';
import { UNTITLED_WORK, workLibraryId } from './model/workFacts';
import { musicThumbnailUrl } from './workImages';

export interface WorkAuthor {
  name: string;
  avatarUrl: string | null;
}

/**
 * An empty name or avatar URL counts as missing too, hence || instead of ??.
 */
export const defaultWorkAuthor = ({ owner_profile }: ProfileWork): WorkAuthor => ({
  name: owner_profile?.display_name || 'VESARO 用户',
  avatarUrl: owner_profile?.avatar_url || null,
});

/**
 * Null entries turn into empty texts and are dropped: the list [' pop ', null, 3] gives ['pop',
 * '3'].
 */
const tagList = (value: unknown): string[] =>
  asList(value)
    .map((tag) => String(tag ?? '').trim())
    .filter(Boolean);

/** Null for a work that isn't playable music. */
export function profileWorkToTrack(work: ProfileWork, author = defaultWorkAuthor(work)): Track | null {
  if (work.work_type !== 'music' || !work.media_url) return null;
  const metadata = work.metadata ?? {};
  // Sharing and comments both depend on this, each with one more condition of its own.
  const isApproved = work.review_status === 'approved';
  // Only the boolean true counts. With a missing flag or the text "true", the prompt is not handed
  // on.
  const promptPublic = metadata.prompt_public === true;
  return normalizeTrack({
    id: work.source_id || work.id,
    libraryId: workLibraryId(work),
    // Changes that the owner makes to the song in the vault are announced with this id.
    vaultItemId: work.source_vault_item_id,
    title: work.title || UNTITLED_WORK,
    audioUrl: work.media_url,
    durationMs: finiteNumber(metadata.duration_ms) ?? 0,
    genre: asText(metadata.genre),
    moods: tagList(metadata.moods),
    grooves: tagList(metadata.grooves),
    bpm: metadata.bpm,
    scale: metadata.scale,
    timeSig: metadata.time_sig,
    lyrics: typeof metadata.lyrics === 'string' ? metadata.lyrics : metadata.lrc,
    description: work.description,
    prompt: promptPublic ? metadata.prompt : undefined,
    promptPublic,
    profileWorkId: work.id,
    profileWorkResolved: true,
    shareable: work.visibility === 'public' && isApproved,
    commentsEnabled: work.source_table === 'music_library' && isApproved,
    ownerId: work.owner_id,
    introEditCount: metadata.work_intro_edit_count,
    coverImage: work.cover_url,
    coverThumbnail: musicThumbnailUrl(work) ?? null,
    status: 'saved',
    authorName: author.name,
    authorAvatarUrl: author.avatarUrl,
    aiKind: resolveWorkAiKind(work),
  });
}
