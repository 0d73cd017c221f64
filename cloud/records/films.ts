import { type MvSubtitle, normalizeSubtitles } from '@/services/mv/model/timeline/subtitles';
import type { Queries } from '../contract';
import type { Montage } from '../media/clips/montage';
import { LOCAL_ORIGIN } from '../origin';
import type { TimedLine } from './lyricTiming';

/** The URLs of library songs are signed and expire, so the film needs the file behind them. */
async function lastingUrl(rows: Queries, url: string): Promise<string> {
  const [, id] = /\/api\/music-library\/([^/]+)\/audio/.exec(url) ?? [];
  const song =
    id && (await rows.one<{ audio_url: string }>('select * from music_library where id = $1', [id]));
  return song ? song.audio_url : url;
}

/** Stores a finished music video and returns its URL. */
export async function addFilm(rows: Queries, profileId: string, montage: Montage): Promise<string> {
  const songUrl = await lastingUrl(rows, montage.songUrl);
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
