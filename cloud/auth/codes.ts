import { createHash, randomBytes } from 'node:crypto';
import type { Queries } from '../contract';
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
/** Each valid code is one more that a guess may hit. */
const MAX_VALID_CODES = 5;

const codeFrom = (signer: TokenSigner, seed: string): string =>
  String(Buffer.from(signer.digest(seed), 'base64url').readUInt32BE() % 1_000_000).padStart(6, '0');

/** Creates a mail with a code for the user. Earlier codes stay valid; once there are enough, the newest is repeated. */
export async function issueCode(
  rows: Queries,
  signer: TokenSigner,
  user: UserRow,
  purpose: CodePurpose,
  challenge: Challenge | null,
  now: number,
): Promise<Mail> {
  await rows.query('delete from auth.one_time_codes where user_id = $1 and expires_at <= $2', [
    user.id,
    new Date(now),
  ]);
  const valid = await rows.query<{ seed: string }>(
    'select seed from auth.one_time_codes where user_id = $1 and purpose = $2 order by expires_at desc',
    [user.id, purpose],
  );
  const seed = valid.length < MAX_VALID_CODES ? randomBytes(16).toString('base64url') : valid[0]!.seed;
  const code = codeFrom(signer, seed);
  const linkCode = challenge && randomBytes(24).toString('base64url');
  await rows.query(
    `insert into auth.one_time_codes (user_id, purpose, digest, link_digest, code_challenge, expires_at, seed)
      values ($1, $2, $3, $4, $5, $6, $7)`,
    [
      user.id,
      purpose,
      signer.digest(`${user.id} ${code}`),
      linkCode && signer.digest(linkCode),
      challenge && `${challenge.method}:${challenge.text}`,
      new Date(now + CODE_LIFETIME_MS),
      seed,
    ],
  );
  return { to: user.email!, purpose, code, linkCode };
}

/** Redeems the code, which ends the others of its kind. Returns false when it is wrong, used or expired. */
export async function redeemCode(
  rows: Queries,
  signer: TokenSigner,
  user: UserRow,
  purpose: CodePurpose,
  code: string,
  now: number,
): Promise<boolean> {
  const used = await rows.one(
    `delete from auth.one_time_codes where user_id = $1 and purpose = $2 and exists (
        select from auth.one_time_codes
        where user_id = $1 and purpose = $2 and digest = $3 and expires_at > $4)
      returning user_id`,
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
    `delete from auth.one_time_codes where (user_id, purpose) in (
        select user_id, purpose from auth.one_time_codes
        where link_digest = $1 and code_challenge in ($2, $3) and expires_at > $4)
      returning user_id`,
    [signer.digest(linkCode), `s256:${hashed}`, `plain:${verifier}`, new Date(now)],
  );
  return used?.user_id ?? null;
}
