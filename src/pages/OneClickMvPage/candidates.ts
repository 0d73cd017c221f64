import type { VaultCandidate } from '@/components/media/VaultCandidateList/candidate';
import { finiteNumber } from '@/lib/values';
import { resolveImageUrl } from '@/services/api/storageUrls';
import { localizeStyleList } from '@/services/music/musicStyles/tags';
import { toText } from '@/services/mv/model/fields';
import { musicItemAudioUrl, musicItemCoverUrl } from '@/services/mv/model/song/song';
import { isStemVaultItem } from '@/services/vault/musicVaultCandidates';
import { isKeptItem, itemImageUrl, type VaultListItem } from '@/services/vault/vaultPages';
import { i18next } from '@/texts/setup';

export function songCandidate(item: VaultListItem): VaultCandidate | null {
  const t = i18next.getFixedT(null, 'viduVideo');
  const { id, title, metadata } = item;
  // A stem's audio can't be used in place of the song's.
  const hasAudio = musicItemAudioUrl({ ...metadata, stems: [] }) !== '';
  if (!isKeptItem(item) || !hasAudio || isStemVaultItem(metadata)) return null;

  const cover = musicItemCoverUrl({ ...metadata, source_song: null });
  const durationMs = finiteNumber(metadata.duration_ms) ?? 0;
  return {
    id,
    type: 'music',
    title: title || t('untitled_song'),
    coverUrl: resolveImageUrl(cover) ?? cover,
    info: t('library_song_meta', {
      genre: localizeStyleList(toText(metadata.genre), i18next.language) || t('untagged_genre'),
      duration: durationMs > 0 ? `${Math.round(durationMs / 1000)}s` : t('unknown'),
      bpm: toText(metadata.bpm) || t('bpm_unknown'),
    }),
    fallbackLabel: '♪',
  };
}

export function imageCandidate(item: VaultListItem): VaultCandidate | null {
  const coverUrl = itemImageUrl(item);
  if (!isKeptItem(item) || !coverUrl) return null;
  const fallbackLabel = i18next.t('untitled_image', { ns: 'viduVideo' });
  return { id: item.id, type: 'image', title: item.title || fallbackLabel, coverUrl, fallbackLabel };
}
