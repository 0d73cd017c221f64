import { asRecord, asText } from '@/lib/values';
import { type RestFilters, restSelect } from '@/services/api/backendRest';

export interface ProfileCharts {
  /** Null if the profile has no list. */
  charts: unknown[] | null;
  /** As ISO 8601; empty if unknown. */
  savedAt: string;
  /** Filters that match the profile only as long as the charts haven't been saved again. */
  unchanged: RestFilters;
}

export function readProfileCharts(profileData: unknown): ProfileCharts {
  const { charts, updated_at } = asRecord(profileData);
  return {
    charts: Array.isArray(charts) ? charts : null,
    savedAt: asText(updated_at),
    unchanged: { life_simulator_data: profileData ? `cs.${JSON.stringify({ updated_at })}` : 'is.null' },
  };
}

/** The life charts in the account's profile, read from the server. */
export async function fetchProfileCharts(authUid: string): Promise<ProfileCharts> {
  const row = await restSelect<{ life_simulator_data: unknown }>('user_profiles', {
    select: 'life_simulator_data',
    filters: { auth_id: `eq.${authUid}` },
    single: true,
  });
  return readProfileCharts(row.life_simulator_data);
}
