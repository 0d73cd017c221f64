import type { AccountService, Caller, Database, Session, SessionTime, SignInAttempt } from '../contract';
import { AuthError } from './authError';
import { type Challenge, type CodePurpose, issueCode, type Mail, redeemCode, redeemLinkCode } from './codes';
import { createGuessLimiter } from './loginRateLimiter';
import { hashPassword, verifyPassword } from './passwords';
import { createSessions } from './sessions';
import type { Claims, TokenSigner } from './tokens';
import { emailOf, findUser, type Identifier, isConfirmed, phoneOf, type UserRow, userRecord } from './users';

const MIN_PASSWORD_LENGTH = 6;

export type Accounts = ReturnType<typeof createAccounts>;

export function createAccounts(db: Database, signer: TokenSigner, sendMail: (mail: Mail) => void) {
  const sessions = createSessions(db, signer);

  async function mailCode(user: UserRow, purpose: CodePurpose, challenge: Challenge | null, now: number) {
    sendMail(await db.transaction((rows) => issueCode(rows, signer, user, purpose, challenge, now)));
  }

  const passwordLimiter = createGuessLimiter();
  const codeLimiter = createGuessLimiter();

  async function userWithPassword(
    who: Identifier,
    password: string,
    attempt: SignInAttempt,
  ): Promise<UserRow | null> {
    const name = Object.values(who)[0]!;
    if (!passwordLimiter.tryAttempt(name, attempt)) {
      throw new AuthError(429, 'over_request_rate_limit', '登录尝试过于频繁，请稍后再试');
    }
    const user = await findUser(db, who);
    if (!(await verifyPassword(password, user?.encrypted_password ?? null))) return null;
    passwordLimiter.reset(name, attempt);
    return user;
  }

  const confirmAndSignIn = (userId: string, at: SessionTime) =>
    db.transaction(async (rows) => {
      await rows.query(
        'update auth.users set email_confirmed_at = coalesce(email_confirmed_at, $2) where id = $1',
        [userId, new Date(at.now)],
      );
      return sessions.begin(rows, userId, at);
    });

  return {
    refresh: sessions.refresh,
    userOf: async (claims: Claims) => userRecord(await sessions.userOf(claims)),
    signOut: sessions.end,

    /** Creates the account and mails the code that confirms its address. */
    async signUp(
      form: { email: string; password: string; metadata: object; challenge: Challenge | null },
      now: number,
    ) {
      const email = emailOf(form.email);
      if (!/^[^@\s]+@[^@\s]+\.[^@\s]+$/.test(email)) {
        throw new AuthError(400, 'email_address_invalid', '邮箱地址格式不正确');
      }
      const password = await validateAndHash(form.password);
      const earlier = (await findUser(db, { email }))?.encrypted_password ?? null;
      const repeatedPassword = earlier && (await verifyPassword(form.password, earlier)) ? earlier : null;
      // Whoever enters the code owns the address, but may not have sent both sign-up forms. So if their
      // passwords differ, neither is kept: the code still signs in, and the owner can set a password by
      // recovery.
      const user = await db.one<UserRow>(
        `insert into auth.users (email, encrypted_password, raw_user_meta_data, raw_app_meta_data)
          values ($1, $2, $3, '{"provider": "email", "providers": ["email"]}')
          on conflict (email) do update set raw_user_meta_data = excluded.raw_user_meta_data,
              encrypted_password = case when users.encrypted_password = $4 then users.encrypted_password end
            where users.email_confirmed_at is null
          returning *`,
        [email, password, form.metadata, repeatedPassword],
      );
      if (!user) throw new AuthError(422, 'user_already_exists', '该邮箱已注册，请直接登录');
      await mailCode(user, 'signup', form.challenge, now);
      return userRecord(user);
    },

    /** Creates a confirmed account without sending mail, and signs it in. */
    async create(
      form: { email: string | null; phone: string | null; password: string },
      at: SessionTime,
    ): Promise<Session> {
      const password = await validateAndHash(form.password);
      return db.transaction(async (rows) => {
        const confirmedAt = new Date(at.now);
        const user = await rows.one<{ id: string }>(
          `insert into auth.users (email, phone, encrypted_password, email_confirmed_at, phone_confirmed_at)
            values ($1, $2, $3, $4, $5) returning id`,
          [
            form.email && emailOf(form.email),
            form.phone && phoneOf(form.phone),
            password,
            form.email && confirmedAt,
            form.phone && confirmedAt,
          ],
        );
        return sessions.begin(rows, user!.id, at);
      });
    },

    async signIn(who: Identifier, password: string, attempt: SignInAttempt): Promise<Session> {
      const user = await userWithPassword(who, password, attempt);
      if (!user) throw new AuthError(400, 'invalid_credentials', '账号或密码错误');
      if (!isConfirmed(user)) throw new AuthError(400, 'email_not_confirmed', '邮箱尚未验证');
      return db.transaction((rows) => sessions.begin(rows, user.id, attempt));
    },

    /** Doesn't reveal whether the address has an account: without one there is simply no mail. */
    async sendCode(email: string, purpose: CodePurpose, challenge: Challenge | null, now: number) {
      const user = await findUser(db, { email: emailOf(email) });
      if (user && (purpose === 'recovery' || !isConfirmed(user))) {
        await mailCode(user, purpose, challenge, now);
      }
    },

    async verifyCode(
      email: string,
      purpose: CodePurpose,
      code: string,
      attempt: SignInAttempt,
    ): Promise<Session> {
      const address = emailOf(email);
      if (!codeLimiter.tryAttempt(address, attempt)) {
        throw new AuthError(429, 'over_request_rate_limit', '验证码尝试过于频繁，请稍后再试');
      }
      const user = await findUser(db, { email: address });
      if (!user || !(await redeemCode(db, signer, user, purpose, code, attempt.now))) {
        throw new AuthError(403, 'otp_expired', '验证码无效或已过期');
      }
      codeLimiter.reset(address, attempt);
      return confirmAndSignIn(user.id, attempt);
    },

    async exchangeLinkCode(linkCode: string, verifier: string, at: SessionTime): Promise<Session> {
      const userId = await redeemLinkCode(db, signer, linkCode, verifier, at.now);
      if (!userId) throw new AuthError(403, 'flow_state_not_found', '登录链接无效或已过期');
      return confirmAndSignIn(userId, at);
    },

    /** A new password ends all other sessions. */
    async update(claims: Claims, change: { password?: string; metadata?: object }) {
      const { id } = await sessions.userOf(claims);
      const password = change.password === undefined ? null : await validateAndHash(change.password);
      const user = await db.one<UserRow>(
        `update auth.users set encrypted_password = coalesce($2, encrypted_password),
            raw_user_meta_data = raw_user_meta_data || $3, updated_at = now()
          where id = $1 returning *`,
        [id, password, change.metadata ?? {}],
      );
      if (password) await sessions.end(claims, 'others');
      return userRecord(user!);
    },

    /** The caller behind an access token; null when it is invalid or expired, or the account is gone. */
    async callerOf(token: string, now: number): Promise<Caller | null> {
      const claims = signer.read(token, now);
      if (claims === 'expired' || !claims?.sub) return null;
      return db.one<Caller>(
        `select users.id as "authUid", users.email, user_profiles.id as "profileId"
          from auth.users left join user_profiles on auth_id = users.id where users.id = $1`,
        [claims.sub],
      );
    },

    service: {
      async phoneSession(phone, password, attempt) {
        const user = await userWithPassword({ phone: phoneOf(phone) }, password, attempt);
        return user && db.transaction((rows) => sessions.begin(rows, user.id, attempt));
      },
      async verifyPassword(authUid, password) {
        const user = await findUser(db, { id: authUid });
        return verifyPassword(password, user?.encrypted_password ?? null);
      },
      async remove(authUid) {
        await db.query('delete from auth.users where id = $1', [authUid]);
      },
    } satisfies AccountService,
  };
}

async function validateAndHash(password: string): Promise<string> {
  if (password.length < MIN_PASSWORD_LENGTH) {
    throw new AuthError(422, 'weak_password', `密码至少需要 ${MIN_PASSWORD_LENGTH} 个字符`);
  }
  return hashPassword(password);
}
