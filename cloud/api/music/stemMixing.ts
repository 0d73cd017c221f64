import { z } from 'zod';
import { MASTERING_PRESETS, type MasteringPreset } from '@/services/music/model/mastering';
import type { Queries, RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { renderOnce } from '../../media/renderOnce';
import { spendPoints } from '../../records/points';
import { addVaultSong, requireVaultSong, type VaultSong, vaultAudio } from '../../records/vaultSongs';
import { type Owner, requireProfile } from '../../requests';
import { inLongThread } from '../../threads/inThread';
import { requireCapability } from './generation/capabilities';
import { loadAudio, withStoredAudio } from './rendering/files';
import { emptyMix } from './rendering/mixes';
import { factsOfSource, findByMetadata, savedSongReply } from './rendering/results';

const MAX_TRACKS = 16;

const PRESET_NAMES: Record<MasteringPreset, string> = {
  balanced: '平衡母带',
  streaming: '流媒体标准',
  loud: '响亮增强',
  warm: '温暖厚实',
};

const between = (min: number, max: number) => z.number().min(min).max(max);
const presetKeys = z.array(z.enum(MASTERING_PRESETS)).transform((keys) => [...new Set(keys)]);
const mixTrack = z.object({
  source_url: field.url,
  stem: field.text(200).default(''),
  gain_db: between(-12, 12).default(0),
  pan: between(-1, 1).default(0),
  pitch_semitones: between(-4, 4).default(0),
  key_shift_semitones: between(-6, 6).default(0),
  muted: z.boolean().default(false),
  volume_envelope: z
    .array(z.object({ t: between(0, 1), v: between(0, 4) }))
    .max(1000)
    .default([]),
  eq_bands: z
    .array(z.object({ freq: between(20, 20_000), gain_db: between(-12, 12), q: between(0.1, 10) }))
    .max(3)
    .default([]),
});

const VERSIONS = ['original', ...MASTERING_PRESETS] as const;
type Version = (typeof VERSIONS)[number];

const masteringOf = (version: Version) =>
  version === 'original'
    ? { role: 'original', preset_key: version, preset_name: '混音版' }
    : { role: 'master', preset_key: version, preset_name: PRESET_NAMES[version] };

const versionOf = (song: VaultSong) => (song.metadata.mastering as { preset_key: Version }).preset_key;

function variantReply(song: VaultSong) {
  const { role, ...preset } = masteringOf(versionOf(song));
  return { ...savedSongReply(song), duration_ms: song.metadata.duration_ms, kind: role, ...preset };
}

const mixReply = (songs: VaultSong[]) => ({
  ...savedSongReply(songs[0]!),
  variants: songs.map(variantReply),
});

async function findMix(rows: Queries, owner: Owner, requestId: string): Promise<VaultSong[]> {
  const songs = await findByMetadata(rows, owner, { operation: 'mix', client_request_id: requestId });
  return songs.sort((a, b) => VERSIONS.indexOf(versionOf(a)) - VERSIONS.indexOf(versionOf(b)));
}

interface Versions {
  title: string;
  versions: Version[];
  urls: string[];
  metadata: object;
  /** The vault item that the stems were made from; empty if unknown. */
  sourceId: string;
}

async function saveVersions(rows: Queries, owner: Owner, batch: Versions, now: number): Promise<VaultSong[]> {
  const source = await factsOfSource(rows, owner, batch.sourceId, now);
  const songs: VaultSong[] = [];
  for (const [index, version] of batch.versions.entries()) {
    const mastering = masteringOf(version);
    const song = {
      title: version === 'original' ? batch.title : `${batch.title} · ${mastering.preset_name}`,
      audioUrl: batch.urls[index]!,
      status: 'saved',
      metadata: { module_source: 'audio_lab', ...batch.metadata, mastering, ...source },
    } as const;
    songs.push(await addVaultSong(rows, owner.profileId, song, now));
  }
  return songs;
}

export const stemMixing: RouteModule = (routes, { db, objects }) => {
  routes.post('/api/audio-lab/mix', async (c) => {
    const owner = requireProfile(c);
    const { title, group_id, client_request_id, mastering, tracks } = await readBody(c, {
      title: field.requiredText('标题', 500),
      group_id: field.text(200).default(''),
      client_request_id: field.key,
      mastering: z.object({ enabled: z.boolean(), preset_keys: presetKeys }),
      tracks: z
        .array(mixTrack)
        .max(MAX_TRACKS)
        .refine((list) => list.some(({ muted }) => !muted), '至少保留一条未静音的分轨'),
    });
    const songs = await renderOnce(`mix ${owner.profileId} ${client_request_id}`, async () => {
      const earlier = await findMix(db, owner, client_request_id);
      if (earlier.length > 0) return earlier;
      requireCapability(c, 'audio_export');
      if (mastering.enabled) requireCapability(c, 'audio_mastering');
      const presets = mastering.enabled ? mastering.preset_keys : [];

      let mix = emptyMix();
      for (const { source_url, ...track } of tracks) {
        mix = await inLongThread('addTrack', mix, await loadAudio(routes, c, source_url), track);
      }
      const files = await inLongThread('renderMix', mix, presets);
      const metadata = {
        operation: 'mix',
        client_request_id,
        group_id,
        duration_ms: files[0]!.durationMs,
        mix_tracks: tracks.map(({ stem, muted }) => ({ stem, muted })),
      };
      return withStoredAudio(c, objects, files, (urls) =>
        db.transaction(async (rows) => {
          await spendPoints(rows, owner.profileId, 'audio.export', 1, c.get('now'));
          return saveVersions(
            rows,
            owner,
            { title, versions: ['original', ...presets], urls, metadata, sourceId: group_id },
            c.get('now'),
          );
        }),
      );
    });
    return c.json({ ok: true, ...mixReply(songs) });
  });

  routes.get('/api/audio-lab/mix/results/:requestId', async (c) => {
    const songs = await findMix(db, requireProfile(c), c.req.param('requestId'));
    return c.json({
      ok: true,
      ...(songs.length > 0 ? { found: true, ...mixReply(songs) } : { found: false }),
    });
  });

  // Returns an existing master, so that the app can repeat a request whose answer was lost.
  routes.post('/api/audio-lab/master', async (c) => {
    const owner = requireProfile(c);
    requireCapability(c, 'audio_mastering');
    const { source_item_id, source_url, title, preset_keys } = await readBody(c, {
      source_item_id: field.text(200).default(''),
      source_url: field.url.default(''),
      title: field.requiredText('标题', 500),
      preset_keys: presetKeys,
    });
    const sourceUrl = source_item_id
      ? vaultAudio(await requireVaultSong(db, owner, source_item_id, c.get('now')))
      : source_url;
    const songs = await renderOnce(`master ${owner.profileId} ${sourceUrl} ${preset_keys}`, async () => {
      const facts = { operation: 'master', master_of: sourceUrl };
      const earlier = (await findByMetadata(db, owner, facts)).filter((song) =>
        preset_keys.some((key) => key === versionOf(song)),
      );
      const versions = preset_keys.filter((key) => !earlier.some((song) => versionOf(song) === key));
      if (versions.length === 0) return earlier;
      const files = await inLongThread('renderMasters', await loadAudio(routes, c, sourceUrl), versions);
      const metadata = { ...facts, duration_ms: files[0]!.durationMs };
      const made = await withStoredAudio(c, objects, files, (urls) =>
        db.transaction((rows) =>
          saveVersions(
            rows,
            owner,
            { title, versions, urls, metadata, sourceId: source_item_id },
            c.get('now'),
          ),
        ),
      );
      return [...earlier, ...made];
    });
    return c.json({ ok: true, variants: songs.map(variantReply) });
  });
};
