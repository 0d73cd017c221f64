/*
 * Turns a song into stems as a paid job and puts results into the vault, one stem at a time or as
 * a group. An order loads the song, hashes its bytes and looks for a job with that hash and model
 * that hasn't failed; failing that, it renders and stores the stems and hands them to a new job
 * together with the charge. The job therefore carries its files from the start, and the polling
 * route holds them back until it has succeeded. Both imports go through a succeeded job and take
 * stems from its file list, and a repeated import returns the earlier vault entry.
 */
import { createHash, randomUUID } from 'node:crypto';
import type { Context } from 'hono';
import { z } from 'zod';
import type { SeparationFile } from '@/services/music/model/separation';
import { type CloudEnv, HttpError, type Job, type Queries, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { progressOf } from '../../jobs';
import { renderOnce } from '../../media/renderOnce';
import { withOrigin } from '../../origin';
import { requireGridUnits, spendPoints } from '../../records/points';
import {
  addVaultSong,
  addVaultStemGroup,
  requireVaultSong,
  STEM_GROUP_GRID_UNITS,
  type VaultSong,
  vaultAudio,
} from '../../records/vaultSongs';
import { requireCaller, requireProfile } from '../../requests';
import { inLongThread } from '../../threads/inThread';
import { requireCapability } from './generation/capabilities';
import { loadAudio, withStoredAudio } from './rendering/files';
import { factsOfSource, findByMetadata, savedSongReply } from './rendering/results';

const KIND = 'stem_separation';
const JOB_SECONDS = 5;
/**
 * A running job is reported as waiting while its progress is below this share, and as processing
 * from then on.
 */
const WAITING_SHARE = 0.3;
/**
 * Running separations count towards this whatever their model. Asking again for stems that are
 * already being made doesn't meet the limit, because the earlier job is returned first.
 */
const MAX_RUNNING_JOBS = 2;
/**
 * Bounds the list in a group import, before duplicates are dropped from it. The models themselves
 * yield two or six stems.
 */
const MAX_STEMS = 16;
const PROVISIONAL_PREFIX = 'remote-';

/**
 * Each model's stems, from the highest register down. The app hides the ensembles; `remote` models start with
 * a provisional hash.
 */
const MODELS = [
  { key: 'bs_roformer', sep_type: 40, stems: ['vocals', 'instrumental'] },
  { key: 'bs_roformer_sw', sep_type: 63, stems: ['vocals', 'guitar', 'piano', 'other', 'drums', 'bass'] },
  { key: 'mvsep_karaoke', sep_type: 49, stems: ['lead-vocals', 'back-vocals'], remote: true },
  { key: 'mvsep_drums', sep_type: 44, stems: ['other', 'drums'] },
  { key: 'mvsep_bass', sep_type: 41, stems: ['other', 'bass'] },
  { key: 'mvsep_guitar', sep_type: 31, stems: ['guitar', 'other'] },
  { key: 'mvsep_piano', sep_type: 29, stems: ['piano', 'other'] },
  { key: 'ensemble_vocals_instrum', sep_type: 26, stems: ['vocals', 'instrumental'] },
  { key: 'ensemble_all_in', sep_type: 30, stems: ['vocals', 'guitar', 'piano', 'other', 'drums', 'bass'] },
];

/**
 * The input stored with a job. songHash and modelKey together decide whether a new order is a
 * repeat, and files is complete before the job exists.
 */
interface Separation {
  songHash: string;
  modelKey: string;
  durationMs: number;
  files: SeparationFile[];
}

/**
 * Accepts both forms of a hash: "remote-abc" gives "abc", and "abc" stays as it is. Stored ids and
 * metadata carry no prefix, so hashes from the client pass through here before a lookup.
 */
const jobIdOf = (hash: string) => hash.replace(PROVISIONAL_PREFIX, '');

/**
 * Both imports store these fields, and later lookups compare them. mvsep_hash is the job's own id,
 * so an import made with the provisional hash is found again with the final one.
 */
const stemMetadata = ({ id, input }: Job<Separation>) => ({
  module_source: 'audio_lab_mvsep',
  mvsep_hash: id,
  mvsep_model: input.modelKey,
  duration_ms: input.durationMs,
});

/**
 * The client's URL is compared with each stored URL after withOrigin has applied the origin of
 * this request. The stored file is returned, so the vault receives the stored URL and not the one
 * that was sent.
 */
function fileAt(c: Context<CloudEnv>, job: Job<Separation>, url: string): SeparationFile {
  const file = job.input.files.find((own) => withOrigin(own.url, c.get('origin')) === url);
  if (!file) throw new HttpError(404, '音轨不存在');
  return file;
}

const groupReply = ({ id, title, metadata }: VaultSong) => ({ title, stems: metadata.stems, metadata, id });

export const stemSeparation: RouteModule = (routes, { db, jobs, objects }) => {
  // Finishing adds nothing to the result, since the files are already in the job's input.
  const separate = jobs.kind<Separation, object>(KIND, { seconds: JOB_SECONDS, finish: async () => ({}) });
  const jobsOf = async (c: Context<CloudEnv>) => (await jobs.list(c, KIND)) as Job<Separation>[];
  const findJob = async (c: Context<CloudEnv>, hash: string) =>
    (await jobsOf(c)).find(({ id }) => id === jobIdOf(hash));

  // The gate before both imports: an unknown hash gives 404, and a job that is still running or
  // has failed gives 409.
  async function finishedJob(c: Context<CloudEnv>, hash: string): Promise<Job<Separation>> {
    const job = await findJob(c, hash);
    if (!job) throw new HttpError(404, '任务不存在');
    if (job.status !== 'succeeded') throw new HttpError(409, '分离尚未完成');
    return job;
  }

  // Returns an earlier job for the same content and model, or makes and charges a new one. The
  // song is loaded even for a repeat, because its bytes are what identifies it.
  async function orderStems(
    c: Context<CloudEnv>,
    model: (typeof MODELS)[number],
    sourceUrl: string,
    requestId: string,
  ): Promise<Job<Separation>> {
    const { profileId } = requireProfile(c);
    const song = await loadAudio(routes, c, sourceUrl);
    // The account may order the same stems on another device. The song's URL differs there if it is signed.
    const songHash = createHash('sha256').update(song).digest('base64');
    // The key consists of what makes two orders equal: profile, model and content. The job list is
    // read inside the callback, not before it, so that a job made in the meantime is seen.
    return renderOnce(`separate ${profileId} ${model.key} ${songHash}`, async () => {
      const earlier = await jobsOf(c);
      // A running job counts as well as a finished one. Failed jobs are passed over, so the same
      // stems can be ordered again after a failure.
      const paid = earlier.find(
        ({ status, input }) =>
          status !== 'failed' && input.songHash === songHash && input.modelKey === model.key,
      );
      if (paid) return paid;
      // From here on the order is a new one. A repeat has already returned, so it needs neither
      // the capability nor a free slot nor space in the vault.
      requireCapability(c, 'audio_stem_separation');
      const running = earlier.filter(({ status }) => status === 'running');
      if (running.length >= MAX_RUNNING_JOBS) throw new HttpError(409, '分离队列已满');
      // Nobody pays for stems that have no place in the vault.
      await requireGridUnits(db, profileId, STEM_GROUP_GRID_UNITS, c.get('now'));

      // The thread is told how many stems to make, not which. Names are attached below by
      // position, so the order of its results must match model.stems: for mvsep_drums, index 0
      // becomes "other" and index 1 "drums".
      const stems = await inLongThread('renderStems', song, model.stems.length);
      return withStoredAudio(c, objects, stems, (urls) => {
        const files = model.stems.map((stem, index) => ({
          index,
          url: urls[index]!,
          stem,
          display_name: stem,
        }));
        // The quantity charged is the number of stems, 2 for bs_roformer and 6 for bs_roformer_sw.
        // The function receives its queries, which leaves the moment and the transaction of the
        // charge to the job that is being made.
        const charge = (rows: Queries) =>
          spendPoints(rows, profileId, 'audio.separate', files.length, c.get('now'));
        // The length of the first stem stands for the whole set.
        const input = { songHash, modelKey: model.key, durationMs: stems[0]!.durationMs, files };
        return separate(c, input, { requestId, charge });
      });
    });
  }

  routes.get('/api/audio-lab/mvsep/models', (c) => {
    requireCaller(c);
    return c.json({ ok: true, models: MODELS.map(({ key, sep_type }) => ({ key, sep_type })) });
  });

  routes.post('/api/audio-lab/mvsep/jobs', async (c) => {
    requireProfile(c);
    const body = await readBody(c, {
      source_url: field.url,
      model_key: field.key,
      client_request_id: field.key.nullish(),
    });
    const model = MODELS.find(({ key }) => key === body.model_key);
    if (!model) throw new HttpError(422, '不支持的分离模型');
    // Without an id from the client the new UUID matches no earlier job, and a repeat is then
    // recognised by its content alone.
    const requestId = body.client_request_id ?? randomUUID();
    // The request id is compared before the song is loaded, and nothing else is: an id used before
    // returns its job even if that failed or the URL or model now differs.
    const known = (await jobsOf(c)).find(({ request_id }) => request_id === requestId);
    const job = known ?? (await orderStems(c, model, body.source_url, requestId));
    const { remote = false } = model;
    return c.json({ ok: true, remote, hash: remote ? PROVISIONAL_PREFIX + job.id : job.id });
  });

  // The mixer never switches to the final hash, so the provisional one returns the files, too.
  routes.get('/api/audio-lab/mvsep/jobs/:hash', async (c) => {
    const job = await findJob(c, c.req.param('hash'));
    if (!job) return c.json({ status: 'not_found', data: { message: '任务不存在' } });
    if (job.status === 'succeeded')
      return c.json({ status: 'done', data: { hash: job.id }, files: job.input.files });
    // Whatever is neither succeeded nor running counts as failed here. Like an unknown hash above,
    // it is told in the body and not by an HTTP error.
    if (job.status !== 'running') return c.json({ status: 'failed', data: { message: job.error } });
    return c.json({
      status: progressOf(job, c.get('now')) < WAITING_SHARE ? 'waiting' : 'processing',
      data: {},
    });
  });

  routes.post('/api/audio-lab/mvsep/import', async (c) => {
    const owner = requireProfile(c);
    const { source_url, title, mvsep_hash } = await readBody(c, {
      source_url: field.url,
      title: field.requiredText('标题', 500),
      mvsep_hash: field.key,
    });
    const job = await finishedJob(c, mvsep_hash);
    const { url, stem } = fileAt(c, job, source_url);
    const metadata = { ...stemMetadata(job), operation: 'stem_import', stem };
    const song = await db.transaction(async (rows) => {
      // The metadata serves as the search key and names job, model and stem, but not the title.
      // Importing the same stem under another title therefore returns the earlier song with its
      // old title.
      const [earlier] = await findByMetadata(rows, owner, metadata);
      const stemSong = { title, audioUrl: url, status: 'saved', metadata } as const;
      return earlier ?? addVaultSong(rows, owner.profileId, stemSong, c.get('now'));
    });
    return c.json({ ok: true, ...savedSongReply(song) });
  });

  routes.get('/api/audio-lab/mvsep/imports/:hash', async (c) => {
    // The prefix is removed because the imports were stored under the job's own id.
    const facts = { operation: 'stem_import', mvsep_hash: jobIdOf(c.req.param('hash')) };
    const songs = await findByMetadata(db, requireProfile(c), facts);
    const items = songs.map((song) => ({ source_url: vaultAudio(song), ...savedSongReply(song) }));
    return c.json({ ok: true, items });
  });

  routes.post('/api/audio-lab/mvsep/import-group', async (c) => {
    const owner = requireProfile(c);
    const body = await readBody(c, {
      title: field.requiredText('标题', 500),
      source_title: field.text(500).default(''),
      origin_source_url: field.url,
      source_item_id: field.text(200).nullish(),
      mvsep_hash: field.key,
      stems: z
        .array(z.object({ source_url: field.url }))
        .min(1)
        .max(MAX_STEMS),
    });
    const job = await finishedJob(c, body.mvsep_hash);
    // fileAt returns the same object for the same URL, so the set drops repeats: URLs a, a, b give
    // two files. The order of the request is kept for the group.
    const files = new Set(body.stems.map(({ source_url }) => fileAt(c, job, source_url)));
    const stems = [...files].map(({ stem, url }) => ({ stem, audioUrl: url }));
    const group = await db.transaction(async (rows) => {
      // A job has one group per owner. A second import with other stems or another title returns
      // the first group unchanged.
      const [earlier] = await findByMetadata(rows, owner, { type: 'stem_group', mvsep_hash: job.id });
      if (earlier) return earlier;
      const metadata = {
        ...stemMetadata(job),
        source_title: body.source_title,
        origin_source_url: body.origin_source_url,
        ...(await factsOfSource(rows, owner, body.source_item_id, c.get('now'))),
      };
      return addVaultStemGroup(rows, owner.profileId, { title: body.title, stems, metadata }, c.get('now'));
    });
    return c.json({ ok: true, group_id: group.id, ...groupReply(group) });
  });

  routes.get('/api/audio-lab/groups', async (c) => {
    const groups = await findByMetadata(db, requireProfile(c), { type: 'stem_group' });
    return c.json({ ok: true, items: groups.map(groupReply) });
  });

  routes.get('/api/audio-lab/groups/:id', async (c) => {
    const group = await requireVaultSong(db, requireProfile(c), c.req.param('id'), c.get('now'));
    // A single song from the vault also passes the lookup above, so its type must be checked
    // before it is answered as a group.
    if (group.metadata.type !== 'stem_group') throw new HttpError(404, '分轨组合不存在');
    return c.json({ ok: true, group_id: group.id, ...groupReply(group) });
  });
};
