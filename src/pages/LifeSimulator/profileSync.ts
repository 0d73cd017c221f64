import { storedRecord } from '@/lib/storage/storedRecord';
import { asList, asRecord, asText, isRecord, type JsonRecord } from '@/lib/values';
import { type LifeChart, normalizeChartColors } from '@/services/insight/model/lifeChart/chart';
import { type ChartStore, storedCharts } from '@/services/insight/model/lifeChart/chartStore';

/** The last list known to equal the profile's copy. A local list that differs from it holds unsaved edits. */
const lastSynced = storedRecord<JsonRecord>('life_sim_synced_v1', (value) =>
  isRecord(value) ? value : null,
);

const fingerprint = (charts: unknown[]): string => JSON.stringify(normalizeChartColors(charts).charts);

function markSynced(userId: string, updatedAt: string, charts: LifeChart[]): void {
  lastSynced.write({ userId, updatedAt, charts: fingerprint(charts) });
}

function hasUnsavedEdits(local: unknown[], userId: string, updatedAt: string): boolean {
  const synced = lastSynced.read();
  return synced?.userId === userId && synced.updatedAt === updatedAt && synced.charts !== fingerprint(local);
}

/** Reconciles the device's charts with the copy in one user's profile. */
export function createProfileSync(store: ChartStore, userId: string) {
  /** The `updated_at` of copies that were loaded or sent from here: meeting one again must not undo later edits. */
  const knownCopies = new Set<string | null>();

  return {
    load(profileData: unknown): void {
      const copy = asRecord(profileData);
      const charts = asList(copy.charts);
      const updatedAt = asText(copy.updated_at);
      const version = isRecord(profileData) ? updatedAt : null;
      if (knownCopies.has(version)) return;
      knownCopies.add(version);

      const local = storedCharts.read();
      if (charts.length === 0 || (local && hasUnsavedEdits(local, userId, updatedAt))) {
        store.load(local ?? []);
        return;
      }
      store.load(charts);
      store.saveLocally();
      markSynced(userId, updatedAt, store.getState().charts);
    },

    async save(updateProfile: (patch: JsonRecord) => Promise<void>): Promise<void> {
      const { charts } = store.getState();
      const updatedAt = new Date().toISOString();
      knownCopies.add(updatedAt);
      await updateProfile({ life_simulator_data: { version: 1, charts, updated_at: updatedAt } });
      markSynced(userId, updatedAt, charts);
    },
  };
}
