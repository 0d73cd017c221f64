import { randomBytes } from 'node:crypto';
import type { Database, Queries, Session, SessionTime } from '../contract';
import { AuthError } from './authError';
import type { Claims, TokenSigner } from './tokens';
import { findUser, type UserRow, userRecord } from './users';

/**
 * Two parts of an app can send the same refresh token at once; the later request must not end the session.
 */
const ROTATION_GRACE_MS = 10_000;

export function createSessions(db: Database, signer: TokenSigner) {
  async function begin(rows: Queries, userId: string, at: SessionTime): Promise<Session> {
    const user = await rows.one<UserRow>(
      'update auth.users set last_sign_in_at = $2 where id = $1 returning *',
      [userId, new Date(at.now)],
    );
    const session = await rows.one<{ id: string }>(
      'insert into auth.sessions (user_id) values ($1) returning id',
      [userId],
    );
    return issue(rows, user!, session!.id, at);
  }

  async function issue(rows: Queries, user: UserRow, sessionId: string, at: SessionTime): Promise<Session> {
    const refreshToken = randomBytes(24).toString('base64url');
    await rows.query('insert into auth.refresh_tokens (digest, session_id) values ($1, $2)', [
      signer.digest(refreshToken),
      sessionId,
    ]);
    const issuedAt = Math.floor(at.now / 1000);
    const expiresAt = issuedAt + at.tokenSeconds;
    return {
      access_token: signer.sign({
        aud: 'authenticated',
        role: 'authenticated',
        sub: user.id,
        email: user.email ?? '',
        session_id: sessionId,
        iat: issuedAt,
        exp: expiresAt,
      }),
      refresh_token: refreshToken,
      token_type: 'bearer',
      expires_in: at.tokenSeconds,
      expires_at: expiresAt,
      user: userRecord(user),
    };
  }

  return {
    begin,

    refresh: (refreshToken: string, at: SessionTime) =>
      db.transaction(async (rows) => {
        const digest = signer.digest(refreshToken);
        const held = await rows.one<{
          session_id: string;
          user_id: string;
          rotated_at: Date | null;
          is_replaced: boolean;
        }>(
          // Until a newer token has been used, the answer that contained it may have been lost.
          `select session_id, user_id, rotated_at, exists (
              select from auth.refresh_tokens newer
              where newer.session_id = held.session_id and newer.rotated_at > held.rotated_at
            ) as is_replaced
            from auth.refresh_tokens held join auth.sessions on sessions.id = session_id where digest = $1`,
          [digest],
        );
        if (!held)
          throw new AuthError(
            400,
            'refresh_token_not_found',
            'Invalid Refresh Token: Refresh Token Not Found',
          );
        if (held.rotated_at && held.is_replaced && at.now - held.rotated_at.getTime() > ROTATION_GRACE_MS) {
          throw new AuthError(400, 'refresh_token_already_used', 'Invalid Refresh Token: Already Used');
        }
        if (!held.rotated_at) {
          await rows.query('update auth.refresh_tokens set rotated_at = $2 where digest = $1', [
            digest,
            new Date(at.now),
          ]);
        }
        const user = await findUser(rows, { id: held.user_id });
        return issue(rows, user!, held.session_id, at);
      }),

    /** The account of an access token, if its session is still active. */
    async userOf(claims: Claims): Promise<UserRow> {
      const user = await findUser(db, { id: String(claims.sub) });
      if (!user) throw new AuthError(403, 'user_not_found', 'User from sub claim in JWT does not exist');
      const session = await db.one('select id from auth.sessions where id = $1', [claims.session_id]);
      if (session) return user;
      throw new AuthError(403, 'session_not_found', 'Session from session_id claim in JWT does not exist');
    },

    async end(claims: Claims, scope = 'global') {
      await db.query(
        `delete from auth.sessions where user_id = $1
          and case $3 when 'local' then id = $2 when 'others' then id <> $2 else true end`,
        [claims.sub, claims.session_id, scope],
      );
    },
  };
}
