/*
 * Turns loosely typed vault records into entries for a song picker. One function decides which
 * records qualify, and the others choose a title and build the candidate, with translated
 * placeholders for missing details.
 */
import type { VaultCandidate } from '@/components/media/VaultCandidateList/candidate';
import { asRecord, finiteNumber, type JsonRecord } from '@/lib/values';
import { resolveImageUrl } from '@/services/api/storageUrls';
import { localizeStyleList } from '@/services/music/musicStyles/tags';
import { toText, toTrimmedString } from '@/services/mv/model/fields';
import { formatDurationMs } from '@/services/mv/model/formatters';
import { musicItemAudioUrl, musicItemCoverUrl } from '@/services/mv/model/song/song';
import { isStemVaultItem } from '@/services/vault/musicVaultCandidates';
import { i18next } from '@/texts/setup';

/** True for the user's own saved songs, but not for stems or copies from the library. */
export function isEligibleVaultSong(item: JsonRecord): boolean {
  const metadata = asRecord(item.metadata);
  return (
    metadata.status === 'saved' &&
    !metadata.auto_saved_from_library &&
    !isStemVaultItem(metadata) &&
    Boolean(musicItemAudioUrl(metadata))
  );
}

/**
 * A title of blanks trims to an empty string, so it counts as missing and the next source is
 * tried.
 */
export const vaultSongTitle = (item: JsonRecord): string =>
  toTrimmedString(item.title) ||
  toTrimmedString(asRecord(item.metadata).song_title) ||
  i18next.t('untitled_song', { ns: 'aiMvVideo' });

/**
 * The selection compares the converted id that the candidate itself carries, so callers can pass a
 * candidate's `id` back as `chosenId`.
 */
export function vaultSongCandidate(item: JsonRecord, chosenId: string | undefined): VaultCandidate {
  // The texts are resolved during this call, so candidates must be built again after a change of
  // language.
  const t = i18next.getFixedT(null, 'aiMvVideo');
  const id = toText(item.id);
  const metadata = asRecord(item.metadata);
  const cover = musicItemCoverUrl(metadata);
  return {
    id,
    type: 'music',
    title: vaultSongTitle(item),
    coverUrl: resolveImageUrl(cover) ?? cover,
    info: t('library_song_meta', {
      genre: localizeStyleList(toText(metadata.genre), i18next.language) || t('untagged_genre'),
      duration: formatDurationMs(finiteNumber(metadata.duration_ms), t('unknown')),
      bpm: toText(metadata.bpm) || t('bpm_unknown'),
    }),
    fallbackLabel: '♪',
    selected: id === chosenId,
  };
}
