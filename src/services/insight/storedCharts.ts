import { asList, asRecord, asText } from '@/lib/values';
import { type RestFilters, restSelect } from '@/services/api/backendRest';

interface ProfileCharts {
  charts: unknown[];
  /** As ISO 8601; empty if unknown. */
  savedAt: string;
  /** Filters that match the profile only as long as the charts haven't been saved again. */
  unchanged: RestFilters;
}

/** The life charts in the account's profile, read from the server. */
export async function fetchProfileCharts(authUid: string): Promise<ProfileCharts> {
  const row = await restSelect<{ life_simulator_data: unknown }>('user_profiles', {
    select: 'life_simulator_data',
    filters: { auth_id: `eq.${authUid}` },
    single: true,
  });
  const data = row.life_simulator_data;
  const { charts, updated_at } = asRecord(data);
  return {
    charts: asList(charts),
    savedAt: asText(updated_at),
    unchanged: { life_simulator_data: data ? `cs.${JSON.stringify({ updated_at })}` : 'is.null' },
  };
}
