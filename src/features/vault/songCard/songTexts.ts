import { clockTime } from '@/lib/media/clockTime';
import { localizeStyleList, localizeStyleTag } from '@/services/music/musicStyles/tags';
import type { VaultSong } from './song';

export const MAX_TITLE_LENGTH = 100;

export function songTagLine(song: Partial<VaultSong>, language: string): string {
  const { genre = '', moods = [], grooves = [], scale = '', timeSig, bpm } = song;
  const localized = [...moods, ...grooves, scale].map((tag) => localizeStyleTag(tag, language));
  return [localizeStyleList(genre, language), ...localized, timeSig, bpm && `${bpm} BPM`]
    .filter(Boolean)
    .join(' · ');
}

export const formatCardDuration = (durationMs = 0): string =>
  durationMs > 0 ? clockTime(durationMs / 1000) : '';

export const normalizeSongTitle = (draft: string): string => draft.trim().replace(/\s+/g, ' ');

/** The reason why a song can't have this title; empty if it can. */
export function songTitleError(title: string): string {
  if (!title) return '歌曲名称不能为空';
  return title.length > MAX_TITLE_LENGTH ? `歌曲名称不能超过 ${MAX_TITLE_LENGTH} 个字符` : '';
}
