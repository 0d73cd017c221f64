/*
 * Checks invitation codes, binds a new account to its inviter and lists what an account's
 * invitations have brought. Binding looks up the inviter, rules out one's own code, answers
 * repeats, and only then applies the time limit and judges the invitation. The new row and the
 * rewards it leads to share one transaction. The code lookup is the same for checking and binding,
 * so both fail alike on an unknown code.
 */
import { z } from 'zod';
import { HttpError, type Queries, type RouteModule } from '../../contract';
import { field, readBody } from '../../input';
import { grantReachedRewards } from '../../records/invitationRewards';
import { bindableUntil } from '../../records/invitations';
import { pageOf, requireProfile } from '../../requests';

async function inviterOf(rows: Queries, code: string) {
  const inviter = await rows.one<{ id: string; code: string; display_name: string }>(
    `select id, code, display_name from invitation_codes join user_profiles on id = profile_id
      where code = upper($1)`,
    [code],
  );
  if (!inviter) throw new HttpError(404, '邀请码无效，请核对后重试');
  return inviter;
}

export const invitations: RouteModule = (routes, { db }) => {
  routes.post('/api/invitations/validate-code', async (c) => {
    const body = await readBody(c, { code: field.text() });
    const { code, display_name } = await inviterOf(db, body.code);
    return c.json({ code, inviter: { display_name } });
  });

  routes.post('/api/invitations/bind', async (c) => {
    const { profileId } = requireProfile(c);
    const {
      code,
      installation_id: installationId,
      source_type: sourceType,
      share_id: shareId = null,
    } = await readBody(c, {
      code: field.text(),
      installation_id: field.key,
      source_type: z.enum(['open_parameter', 'manual']).catch('manual'),
      share_id: field.text().nullish(),
    });

    const status = await db.transaction(async (rows) => {
      const inviter = await inviterOf(rows, code);
      if (inviter.id === profileId) throw new HttpError(400, '不能使用自己的邀请码');
      // Repeats succeed, since the answer to the first call may have been lost.
      const bound = await rows.one<{ status: string }>(
        'select status from invitations where inviter_id = $1 and invitee_id = $2',
        [inviter.id, profileId],
      );
      if (bound) return bound.status;
      if (!(await bindableUntil(rows, profileId, c.get('now')))) {
        throw new HttpError(409, '已绑定过邀请码，或已超过注册后 24 小时的补录期限');
      }
      // A device that registers several accounts, or has no installation ID, goes to manual review.
      const known = await rows.one('select id from invitations where installation_id = $1 limit 1', [
        installationId,
      ]);
      const judged = known || installationId.startsWith('fallback-') ? 'review' : 'qualified';
      await rows.query(
        `insert into invitations
            (inviter_id, invitee_id, status, source_type, share_id, installation_id, registered_at)
          values ($1, $2, $3, $4, $5, $6, $7)`,
        [inviter.id, profileId, judged, sourceType, shareId, installationId, new Date(c.get('now'))],
      );
      // Runs after the insert so that the new invitation is already there when the inviter's
      // rewards are worked out.
      await grantReachedRewards(rows, inviter.id, c.get('now'));
      return judged;
    });
    return c.json({ status });
  });

  routes.get('/api/invitations/me', async (c) => {
    const { profileId } = requireProfile(c);
    // The limit applies to each of the two lists separately, so up to twice as many rows can come
    // back.
    const { limit } = pageOf(c, { defaultLimit: 50 });
    const invited = await db.query(
      `select invitations.id, display_name, avatar_url, registered_at, status
        from invitations join user_profiles on user_profiles.id = invitee_id
        where inviter_id = $1 order by registered_at desc limit $2`,
      [profileId, limit],
    );
    const rewards = await db.query(
      `select id, granted_at, reward_type, reward_value, reward_key, node_key, node_snapshot, status
        from invitation_rewards where profile_id = $1 order by granted_at desc limit $2`,
      [profileId, limit],
    );
    return c.json({ invitations: invited, rewards });
  });
};
