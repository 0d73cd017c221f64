import { mkdtemp, readFile, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { brotliDecompressSync } from 'node:zlib';
import { PGlite } from '@electric-sql/pglite';
import { afterAll, beforeAll, expect, it } from 'vitest';
import { openCloud } from '../fixture';
import { schemaFiles } from './schema';

const TABLES =
  'auth.users user_profiles music_vault_items music_library profile_works user_posts circles'.split(' ');
const COUNTS = TABLES.map((table) => `select '${table}' as name, count(*)::int from ${table}`).join(
  ' union all ',
);

let dataDir: string;
let countsBefore: unknown[];
let appliedFiles: string[];

/** The data of a user who has used the first version for a while. */
beforeAll(async () => {
  dataDir = await mkdtemp(join(tmpdir(), 'vesaro-kept-'));
  const packed = await readFile(new URL('keptData.tar.br', import.meta.url));
  const loadDataDir = new Blob([new Uint8Array(brotliDecompressSync(packed))]);
  const pg = await PGlite.create({ dataDir: join(dataDir, 'database'), loadDataDir });
  countsBefore = (await pg.query(COUNTS)).rows;
  const applied = await pg.query<{ name: string }>('select name from setup.applied order by name');
  appliedFiles = applied.rows.map(({ name }) => name);
  await pg.close();
});
afterAll(() => rm(dataDir, { recursive: true }));

it('changes tables by later schema files, in new and in stored data', async () => {
  const names = (await schemaFiles()).map(({ name }) => name);
  expect(names.slice(0, appliedFiles.length)).toEqual(appliedFiles);
});

it('keeps every account and work of earlier data, and plays its songs', async () => {
  for (const _start of ['first', 'second']) {
    const cloud = await openCloud({ dataDir });
    expect(await cloud.db.query(COUNTS)).toEqual(countsBefore);

    const credentials = { email: 'kept@example.com', password: 'kept-since-2026' };
    const { data } = await cloud.client().auth.signInWithPassword(credentials);
    const headers = { authorization: `Bearer ${data.session!.access_token}` };
    const list = await cloud.request('/api/role/music/list', { headers });
    const { items } = (await list.json()) as { items: { title: string; metadata: { audio_url: string } }[] };
    const recording = items.find(({ title }) => title === '旧录音')!;
    const range = { range: 'bytes=0-3' };
    const played = await cloud.request(new URL(recording.metadata.audio_url).pathname, { headers: range });
    expect([items.length, await played.text()]).toEqual([2, 'RIFF']);
    await cloud.close();
  }
});
