import { z } from 'zod';
import { HttpError, type Job, type Queries, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { seedOf } from '../../media/painting/vocabulary';
import { tuneSeed } from '../../media/tunes/style';
import { coverUrl, tuneUrl } from '../../media/urls';
import { spendPoints } from '../../records/points';
import { ownProviderAudio } from '../../records/providerAudio';
import { addVaultSong } from '../../records/vaultSongs';
import { requireProfile } from '../../requests';
import { defineMusicJob, type MusicJobResult } from './generation/jobKinds';

const JOBS = '/api/role/music/jobs';
const LATEST_END_MS = 420_000;
/** Decoders differ slightly about a file's length, and both edges are rounded. */
const TOLERANCE_MS = { length: 500, rounding: 1 };
const TRACK_TYPES =
  'Vocals Instrumental Guitar Keyboard Drums Bass Percussion Strings Synth FX Brass Woodwinds'.split(' ');

const milliseconds = z.int().nonnegative();
const commonFields = {
  upload_audio_id: field.key,
  title: field.requiredText('标题', 160),
  client_request_id: field.key.nullish(),
};

interface Rendering {
  title: string;
  durationMs: number;
  metadata: { generate_type?: string; vocal_gender?: string } & Record<string, unknown>;
}

function checkPassage(startMs: number, endMs: number, minMs: number, songMs: number): void {
  if (endMs - startMs < minMs - TOLERANCE_MS.rounding) throw new HttpError(422, '片段过短');
  if (endMs > Math.min(LATEST_END_MS, songMs + TOLERANCE_MS.length)) throw new HttpError(422, '片段超出范围');
}

/**
 * Unlike a generated song, the result is saved immediately; if the vault is full, the job fails and is
 * refunded.
 */
async function saveRendering(rows: Queries, job: Job<Rendering>): Promise<MusicJobResult> {
  const { title, durationMs, metadata } = job.input;
  const { generate_type: part, vocal_gender: voice } = metadata;
  const audioUrl = tuneUrl(tuneSeed({ part, voice }, job.id), durationMs / 1000);
  const facts = {
    ...metadata,
    duration_ms: durationMs,
    cover_image: coverUrl(seedOf(`${title} ${metadata.prompt ?? ''}`, job.id)),
  };
  const song = { title, audioUrl, status: 'saved', metadata: facts } as const;
  const item = await addVaultSong(rows, job.user_id, song, job.due_at.getTime());
  return { choices: [{ id: job.id, url: audioUrl, vault_item_id: item.id }] };
}

/**
 * Jobs for one passage of a song: rewriting it within the song, or generating a separate track of its length.
 */
export const passageJobs: RouteModule = (routes, { db, jobs }) => {
  const submitRegionEdit = defineMusicJob(jobs, 'region_edit', { seconds: 6, finish: saveRendering });
  const submitTrack = defineMusicJob(jobs, 'single_track', { seconds: 5, finish: saveRendering });

  routes.post(`${JOBS}/region-edit`, async (c) => {
    const owner = requireProfile(c);
    const { upload_audio_id, title, client_request_id, ...edit } = await readBody(c, {
      ...commonFields,
      edit_start: milliseconds,
      edit_end: milliseconds,
      lyrics: field.requiredText('歌词', 3000),
      source_title: field.text().default(''),
      source_lyrics: field.text(8000).default(''),
    });
    const { duration_ms: durationMs } = await ownProviderAudio(db, owner, upload_audio_id);
    checkPassage(edit.edit_start, edit.edit_end, 3000, durationMs);
    const rendering = { title, durationMs, metadata: { ...edit, module_source: 'music_region_edit' } };
    return submitRegionEdit(c, rendering, {
      capability: 'region_edit',
      requestId: client_request_id,
      charge: (rows) => spendPoints(rows, owner.profileId, 'music.region.edit', 1, c.get('now')),
    });
  });

  routes.post(`${JOBS}/track`, async (c) => {
    const owner = requireProfile(c);
    const { upload_audio_id, title, client_request_id, ...track } = await readBody(c, {
      ...commonFields,
      generate_type: z.enum(TRACK_TYPES),
      generate_start: milliseconds,
      generate_end: milliseconds,
      prompt: field.requiredText('生成方向', 1024),
      lyrics: field.text(5000).optional(),
      vocal_gender: z.enum(['female', 'male']).optional(),
    });
    const source = await ownProviderAudio(db, owner, upload_audio_id);
    checkPassage(track.generate_start, track.generate_end, 1000, source.duration_ms);
    const durationMs = track.generate_end - track.generate_start;
    const rendering = { title, durationMs, metadata: { ...track, module_source: 'music_single_track' } };
    return submitTrack(c, rendering, {
      capability: 'single_track',
      requestId: client_request_id,
      charge: (rows) => spendPoints(rows, owner.profileId, 'music.track.generate', 1, c.get('now')),
    });
  });
};
