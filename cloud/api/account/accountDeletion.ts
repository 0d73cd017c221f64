import { randomUUID } from 'node:crypto';
import { z } from 'zod';
import { createLoginRateLimiter } from '../../auth/loginRateLimiter';
import { HttpError, type Queries, type RouteModule } from '../../contract';
import { readBody } from '../../input';
import { eraseAccountData, previewErasure } from '../../records/accountData';
import { requireProfile } from '../../requests';

const GRANT_LIFETIME_MS = 5 * 60_000;

async function findBlockers(rows: Queries, profileId: string, now: number) {
  const counts = await rows.one<{ circles: number; active_transactions: number }>(
    `select
      (select count(*)::int from circles where creator_id = $1) as circles,
      (select count(*)::int from jobs where user_id = $1 and status = 'running' and due_at > $2)
        as active_transactions`,
    [profileId, new Date(now)],
  );
  // The local services take no payments, so no order is ever open.
  return { ...counts!, open_orders: 0 };
}

export const accountDeletion: RouteModule = (routes, { db, accounts, mediaSourcesIn }) => {
  const attempts = createLoginRateLimiter({ maxAttempts: 5, windowMs: 15 * 60_000 });
  /** By account. Each grant can be used once. */
  const grants = new Map<string, { grant: string; expiresAt: number }>();

  routes.get('/api/account-deletion/preview', async (c) => {
    const owner = requireProfile(c);
    const blockers = await findBlockers(db, owner.profileId, c.get('now'));
    return c.json({ ok: true, data: { ...(await previewErasure(db, owner, mediaSourcesIn)), blockers } });
  });

  routes.post('/api/account-deletion/verify-password', async (c) => {
    const { authUid } = requireProfile(c);
    const { password } = await readBody(c, { password: z.string().max(128) });
    if (!attempts.tryAttempt(authUid, c.get('now'))) {
      throw new HttpError(429, { code: 'password_attempts_exceeded', message: '密码尝试次数过多' });
    }
    // Not 401, which would make the app refresh its token and use up a second attempt.
    if (!(await accounts.verifyPassword(authUid, password))) {
      throw new HttpError(403, { code: 'invalid_password', message: '密码不正确' });
    }
    attempts.reset(authUid);
    const grant = randomUUID();
    grants.set(authUid, { grant, expiresAt: c.get('now') + GRANT_LIFETIME_MS });
    return c.json({ ok: true, deletion_grant: grant });
  });

  routes.post('/api/account-deletion/submit', async (c) => {
    const owner = requireProfile(c);
    const { deletion_grant: given } = await readBody(c, { deletion_grant: z.string() });
    const issued = grants.get(owner.authUid);
    grants.delete(owner.authUid);
    if (issued?.grant !== given || issued.expiresAt <= c.get('now')) {
      throw new HttpError(403, { code: 'invalid_deletion_grant', message: '身份验证已失效' });
    }

    const data = await db.transaction(async (rows) => {
      const blockers = await findBlockers(rows, owner.profileId, c.get('now'));
      if (blockers.circles > 0) {
        throw new HttpError(409, { code: 'circle_transfer_required', message: '请先转让或解散圈子' });
      }
      if (blockers.active_transactions > 0) {
        throw new HttpError(409, { code: 'active_transaction', message: '仍有进行中的创作' });
      }
      return eraseAccountData(rows, owner, mediaSourcesIn);
    });
    await accounts.remove(owner.authUid);
    return c.json({ ok: true, data });
  });
};
