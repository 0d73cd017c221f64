import { fingerprint } from '@/lib/crypto/fingerprint';
import { compareCopies, withSent } from '@/lib/state/compareCopies';
import { ChangedElsewhereError } from '@/lib/state/recordSaver';
import { userSaver } from '@/lib/state/userSaver';
import { asList, asRecord, asText, isRecord } from '@/lib/values';
import { localWorkRecord } from '@/services/account/model/localWorkStorage';
import { isRefusal } from '@/services/api/failures';
import { normalizeChartColors } from '@/services/insight/model/lifeChart/chart';
import { type ChartStore, storedCharts } from '@/services/insight/model/lifeChart/chartStore';
import { fetchProfileCharts } from '@/services/insight/storedCharts';
import { type AuthContextValue, ProfileChangedError } from '@/state/auth';

export interface OtherCharts {
  charts: unknown[];
  /** As ISO 8601; empty if unknown. */
  savedAt: string;
}

interface ProfileAccess {
  userId: string;
  updateProfile: AuthContextValue['updateProfile'];
  /** Called with the profile's charts when both they and the device's were changed: the user has to choose. */
  onConflict: (other: OtherCharts) => void;
}

/** The profile's versions that the device's list may be based on: see `compareCopies`. */
const syncedVersions = localWorkRecord<{ userId: string; versions: string[] }>(
  'life_sim_synced_v1',
  (value) =>
    isRecord(value) ? { userId: asText(value.userId), versions: asList(value.versions).map(asText) } : null,
);

const versionOf = (charts: unknown[]): string => fingerprint(normalizeChartColors(charts).charts);

/** The names of the charts that only one of the two lists has, or has in this state. */
export function differencesBetween(...copies: [unknown[], unknown[]]): string[] {
  const [charts, others] = copies.map(
    (copy) => new Map(normalizeChartColors(copy).charts.map((chart) => [fingerprint(chart), chart.name])),
  );
  const differing = [...charts!, ...others!].filter(([chart]) => !(charts!.has(chart) && others!.has(chart)));
  return [...new Set(differing.map(([, name]) => name))];
}

const saverOf = userSaver((send: () => Promise<void>) => send(), 0, { isFinal: isRefusal });

const NO_CHARTS = versionOf([]);

/** Reconciles the device's charts with the copy in one user's profile. */
export function createProfileSync(store: ChartStore, { userId, updateProfile, onConflict }: ProfileAccess) {
  const saver = saverOf(userId);
  let isLoaded = false;

  const markSynced = (versions: string[]) => syncedVersions.write({ userId, versions });

  /** Charts that were never synced are edits of an empty list. */
  function readVersions(): string[] {
    const synced = syncedVersions.read();
    return synced?.userId === userId ? synced.versions : [NO_CHARTS];
  }

  async function send(): Promise<void> {
    const { charts } = store.getState();
    const version = versionOf(charts);
    const versions = readVersions();
    const { charts: profileCharts, savedAt, unchanged } = await fetchProfileCharts(userId);
    const copies = compareCopies(version, versionOf(profileCharts), versions);
    if (profileCharts.length > 0 && copies === 'conflict') {
      onConflict({ charts: profileCharts, savedAt });
      throw new ChangedElsewhereError();
    }
    markSynced(withSent(versions, version));
    const life_simulator_data = { version: 1, charts, updated_at: new Date().toISOString() };
    try {
      await updateProfile({ life_simulator_data }, unchanged);
    } catch (error) {
      if (error instanceof ProfileChangedError) return send();
      throw error;
    }
    markSynced([version]);
  }

  /** Replaces the device's charts by the profile's. */
  function take(charts: unknown[]): void {
    store.load(charts);
    store.saveLocally();
    markSynced([versionOf(charts)]);
  }

  return {
    take,

    load(profileData: unknown): void {
      const { charts: profileCharts, updated_at } = asRecord(profileData);
      const charts = asList(profileCharts);
      const profileVersion = versionOf(charts);
      const local = storedCharts.read();
      const versions = readVersions();
      if (!isLoaded) store.load(local ?? []);
      isLoaded = true;

      let copies = compareCopies(versionOf(local ?? []), profileVersion, versions);
      if (charts.length === 0) copies = 'edited';
      else if (!local) copies = 'outdated';

      const isSaveLost = versions.length > 1 && versions[0] === profileVersion;
      if (copies === 'outdated') take(charts);
      if (copies === 'equal') markSynced([profileVersion]);
      if (copies === 'edited' && isSaveLost) saver.schedule(send);
      if (copies !== 'conflict') return;
      saver.cancel();
      onConflict({ charts, savedAt: asText(updated_at) });
    },

    /** Lets the next save replace the profile's charts. */
    keepLocal(profileCharts: unknown[]): void {
      markSynced([versionOf(profileCharts)]);
    },

    isSaving: () => saver.state().status === 'saving',
    subscribe: saver.subscribe,

    /** Resolves to false if it failed; it is then repeated. */
    async save(): Promise<boolean> {
      saver.schedule(send);
      await saver.flush();
      return saver.state().status === 'saved';
    },
  };
}
