import { finiteNumber } from '@/lib/values';
import { localizeStyleList } from '@/services/music/musicStyles/tags';
import { toText } from '@/services/mv/model/fields';
import { formatDurationMs } from '@/services/mv/model/formatters';
import { hasTimedLyrics } from '@/services/mv/model/song/lyrics';
import { i18next } from '@/texts/setup';
import type { WorkspaceState } from '../store/state';
import { mvText } from '../store/texts';
import type { SongFact } from './SongAnalysis';

export function lyricsStatusText({
  song,
  songLyrics,
  songLyricsSource,
}: Pick<WorkspaceState, 'song' | 'songLyrics' | 'songLyricsSource'>): string {
  if (!song) return '';
  if (!songLyrics.trim()) {
    return mvText(
      song.sourceLabelKey === 'source_local_upload' ? 'lyrics_local_hint' : 'lyrics_vault_empty_hint',
    );
  }
  if (songLyricsSource === 'music_vault')
    return mvText(hasTimedLyrics(songLyrics) ? 'lyrics_vault_loaded' : 'lyrics_vault_untimed');
  return mvText(songLyricsSource === 'recognized' ? 'lyrics_recognized' : 'lyrics_manual');
}

export function songFacts({ song, analysis }: Pick<WorkspaceState, 'song' | 'analysis'>): SongFact[] {
  const facts = analysis?.facts ?? {};
  const metadata = song?.metadata ?? {};
  const first = (...values: unknown[]) => values.map(toText).find(Boolean) ?? mvText('pending_analysis');
  const genre = localizeStyleList(toText(metadata.genre), i18next.language);
  const duration = formatDurationMs(finiteNumber(metadata.duration_ms), mvText('unknown'));
  return [
    { k: mvText('fact_duration'), v: first(facts.duration, duration) },
    { k: mvText('fact_primary_genre'), v: first(facts.primary_genre, analysis?.genres[0], genre) },
    { k: mvText('fact_primary_instrument'), v: first(facts.primary_instrument, analysis?.instrument[0]) },
    { k: mvText('fact_mood'), v: first(facts.mood, analysis?.tags[0]) },
  ];
}
