import { asList, asRecord } from '@/lib/values';
import { restSelect } from '@/services/api/backendRest';

/** The life charts in the account's profile, as they are there now. */
export async function fetchProfileCharts(authUid: string): Promise<unknown[]> {
  const row = await restSelect<{ life_simulator_data: unknown }>('user_profiles', {
    select: 'life_simulator_data',
    filters: { auth_id: `eq.${authUid}` },
    single: true,
  });
  return asList(asRecord(row.life_simulator_data).charts);
}
