import { performance } from 'node:perf_hooks';
import { afterAll, beforeAll, expect, it } from 'vitest';
import type { TestAccount } from '../controls/client';
import { type CloudFixture, openCloud } from '../fixture';
import { clipUrl, tuneUrl } from '../media/urls';
import { LOCAL_ORIGIN } from '../origin';
import { inThread } from './inThread';

let cloud: CloudFixture;
let account: TestAccount;
beforeAll(async () => {
  cloud = await openCloud();
  account = await cloud.world.createAccount();
});
afterAll(() => cloud.close());

const get = (url: string) =>
  cloud.request(url.replace(LOCAL_ORIGIN, ''), { headers: { range: 'bytes=0-9' } });
const post = (path: string, body: object) =>
  cloud.request(path, { method: 'POST', body: JSON.stringify(body) }, account);
const source_url = tuneUrl('source', 120);

it.each<[string, () => Promise<Response>]>([
  ['a song', () => get(tuneUrl('long', 600))],
  ['a clip', () => get(clipUrl('long', 600))],
  [
    'a preview',
    () =>
      post('/api/audio-lab/preview', {
        source_url,
        pitch_semitones: 1,
        preview_start_seconds: 0,
        preview_duration_seconds: 1,
      }),
  ],
  [
    'a mix',
    () =>
      post('/api/audio-lab/mix', {
        title: 'Mix',
        client_request_id: crypto.randomUUID(),
        tracks: [{ source_url, pitch_semitones: 1 }],
        mastering: { enabled: true, preset_keys: ['warm'] },
      }),
  ],
])('answers other requests while it makes %s', async (_name, make) => {
  const before = performance.eventLoopUtilization();
  expect((await make()).ok).toBe(true);
  expect(performance.eventLoopUtilization(before).utilization).toBeLessThan(0.6);
});

it('continues after input that no thread can receive', async () => {
  for (const _thread of ['first', 'second']) {
    await expect(inThread('tintOf', (() => {}) as never)).rejects.toThrow('could not be cloned');
  }
  // Node.js keeps small buffers in shared memory, which can't be transferred.
  expect(await inThread('tintOf', Buffer.from('no image'))).toBeNull();
});
