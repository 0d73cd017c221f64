/*
 * Renders edits of a song, as a short preview or as an export into the caller's vault. Both load
 * the source, render it in another thread and refuse an empty trim. A preview is sent back as WAV
 * and leaves nothing behind; an export is stored, paid and saved under the client's request id, by
 * which a repeated request or a later query finds it again.
 */
import { z } from 'zod';
import { sendBytes } from '../../bytes';
import { HttpError, type Queries, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { renderOnce } from '../../media/renderOnce';
import { spendPoints } from '../../records/points';
import { addVaultSong } from '../../records/vaultSongs';
import { type Owner, requireCaller, requireProfile } from '../../requests';
import { inLongThread } from '../../threads/inThread';
import { requireCapability } from './generation/capabilities';
import type { RenderedAudio } from './rendering/audioFiles';
import type { Edit } from './rendering/edits';
import { loadAudio, withStoredAudio } from './rendering/files';
import { factsOfSource, findByMetadata, savedSongReply } from './rendering/results';

/**
 * The defaults leave the song as it is. The end of the trim has none: undefined means up to the
 * end of the song.
 */
const editFields = {
  source_url: field.url,
  pitch_semitones: z.number().min(-4).max(4).default(0),
  key_shift_semitones: z.number().min(-6).max(6).default(0),
  tempo_ratio: z.number().min(0.5).max(2).default(1),
  gain_db: z.number().min(-24).max(12).default(0),
  fade_in_seconds: z.number().min(0).max(5).default(0),
  fade_out_seconds: z.number().min(0).max(5).default(0),
  trim_start_seconds: z.number().min(0).default(0),
  trim_end_seconds: z.number().positive().optional(),
};

/**
 * The renderers return null when the requested range can't be rendered; that is the caller's
 * mistake, hence 422.
 */
function inRange(audio: RenderedAudio | null): RenderedAudio {
  if (!audio) throw new HttpError(422, '裁剪范围无效');
  return audio;
}

/** Which part of the source an edit keeps; undefined for the whole song at its own speed. */
function partOf({ trim_start_seconds, trim_end_seconds, tempo_ratio }: Edit, durationMs: number) {
  // Pitch, gain and fades don't matter here, as they don't move anything in time.
  if (trim_start_seconds === 0 && trim_end_seconds === undefined && tempo_ratio === 1) return undefined;
  const startMs = trim_start_seconds * 1000;
  // The duration is that of the result, so the tempo turns it back into source time: 3000 ms at
  // tempo 2, trimmed from second 1, cover 1000 to 7000 ms of the source.
  return { startMs, endMs: startMs + durationMs * tempo_ratio };
}

async function findExport(rows: Queries, owner: Owner, requestId: string) {
  // Searches within the owner's songs, so another profile's equal request id isn't found;
  // undefined if there is no export yet.
  const [song] = await findByMetadata(rows, owner, { operation: 'process', client_request_id: requestId });
  return song;
}

export const audioProcessing: RouteModule = (routes, { db, objects }) => {
  routes.get('/api/audio-lab/health', (c) => {
    requireCaller(c);
    return c.json({ ok: true, tools: { ready: true }, mvsep_configured: true });
  });

  routes.post('/api/audio-lab/preview', async (c) => {
    requireCaller(c);
    requireCapability(c, 'audio_preview');
    const edit = await readBody(c, {
      ...editFields,
      preview_start_seconds: z.number().min(0),
      preview_duration_seconds: z.number().min(0.25).max(15),
    });
    const { preview_start_seconds: start, preview_duration_seconds: duration } = edit;
    const file = await loadAudio(routes, c, edit.source_url);
    const preview = inRange(await inLongThread('renderPreview', file, edit, start, duration));
    return sendBytes(c, preview.bytes, 'audio/wav');
  });

  routes.post('/api/audio-lab/process', async (c) => {
    const owner = requireProfile(c);
    const now = c.get('now');
    // What remains in `edit` after taking out these three is just what the renderer needs.
    const { title, source_item_id, client_request_id, ...edit } = await readBody(c, {
      ...editFields,
      title: field.requiredText('标题', 500),
      source_item_id: field.key.nullish(),
      client_request_id: field.key,
    });
    // The key contains the profile, because request ids are chosen by clients and may coincide.
    const song = await renderOnce(`process ${owner.profileId} ${client_request_id}`, async () => {
      const earlier = await findExport(db, owner, client_request_id);
      // Returns before the capability check, the rendering and the charge, so a repeated request
      // costs nothing and works even while exports are unavailable.
      if (earlier) return earlier;
      requireCapability(c, 'audio_export');
      const file = await loadAudio(routes, c, edit.source_url);
      const audio = inRange(await inLongThread('renderEdit', file, edit));
      return withStoredAudio(c, objects, [audio], ([audioUrl]) =>
        db.transaction(async (rows) => {
          // In the same transaction as the new song: without enough points no song is saved, and
          // if saving fails the points stay.
          await spendPoints(rows, owner.profileId, 'audio.export', 1, now);
          // `findExport` searches for `operation` and `client_request_id`; without them a repeated
          // request would render and charge again.
          const metadata = {
            module_source: 'audio_lab',
            operation: 'process',
            client_request_id,
            duration_ms: audio.durationMs,
            ...(await factsOfSource(rows, owner, source_item_id, now, partOf(edit, audio.durationMs))),
          };
          return addVaultSong(
            rows,
            owner.profileId,
            { title, audioUrl: audioUrl!, status: 'saved', metadata },
            now,
          );
        }),
      );
    });
    return c.json({ ok: true, ...savedSongReply(song) });
  });

  routes.get('/api/audio-lab/process/results/:requestId', async (c) => {
    const song = await findExport(db, requireProfile(c), c.req.param('requestId'));
    // An export that isn't there yet is a normal answer with `found: false`, not an error, so
    // clients can ask again.
    return c.json({ ok: true, found: Boolean(song), ...(song && savedSongReply(song)) });
  });
};
