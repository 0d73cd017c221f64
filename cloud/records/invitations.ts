import { randomInt } from 'node:crypto';
import type { Queries } from '../contract';

/** Without characters that are easily confused. */
const CODE_ALPHABET = 'ABCDEFGHJKMNPQRSTUVWXYZ23456789';
const CODE_LENGTH = 8;
const BIND_WITHIN_MS = 24 * 3_600_000;

const newCode = () =>
  Array.from({ length: CODE_LENGTH }, () => CODE_ALPHABET[randomInt(CODE_ALPHABET.length)]).join('');

/** The profile's own code, created when it is first requested. */
export async function invitationCodeOf(rows: Queries, profileId: string): Promise<string> {
  const kept = await rows.one<{ code: string }>(
    `insert into invitation_codes as own (profile_id, code) values ($1, $2)
      on conflict (profile_id) do update set code = own.code returning code`,
    [profileId, newCode()],
  );
  return kept!.code;
}

export const invitationUrl = (origin: string, code: string) => `${origin}/auth?invite=${code}`;

/**
 * The time until which the profile may enter its inviter's code; null if it already has, or if it is too
 * late.
 */
export async function bindableUntil(rows: Queries, profileId: string, now: number): Promise<Date | null> {
  const profile = await rows.one<{ created_at: Date; bound: boolean }>(
    `select created_at, exists (select from invitations where invitee_id = $1) as bound
      from user_profiles where id = $1`,
    [profileId],
  );
  if (!profile || profile.bound) return null;
  const until = profile.created_at.getTime() + BIND_WITHIN_MS;
  return until > now ? new Date(until) : null;
}
