import { z } from 'zod';
import { HttpError, type RouteModule } from '../../contract';
import { readBody } from '../../input';
import { requireCaller } from '../../requests';

const acceptance = {
  agreements: z.array(z.object({ slug: z.string(), version: z.string() })).max(100),
  channel: z.enum(['app_phone_login', 'app_email_login', 'app_email_register']),
  client_platform: z.enum(['web', 'android']),
};

export const agreements: RouteModule = (routes, { db }) => {
  routes.get('/api/app/agreements', async (c) => {
    const data = await db.query(
      `select slug, title, version, content, is_active from app_agreements
        where is_active order by slug = 'privacy', slug`,
    );
    return c.json({ data });
  });

  routes.post('/api/app/agreements/accept', async (c) => {
    const { authUid } = requireCaller(c);
    const { agreements: accepted, channel, client_platform: platform } = await readBody(c, acceptance);
    await db.transaction(async (rows) => {
      // Only the current versions can be accepted: an app that showed older ones must show these first.
      const current = await rows.query<{ slug: string; version: string }>(
        'select slug, version from app_agreements where is_active',
      );
      const covers = current.every(({ slug, version }) =>
        accepted.some((entry) => entry.slug === slug && entry.version === version),
      );
      if (!covers) throw new HttpError(409, '协议已更新，请重新阅读并同意');
      for (const { slug, version } of current) {
        await rows.query(
          `insert into agreement_acceptances (auth_id, slug, version, channel, client_platform, accepted_at)
            values ($1, $2, $3, $4, $5, $6)`,
          [authUid, slug, version, channel, platform, new Date(c.get('now'))],
        );
      }
    });
    return c.json({ ok: true });
  });
};
