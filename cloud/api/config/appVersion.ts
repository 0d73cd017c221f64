import { createHash } from 'node:crypto';
import type { Context } from 'hono';
import { z } from 'zod';
import { type CloudEnv, HttpError, type RouteModule } from '../../contract';
import { readQuery } from '../../input';
import { createPublisher } from '../../records/publisher';

interface Release {
  build: number;
  version: string;
  notes: string | null;
  is_forced: boolean;
  download_url: string | null;
  store_url: string | null;
  store_web_url: string | null;
  file_size: number | null;
  sha256: string | null;
}

interface Bundle {
  version: string;
  min_native_build: number | null;
  max_native_build: number | null;
  notes: string | null;
  is_forced: boolean;
  archive: Uint8Array;
}

const appQuery = {
  platform: z.string().default(''),
  channel: z.string().default(''),
  /** An app that doesn't report its build counts as the oldest. */
  version_code: z.coerce.number().int().catch(0),
  bundle_version: z.string().optional(),
};

/** How the server has identified the caller. The app checks this before it trusts the answer. */
const audienceOf = (c: Context<CloudEnv>) => ({
  request_authenticated: c.get('caller') !== null,
  // The local services have no internal testers.
  internal_audience_eligible: false,
});

export const appVersion: RouteModule = (routes, { db }) => {
  const publisher = createPublisher();

  routes.get('/api/app/version', async (c) => {
    const audience = audienceOf(c);
    const { platform, channel, version_code } = readQuery(c, appQuery);
    const release = await db.one<Release>(
      `select * from app_releases where platform = $1 and channel = $2 and build > $3
        order by build desc limit 1`,
      [platform, channel, version_code],
    );
    if (!release) return c.json({ ok: true, has_update: false, ...audience });
    const { build, version, notes, is_forced, ...download } = release;
    return c.json({
      ok: true,
      has_update: true,
      latest_version: version,
      latest_build: build,
      release_notes: notes,
      force_update: is_forced,
      ...download,
      file_size: download.file_size && Number(download.file_size),
      ...audience,
    });
  });

  routes.get('/api/app/bundle-version', async (c) => {
    const audience = audienceOf(c);
    const { platform, channel, version_code, bundle_version } = readQuery(c, appQuery);
    const bundle = await db.one<Bundle>(
      `select * from web_bundles
        where channel = $1
          and coalesce(min_native_build <= $2, true) and coalesce(max_native_build >= $2, true)
          and case when $3::text is null then shipped_with_build > $2 else published_at > coalesce(
            (select published_at from web_bundles where channel = $1 and version = $3), '-infinity') end
        order by published_at desc limit 1`,
      [channel, version_code, bundle_version ?? null],
    );
    if (!bundle) return c.json({ ok: true, has_update: false, ...audience });
    const manifest = {
      platform,
      channel,
      bundle_version: bundle.version,
      audience: 'public',
      force_update: bundle.is_forced,
      rollout_percent: 100,
      min_native_build: bundle.min_native_build,
      max_native_build: bundle.max_native_build,
      sha256: createHash('sha256').update(bundle.archive).digest('hex'),
      file_size: bundle.archive.length,
    };
    return c.json({
      ok: true,
      has_update: true,
      ...manifest,
      release_notes: bundle.notes,
      download_url: `${c.get('origin')}/api/app/bundles/${channel}/${encodeURIComponent(bundle.version)}`,
      ...publisher.sign(manifest, c.get('now')),
      ...audience,
    });
  });

  routes.get('/api/app/bundles/:channel/:version', async (c) => {
    const bundle = await db.one<Pick<Bundle, 'archive'>>(
      `select archive from web_bundles where channel = $1 and version = $2`,
      [c.req.param('channel'), c.req.param('version')],
    );
    if (!bundle) throw new HttpError(404, '更新包不存在');
    return c.body(new Uint8Array(bundle.archive), 200, { 'content-type': 'application/zip' });
  });

  /** Real phones have the publisher's key built in; a simulated phone requests it. */
  routes.get('/api/app/publisher-key', (c) => c.json(publisher.publicKey));
};
