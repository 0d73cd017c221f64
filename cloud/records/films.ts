import { type MvSubtitle, normalizeSubtitles } from '@/services/mv/model/timeline/subtitles';
import { HttpError, type Queries } from '../contract';
import type { Montage } from '../media/clips/montage';
import { LOCAL_ORIGIN } from '../origin';
import { isUuid } from '../requests';
import { findSongs, librarySongId } from './librarySongs';
import type { TimedLine } from './lyricTiming';

/**
 * The URLs of library songs are signed and expire, so the film needs the file behind them. Refuses a song that the
 * film's owner may not hear.
 */
async function lastingUrl(rows: Queries, profileId: string, url: string): Promise<string> {
  const id = librarySongId(url);
  if (!id) return url;
  const [song] = isUuid(id) ? await findSongs(rows, profileId, 'where song.id = $2', [id]) : [];
  if (!song?.audio_url) {
    throw new HttpError(404, { code: 'MEMBERSHIP_SONG_UNAVAILABLE', message: '歌曲不存在或已下架' });
  }
  return String(song.audio_url);
}

/** Stores a finished music video and returns its URL. */
export async function addFilm(rows: Queries, profileId: string, montage: Montage): Promise<string> {
  const songUrl = await lastingUrl(rows, profileId, montage.songUrl);
  const film = await rows.one<{ id: string }>(
    'insert into films (user_id, montage) values ($1, $2) returning id',
    [profileId, JSON.stringify({ ...montage, songUrl })],
  );
  return `${LOCAL_ORIGIN}/media/films/${film!.id}.webm`;
}

/** The parts of a film that shows images one after another, for equally long. */
export function slideshow(
  images: string[],
  seconds: number,
): Pick<Montage, 'timeline' | 'transitions' | 'cuts'> {
  const clip = { clip_id: 'slideshow', task_id: 'slideshow', storyboard_id: '', start: 0, track: 0 } as const;
  return {
    timeline: [{ ...clip, trim_in: 0, trim_out: seconds, playback_rate: 1 }],
    transitions: [],
    cuts: { slideshow: images.map((image) => [image, seconds / images.length]) },
  };
}

export const subtitlesOf = (lines: TimedLine[], seconds: number, look: Partial<MvSubtitle>): MvSubtitle[] =>
  normalizeSubtitles(
    lines.map(({ start, end, text }) => ({ ...look, start: start / 1000, end: end / 1000, text })),
    seconds,
  );
