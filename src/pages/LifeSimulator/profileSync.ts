import { ChangedElsewhereError } from '@/lib/state/recordSaver';
import { userSaver } from '@/lib/state/userSaver';
import { userSignal } from '@/lib/state/userStore';
import { isRefusal } from '@/services/api/failures';
import type { ChartStore } from '@/services/insight/model/lifeChart/chartStore';
import { createChartSync } from '@/services/insight/model/lifeChart/chartSync';
import { fetchProfileCharts, type ProfileCharts, readProfileCharts } from '@/services/insight/storedCharts';
import { type AuthContextValue, ProfileChangedError } from '@/state/auth';

export interface ChartConflict {
  profile: ProfileCharts;
  /** Of the charts that were changed both here and in the profile. */
  names: string[];
}

interface ProfileAccess {
  userId: string;
  updateProfile: AuthContextValue['updateProfile'];
  /** Called when the user has to choose, and with null when that is no longer so. */
  onConflict: (conflict: ChartConflict | null) => void;
}

/** A save that an earlier visit began, or couldn't finish, must not bring back the charts of that time. */
let sendLatest = async (): Promise<void> => {};
const saverOf = userSaver(() => sendLatest(), 0, { isFinal: isRefusal });

/** Joins the device's charts with the copy in one user's profile, and saves them there. */
export function createProfileSync(store: ChartStore, { userId, updateProfile, onConflict }: ProfileAccess) {
  const saver = saverOf(userId);
  const sync = createChartSync(store, userId);
  const signal = userSignal();
  let isLoaded = false;

  /** Returns false if the user has to choose a `winner` first. */
  function join(profile: ProfileCharts, winner?: 'local' | 'other'): boolean {
    const names = sync.join(profile.charts, winner).map(({ name }) => name);
    onConflict(names.length > 0 ? { profile, names } : null);
    return names.length === 0;
  }

  async function send(): Promise<void> {
    const profile = await fetchProfileCharts(userId);
    // The device's charts and `updateProfile` may be another account's by now.
    signal.throwIfAborted();
    if (sendLatest !== send) return sendLatest();
    if (!join(profile)) throw new ChangedElsewhereError();
    const { charts } = store.getState();
    const markArrived = sync.markSent(charts);
    const life_simulator_data = { version: 1, charts, updated_at: new Date().toISOString() };
    try {
      await updateProfile({ life_simulator_data }, profile.unchanged);
    } catch (error) {
      if (error instanceof ProfileChangedError) return send();
      throw error;
    }
    markArrived();
  }

  return {
    load(profileData: unknown): void {
      sendLatest = send;
      const profile = readProfileCharts(profileData);
      if (!isLoaded) sync.load(profile.charts);
      isLoaded = true;
      const isSaveLost = sync.isSaveLost(profile.charts);
      if (!join(profile)) saver.cancel();
      else if (isSaveLost) saver.schedule();
    },

    resolve: ({ profile }: ChartConflict, winner: 'local' | 'other') => join(profile, winner),

    isSaving: () => saver.state().status === 'saving',
    subscribe: saver.subscribe,

    /** Resolves to false if it failed; it is then repeated. */
    async save(): Promise<boolean> {
      saver.schedule();
      await saver.flush();
      return saver.state().status === 'saved';
    },
  };
}
