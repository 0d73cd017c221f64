import { z } from 'zod';
import type { Job, Queries } from '../../../contract';
import { field } from '../../../input';
import { seedOf } from '../../../media/painting/vocabulary';
import { seededRandom } from '../../../media/random';
import { tuneSeed } from '../../../media/tunes/style';
import { coverUrl, tuneUrl } from '../../../media/urls';
import { addVaultSong } from '../../../records/vaultSongs';
import { writeLyrics } from '../../../words/lyrics';
import { coverText } from './coverText';
import type { MusicJobResult } from './jobKinds';
import { areOwnLyrics } from './ownLyrics';
import { durationField, moodWords, secondsOf, styleFields, styleMetadata, tuneWishes } from './style';

/** The length of a song for which none was requested. */
const USUAL_SECONDS = { min: 96, spread: 60 };

export const SONG_MODELS = {
  'yinchao-v4.0': {
    capability: 'm0',
    price: 'music.generate',
    hasFreeUses: true,
    maxLyrics: 3000,
    markSeconds: 2,
  },
  'music-2.6': {
    capability: 'm1',
    price: 'music.generate',
    hasFreeUses: true,
    maxLyrics: 3500,
    markSeconds: 0,
  },
  'music-3.0': {
    capability: 'm2',
    price: 'music.generate.m2.minimax',
    hasFreeUses: true,
    maxLyrics: 3500,
    markSeconds: 0,
  },
  'mureka-9': {
    capability: 'm3',
    price: 'music.generate.m2',
    hasFreeUses: false,
    maxLyrics: 3500,
    markSeconds: 5,
  },
} as const;

const songParams = z
  .object({
    ...styleFields,
    music_model: z.enum(Object.keys(SONG_MODELS) as (keyof typeof SONG_MODELS)[]),
    music_inspiration: field.text(400).default(''),
    music_lyrics: field.text().default(''),
    music_duration: durationField,
    song_title: field.text(100).default(''),
  })
  .refine((params) => params.music_inspiration || params.music_lyrics, '创作方向或歌词至少填写一项')
  .refine((params) => params.music_lyrics.length <= SONG_MODELS[params.music_model].maxLyrics, '歌词过长');

export const songFields = {
  role_id: z.enum(['music_composer_lyric', 'music_composer_instrumental']),
  music_params: songParams,
  client_request_id: field.key.nullish(),
};

export type SongRequest = z.infer<z.ZodObject<typeof songFields>>;

const isInstrumental = ({ role_id }: SongRequest): boolean => role_id === 'music_composer_instrumental';

export function songCapability(request: SongRequest) {
  const { capability } = SONG_MODELS[request.music_params.music_model];
  if (capability !== 'm3') return capability;
  return isInstrumental(request) ? 'm3_bgm' : 'm3_song';
}

/** How many songs of one request are in the vault already. */
async function countSongs(rows: Queries, profileId: string, prompt: string, lyrics: string): Promise<number> {
  const facts = { prompt, ...(lyrics && { lyrics }) };
  const found = await rows.one<{ count: number }>(
    'select count(*)::int from music_vault_items where user_id = $1 and metadata @> $2::jsonb',
    [profileId, JSON.stringify(facts)],
  );
  return found!.count;
}

/** Generates the song, its cover and any missing lyrics, and keeps it in the vault for a day. */
export async function finishSong(rows: Queries, job: Job<SongRequest>): Promise<MusicJobResult> {
  const { music_params: params, role_id, client_request_id } = job.input;
  const { music_model: model, music_inspiration: prompt } = params;
  const { markSeconds } = SONG_MODELS[model];
  const seconds =
    secondsOf(params.music_duration) ??
    USUAL_SECONDS.min + Math.round(seededRandom(job.id)() * USUAL_SECONDS.spread);
  const written = writeLyrics(job.id, {
    prompt,
    moods: params.music_moods,
    genre: params.music_genre,
    language: params.music_vocal_lang,
    seconds,
  });
  const lyrics = params.music_lyrics || written.lyrics;
  const request = [params.song_title || written.title, prompt, ...moodWords(params)].join(' ');
  const earlier = await countSongs(rows, job.user_id, prompt, params.music_lyrics);
  const cover = coverUrl(seedOf(coverText(request, lyrics, earlier), job.id));
  const hasOwnLyrics = await areOwnLyrics(rows, job.user_id, params.music_lyrics);
  const wishes = tuneWishes(params, { isInstrumental: isInstrumental(job.input), hasOwnLyrics });
  const audioUrl = tuneUrl(tuneSeed(wishes, job.id), seconds);
  const facts = {
    song_title: params.song_title || written.title,
    duration_ms: seconds * 1000,
    trace_id: job.id.replaceAll('-', ''),
    model,
    lyrics: wishes.voice ? lyrics : '',
  };

  const metadata = {
    ...facts,
    ...styleMetadata(params, params.music_duration, !wishes.voice),
    prompt,
    role_id,
    client_request_id,
    module_source: 'ai_music_generation',
    cover_image: cover,
    cover_thumbnail: cover,
    file_ai_marker: { provider_marked: markSeconds > 0, model },
  };
  const song = { title: facts.song_title, audioUrl, status: 'pending', metadata } as const;
  const item = await addVaultSong(rows, job.user_id, song, job.due_at.getTime());
  return {
    ...facts,
    audio_url: audioUrl,
    vault_item_id: item.id,
    ai_file_marked: markSeconds > 0,
    ai_skip_tail_seconds: markSeconds,
  };
}
