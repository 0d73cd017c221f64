import { anonBackendClient, backendClient } from '@/platform/backendClient';
import { fetchRowsByIds } from '@/services/api/allRows';

/** The public part of a profile. */
export interface PublicProfile {
  id: string;
  display_name: string | null;
  avatar_url: string | null;
  title: string | null;
  bio: string | null;
  cover_url: string | null;
  mbti_type: string | null;
  zodiac_month: number | null;
  zodiac_day: number | null;
  day_master: string | null;
  day_master_element: string | null;
  /** The account is deleted. Only read with a single profile. */
  is_deleted?: boolean;
}

export type PublicProfiles = ReadonlyMap<string, PublicProfile>;

const PROFILE_COLUMNS =
  'id, display_name, avatar_url, title, bio, cover_url, mbti_type, zodiac_month, zodiac_day, day_master, day_master_element';

/** The profiles of all these people; empty ids and those that aren't strings are ignored. */
export async function fetchPublicProfilesByIds(ids: readonly unknown[]): Promise<PublicProfiles> {
  const wanted = ids.filter((id): id is string => typeof id === 'string' && id !== '');
  const profiles = await fetchRowsByIds(wanted, (group) =>
    anonBackendClient.from('public_profiles').select<string, PublicProfile>(PROFILE_COLUMNS).in('id', group),
  );
  return new Map(profiles.map((profile) => [profile.id, profile]));
}

/** Null if there is no such profile. */
export async function fetchPublicProfile(id: string): Promise<PublicProfile | null> {
  const { data, error } = await backendClient.from('public_profiles').select('*').eq('id', id).maybeSingle();
  // A malformed id, as in a mistyped link, counts as unknown.
  if (error && error.code !== '22P02') throw error;
  return data;
}

/** Copies of the rows with the profile that each one's `keyField` names, or null. */
export function attachAuthors<Row extends object, Field extends string>(
  rows: readonly Row[],
  profiles: PublicProfiles,
  keyField: keyof Row,
  field: Field,
): (Row & Record<Field, PublicProfile | null>)[] {
  return rows.map(
    (row) =>
      ({ ...row, [field]: profiles.get(String(row[keyField] ?? '')) ?? null }) as Row &
        Record<Field, PublicProfile | null>,
  );
}

/** `attachAuthors` with the profiles fetched for it. */
export async function withProfiles<Row extends object, Field extends string>(
  rows: readonly Row[],
  keyField: keyof Row,
  field: Field,
) {
  const profiles = await fetchPublicProfilesByIds(rows.map((row) => row[keyField]));
  return attachAuthors(rows, profiles, keyField, field);
}
