import { asList, asRecord, asText } from '@/lib/values';
import { bffUrl } from '@/platform/urls';
import { getSessionToken } from '@/services/api/accessTokens';
import { apiJson, apiRequest } from '@/services/api/apiRequest';
import { ignoreMissing } from '@/services/api/failures';
import { needsTiming, stripLyricTimings } from '../model/lyricsFile';

export interface PracticeTrack {
  name: string;
  audioUrl: string;
  lyricsUrl: string;
}

export interface PlatformSong {
  id: string;
  title: string;
  lyrics: string;
  audio_url: string;
  cover_image_url: string;
}

export interface BeatSyncRecord {
  song_id: string | null;
  song_title: string;
  lrc_text: string;
  line_count: number;
  source: 'journey' | 'free';
}

const DEMO_FOLDER = bffUrl('/api/role/music-journey/beat-catcher-demo');
const SONG_LIST = '/api/music-library/list?page=1&page_size=50&sort=latest';
const SONGS_TIMEOUT_MS = 15_000;

export const PRACTICE_TRACKS: [PracticeTrack] = [
  {
    name: '蜗牛赛跑冠军',
    audioUrl: `${DEMO_FOLDER}/snail-champion.mp3`,
    lyricsUrl: `${DEMO_FOLDER}/snail-champion.txt`,
  },
];

export async function fetchDemoLyrics(url: string, signal: AbortSignal): Promise<string> {
  const response = await fetch(url, { signal });
  if (!response.ok) throw new Error(`HTTP ${response.status}`);
  return response.text();
}

function toPlatformSong(row: unknown): PlatformSong {
  const { id, title, lyrics, audio_url, cover_image_url } = asRecord(row);
  return {
    id: String(id),
    title: asText(title),
    lyrics: stripLyricTimings(asText(lyrics)),
    audio_url: asText(audio_url),
    cover_image_url: asText(cover_image_url),
  };
}

const fetchSongData = async (path: string, signal: AbortSignal): Promise<unknown> =>
  (await apiJson(path, { signal }, { timeoutMs: SONGS_TIMEOUT_MS })).data;

/**
 * The newest songs whose lyrics have no time tags, and the user's own, whose times may be corrected. The preselected
 * one comes first, whatever its age.
 */
export async function fetchSongsToTime(
  preselectedId: string | null,
  profileId: string | undefined,
  signal: AbortSignal,
): Promise<PlatformSong[]> {
  try {
    const newest = asList(await fetchSongData(SONG_LIST, signal)).map(asRecord);
    if (preselectedId && newest.every(({ id }) => id !== preselectedId)) {
      const path = `/api/music-library/${encodeURIComponent(preselectedId)}`;
      // It may have been withdrawn.
      newest.push(asRecord(await fetchSongData(path, signal).catch(ignoreMissing)));
    }
    return newest
      .filter(({ lyrics, publisher_id }) => needsTiming(asText(lyrics)) || publisher_id === profileId)
      .map(toPlatformSong)
      .filter((song) => song.lyrics)
      .sort((a, b) => Number(b.id === preselectedId) - Number(a.id === preselectedId));
  } catch (error) {
    if (!signal.aborted) console.warn('[BeatCatcher] Failed to fetch platform songs:', error);
    throw error;
  }
}

/**
 * "applied": the song now has these times. The others count only as an achievement: "timed" if the song keeps the
 * times that it had, else "recorded". "none": the call has failed.
 */
export type BeatSyncOutcome = 'applied' | 'timed' | 'recorded' | 'none';

export async function postBeatSync(record: BeatSyncRecord): Promise<BeatSyncOutcome> {
  try {
    if (!(await getSessionToken())) {
      console.warn('[BeatCatcher] No auth token, skipping achievement record');
      return 'none';
    }
    const response = await apiRequest('/api/role/music-journey/beat-sync', { json: record });
    if (!response.ok) {
      console.warn('[BeatCatcher] Beat-sync record failed:', response.status);
      return 'none';
    }
    const { applied, already_timed } = asRecord(await response.json().catch(() => null));
    if (applied === true) return 'applied';
    return already_timed === true ? 'timed' : 'recorded';
  } catch (error) {
    console.warn('[BeatCatcher] Beat-sync record error:', error);
    return 'none';
  }
}
