import { fingerprint } from '@/lib/crypto/fingerprint';
import { asList, asRecord, asText, isRecord } from '@/lib/values';
import { localWorkRecord } from '@/services/account/model/localWorkStorage';
import { type LifeChart, normalizeChartColors } from './chart';
import { type ChartStore, storedCharts } from './chartStore';
import { type ChartVersions, joinCharts, versionsOf } from './joinCharts';

interface SyncedCharts {
  userId: string;
  lists: ChartVersions[];
  /** Earlier versions of the app kept one fingerprint for each whole list. */
  versions?: string[];
}

const syncedCharts = localWorkRecord<SyncedCharts>('life_sim_synced_v1', (value) =>
  isRecord(value)
    ? {
        userId: asText(value.userId),
        lists: asList(value.lists).map((list) => asRecord(list) as ChartVersions),
        versions: asList(value.versions).map(asText),
      }
    : null,
);

const isSame = (list: ChartVersions, other: ChartVersions) => JSON.stringify(list) === JSON.stringify(other);
const read = (charts: unknown[] | null) => normalizeChartColors(charts ?? []).charts;

/**
 * Joins the device's charts with the list that the account has saved, which is null if there is none. A standalone
 * document doesn't know the user: there the device's charts belong to the one who used them last.
 */
export function createChartSync(store: ChartStore, userId = syncedCharts.read()?.userId ?? '') {
  /** The saved lists that the device's charts may be based on: see `compareCopies`. */
  let known: ChartVersions[] = [{}];

  function setKnown(lists: ChartVersions[]): void {
    known = lists;
    // Otherwise the charts that are stored are still based on an earlier list.
    if (store.getState().isKept) syncedCharts.write({ userId, lists });
  }

  function readKnown(local: LifeChart[], saved: LifeChart[]): ChartVersions[] {
    const synced = syncedCharts.read();
    // Charts that were never synced were added to an empty list.
    if (synced?.userId !== userId) return [{}];
    if (synced.lists.length > 0) return synced.lists;
    const common = [saved, local].find((charts) => synced.versions?.includes(fingerprint(charts)));
    return [versionsOf(common ?? [])];
  }

  return {
    /** Loads the charts that are kept on the device. */
    load(saved: unknown[] | null): void {
      const local = storedCharts.read();
      store.load(local ?? []);
      if (local) known = readKnown(store.getState().charts, read(saved));
    },

    /** Returns the charts that were changed on both sides. While there are any, the user has to choose a `winner`. */
    join(saved: unknown[] | null, winner?: 'local' | 'other'): LifeChart[] {
      const others = read(saved);
      // A missing list is no sign that the charts were deleted.
      const base = saved ? known : [{}, ...known.slice(1)];
      const local = store.getState().charts;
      const { charts, conflicts } = joinCharts(local, others, base, winner);
      if (!isSame(versionsOf(charts), versionsOf(local)))
        store.rebase(charts, (snapshot) => joinCharts(snapshot, others, base, 'other').charts);
      if (conflicts.length > 0 && !winner) return conflicts;

      const versions = versionsOf(others);
      const position = base.findIndex((list) => isSame(list, versions));
      // If another device has saved since, what was sent before is refused.
      setKnown(position < 0 ? [versions] : base.slice(position));
      return [];
    },

    /** Whether a list was sent, but the saved one is still that before. */
    isSaveLost: (saved: unknown[] | null) => known.length > 1 && isSame(known[0]!, versionsOf(read(saved))),

    /** To be called before a list is sent. Returns the function to call once it has arrived. */
    markSent(charts: LifeChart[]): () => void {
      const sent = versionsOf(charts);
      if (!known.some((list) => isSame(list, sent))) setKnown([...known, sent]);
      return () => setKnown([sent]);
    },
  };
}
