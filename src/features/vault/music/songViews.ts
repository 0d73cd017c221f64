/*
 * Builds plain objects for display from an item's metadata, without state and without changing the
 * item. The card and the detail share `basicsOf`, which includes the style, and `songAuthorOf`, so
 * they agree on title, audio, length and author. Each then adds the fields that only it needs. The
 * options for playlists are read separately, under the field names of their own type.
 */
import type { SavedMusicOption } from '@/features/playlists/model/pickerCandidates';
import { asText, type JsonRecord } from '@/lib/values';
import { resolveAvatarUrl } from '@/services/api/storageUrls';
import {
  aiSkipTailSecondsFromMetadata,
  isProviderMarkedFile,
  resolveAiContentKind,
} from '@/services/media/model/aiProvenance';
import { stylePresetFields } from '@/services/music/musicStyles/presetFields';
import {
  isAudioLabItem,
  isSavedMusic,
  type MusicVaultItem,
  musicAudioUrl,
  musicCoverImage,
  musicCoverThumbnail,
  musicDurationMs,
  musicGenre,
  musicLyrics,
  readMetaList,
  readMetaText,
  UNTITLED_SONG,
} from '@/services/vault/model/musicItem';
import type { AccountProfile } from '@/state/auth';
import type { VaultSong } from '../songCard/song';

/** Convert a vault item for the card, the detail sheet and the playlist sheet. */

export const authorOf = (profile: AccountProfile | null) => ({
  authorName: profile?.display_name || undefined,
  authorAvatarUrl: resolveAvatarUrl(profile?.avatar_url) ?? null,
});

/**
 * Only the boolean true counts. With any other value, the song is shown under the user's own name.
 */
const isFromLibrary = (metadata: JsonRecord): boolean => metadata.auto_saved_from_library === true;

/** A song that the vault keeps because its user likes it belongs to whoever published it. */
const songAuthorOf = ({ metadata }: MusicVaultItem, profile: AccountProfile | null) =>
  isFromLibrary(metadata)
    ? {
        authorName: asText(metadata.publisher_name) || undefined,
        authorAvatarUrl: resolveAvatarUrl(asText(metadata.publisher_avatar)) ?? null,
      }
    : authorOf(profile);

/**
 * Used twice in a song's detail: at the top level through `basicsOf`, and again within
 * `styleSource`. The readers can take values from the source song, so a processed song may show a
 * style that its own metadata lacks.
 */
const styleOf = ({ metadata }: MusicVaultItem) => ({
  genre: musicGenre(metadata),
  moods: readMetaList(metadata, 'moods'),
  grooves: readMetaList(metadata, 'grooves'),
  scale: readMetaText(metadata, 'scale'),
  timeSig: readMetaText(metadata, 'time_sig'),
  bpm: readMetaText(metadata, 'bpm'),
  lyrics: musicLyrics(metadata),
});

/**
 * `||` treats an empty string like a missing value: an empty title becomes the untitled name, and
 * an empty library id becomes undefined.
 */
const basicsOf = (item: MusicVaultItem) => ({
  ...styleOf(item),
  id: item.id,
  title: item.title || UNTITLED_SONG,
  audioUrl: musicAudioUrl(item.metadata),
  durationMs: musicDurationMs(item.metadata),
  isSaved: isSavedMusic(item.metadata),
  libraryId: asText(item.metadata.library_id) || undefined,
  aiKind: resolveAiContentKind(item.metadata),
});

/**
 * Takes the covers from the metadata here, whereas `songDetailOf` returns none, because
 * VaultSongDetail passes the sheet its cover separately.
 */
export function cardSongOf(item: MusicVaultItem, profile: AccountProfile | null): VaultSong {
  const { metadata } = item;
  return {
    ...basicsOf(item),
    ...songAuthorOf(item, profile),
    isFromLibrary: isFromLibrary(metadata),
    published: metadata.published === true,
    aiFileMarked: isProviderMarkedFile(metadata),
    aiSkipTailSeconds: aiSkipTailSecondsFromMetadata(metadata),
    coverImage: musicCoverImage(metadata),
    coverThumbnail: musicCoverThumbnail(metadata),
  };
}

/**
 * The order of the fields matters. `lyrics` comes after the basics, so that null replaces
 * undefined, and the preset's fields come last in `styleSource`, so they win over fields of the
 * same name. `publishDisabled` makes VaultSongDetail leave out the publish handler.
 */
export function songDetailOf(item: MusicVaultItem, profile: AccountProfile | null) {
  const { metadata } = item;
  const isInstrumental = metadata.is_instrumental === true;
  return {
    ...basicsOf(item),
    ...songAuthorOf(item, profile),
    lyrics: musicLyrics(metadata) ?? null,
    autoSavedFromLibrary: isFromLibrary(metadata),
    publishDisabled: isAudioLabItem(metadata),
    isInstrumental,
    styleSource: {
      ...styleOf(item),
      duration: readMetaText(metadata, 'duration'),
      instruments: readMetaList(metadata, 'instruments'),
      instDesc: readMetaText(metadata, 'inst_desc'),
      vocalType: readMetaText(metadata, 'vocal_type'),
      vocalTone: readMetaText(metadata, 'vocal_tone'),
      vocalLang: readMetaText(metadata, 'vocal_lang'),
      isInstrumental,
      ...stylePresetFields(metadata.style_preset),
    },
  };
}

/**
 * Keeps the order of the items. A pending song is left out even if it has audio, and so is a saved
 * item with an empty URL.
 */
export const savedMusicOptions = (items: readonly MusicVaultItem[]): SavedMusicOption[] =>
  items
    // A stem group has no audio of its own.
    .filter(({ metadata }) => isSavedMusic(metadata) && musicAudioUrl(metadata))
    .map(({ id, title, metadata }) => ({
      id,
      title: title || UNTITLED_SONG,
      audio_url: musicAudioUrl(metadata),
      duration_ms: musicDurationMs(metadata),
      genre: musicGenre(metadata),
      moods: readMetaList(metadata, 'moods'),
      cover_image: musicCoverImage(metadata),
    }));
