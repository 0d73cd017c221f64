import { z } from 'zod';
import { sendBytes } from '../../bytes';
import { HttpError, type Queries, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { encodeSound, type Sound } from '../../media/wav';
import { spendPoints } from '../../records/points';
import { addVaultSong } from '../../records/vaultSongs';
import { type Owner, requireCaller, requireProfile } from '../../requests';
import { requireCapability } from './generation/capabilities';
import { applyGain, cut, durationMsOf, shiftAndStretch } from './rendering/effects';
import { loadSound, withStoredSounds } from './rendering/files';
import { renderOnce } from './rendering/renderOnce';
import { findByMetadata, savedSongReply, sourceSongOf } from './rendering/results';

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

type Edit = z.infer<z.ZodObject<typeof editFields>>;

function render(source: Sound, edit: Edit): Sound {
  const trimmed = cut(source, edit.trim_start_seconds, edit.trim_end_seconds ?? Infinity);
  if (durationMsOf(trimmed) === 0) throw new HttpError(422, '裁剪范围无效');
  const shifted = shiftAndStretch(trimmed, edit.pitch_semitones + edit.key_shift_semitones, edit.tempo_ratio);

  const longestFade = edit.fade_in_seconds && edit.fade_out_seconds ? 0.5 : 1;
  const share = (seconds: number) => Math.min(longestFade, (seconds * 1000) / durationMsOf(shifted));
  return applyGain(shifted, edit.gain_db, [
    { t: 0, v: 0 },
    { t: share(edit.fade_in_seconds), v: 1 },
    { t: 1 - share(edit.fade_out_seconds), v: 1 },
    { t: 1, v: 0 },
  ]);
}

async function findExport(rows: Queries, owner: Owner, requestId: string) {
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
    const whole = render(await loadSound(routes, c, edit.source_url), edit);
    const start = Math.max(0, edit.preview_start_seconds - edit.trim_start_seconds);
    const preview = cut(
      whole,
      start / edit.tempo_ratio,
      (start + edit.preview_duration_seconds) / edit.tempo_ratio,
    );
    return sendBytes(c, encodeSound(preview), 'audio/wav');
  });

  routes.post('/api/audio-lab/process', async (c) => {
    const owner = requireProfile(c);
    const now = c.get('now');
    const { title, source_item_id, client_request_id, ...edit } = await readBody(c, {
      ...editFields,
      title: field.requiredText('标题', 500),
      source_item_id: field.key.nullish(),
      client_request_id: field.key,
    });
    const song = await renderOnce(`process ${owner.profileId} ${client_request_id}`, async () => {
      const earlier = await findExport(db, owner, client_request_id);
      if (earlier) return earlier;
      requireCapability(c, 'audio_export');
      const sound = render(await loadSound(routes, c, edit.source_url), edit);
      return withStoredSounds(c, objects, [sound], ([audioUrl]) =>
        db.transaction(async (rows) => {
          await spendPoints(rows, owner.profileId, 'audio.export', 1, now);
          const metadata = {
            module_source: 'audio_lab',
            operation: 'process',
            client_request_id,
            duration_ms: durationMsOf(sound),
            source_song: await sourceSongOf(rows, owner, source_item_id),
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
    return c.json({ ok: true, found: Boolean(song), ...(song && savedSongReply(song)) });
  });
};
