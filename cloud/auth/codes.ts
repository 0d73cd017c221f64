import { createHash, randomBytes, randomInt } from 'node:crypto';
import type { Queries } from '../contract';
import { AuthError } from './authError';
import type { TokenSigner } from './tokens';
import type { UserRow } from './users';

export type CodePurpose = 'signup' | 'recovery';

/** A mail that the services would send. */
export interface Mail {
  to: string;
  purpose: CodePurpose;
  code: string;
  /** The code in the mail's link, for an app that sent a PKCE challenge. */
  linkCode: string | null;
}

/** A PKCE challenge. */
export interface Challenge {
  text: string;
  method: 'plain' | 's256';
}

const CODE_LIFETIME_MS = 10 * 60_000;
const MAIL_INTERVAL_MS = 60_000;

/** Creates a mail with a code, which replaces the earlier one of its kind. */
export async function issueCode(
  rows: Queries,
  signer: TokenSigner,
  user: UserRow,
  purpose: CodePurpose,
  challenge: Challenge | null,
  now: number,
): Promise<Mail> {
  const last = await rows.one<{ sent_at: Date }>(
    'select sent_at from auth.one_time_codes where user_id = $1 and purpose = $2',
    [user.id, purpose],
  );
  const waitMs = last ? last.sent_at.getTime() + MAIL_INTERVAL_MS - now : 0;
  if (waitMs > 0) {
    const seconds = Math.floor(waitMs / 1000);
    const message = `For security purposes, you can only request this after ${seconds} seconds.`;
    throw new AuthError(429, 'over_email_send_rate_limit', message);
  }
  const code = String(randomInt(1_000_000)).padStart(6, '0');
  const linkCode = challenge && randomBytes(24).toString('base64url');
  await rows.query(
    `insert into auth.one_time_codes
        (user_id, purpose, digest, link_digest, code_challenge, sent_at, expires_at)
      values ($1, $2, $3, $4, $5, $6, $7)
      on conflict (user_id, purpose) do update set digest = excluded.digest,
        link_digest = excluded.link_digest, code_challenge = excluded.code_challenge,
        sent_at = excluded.sent_at, expires_at = excluded.expires_at`,
    [
      user.id,
      purpose,
      signer.digest(`${user.id} ${code}`),
      linkCode && signer.digest(linkCode),
      challenge && `${challenge.method}:${challenge.text}`,
      new Date(now),
      new Date(now + CODE_LIFETIME_MS),
    ],
  );
  return { to: user.email!, purpose, code, linkCode };
}

/** Redeems the code. Returns false when it is wrong, used, replaced or expired. */
export async function redeemCode(
  rows: Queries,
  signer: TokenSigner,
  user: UserRow,
  purpose: CodePurpose,
  code: string,
  now: number,
): Promise<boolean> {
  const used = await rows.one(
    `update auth.one_time_codes set expires_at = $4
      where user_id = $1 and purpose = $2 and digest = $3 and expires_at > $4 returning user_id`,
    [user.id, purpose, signer.digest(`${user.id} ${code}`), new Date(now)],
  );
  return used !== null;
}

/** Redeems a link code and returns its user's id, if the verifier matches the challenge. */
export async function redeemLinkCode(
  rows: Queries,
  signer: TokenSigner,
  linkCode: string,
  verifier: string,
  now: number,
): Promise<string | null> {
  const hashed = createHash('sha256').update(verifier).digest('base64url');
  const used = await rows.one<{ user_id: string }>(
    `update auth.one_time_codes set expires_at = $4
      where link_digest = $1 and code_challenge in ($2, $3) and expires_at > $4 returning user_id`,
    [signer.digest(linkCode), `s256:${hashed}`, `plain:${verifier}`, new Date(now)],
  );
  return used?.user_id ?? null;
}
