import { createStore, type StoreApi } from 'zustand/vanilla';
import { shallow } from 'zustand/vanilla/shallow';
import type { Separation } from '@/features/audioTools/separationRecord';
import type { ToolDependencies } from '@/features/audioTools/useToolVisit';
import { latestOnly } from '@/lib/async/latestOnly';
import { friendlyErrorMessage } from '@/services/membership/errors';
import type { SeparationModel } from '@/services/music/model/separation';
import type { TextKey } from '@/texts/keys';
import { i18next } from '@/texts/setup';
import { type AudioLabState, audioLabRecord, EMPTY_RECORD, recordOf } from './record';

const TRANSIENT = {
  /** That of the current song. */
  separation: null as Separation | null,
  /** Null until the health check has answered. */
  toolsReady: null as boolean | null,
  mvsepConfigured: null as boolean | null,
  healthError: '',
  /** Null until they are loaded. */
  models: null as SeparationModel[] | null,
  /** By item id. */
  vaultUrls: {} as Record<string, string>,
  /** Each change rebuilds the waveform, even for the same URL. */
  remountCount: 0,
  waveformFailed: false,
  waveformPlaying: false,
  keyShiftPhase: 'idle' as 'idle' | 'pending' | 'rendering' | 'playing',
  exporting: false,
  error: '',
  /** Why the vault's list couldn't be read. */
  listError: '',
  message: '',
};

export type LabState = AudioLabState & typeof TRANSIENT;

export const labText = (key: TextKey<'audioLab'>): string => i18next.t(key, { ns: 'audioLab' });

export const failureText = (error: unknown, fallback: TextKey<'audioLab'>): string =>
  friendlyErrorMessage(error, labText(fallback));

/** The open visit of each user, which also receives the answers to earlier visits. */
const openVisits = new Map<string | null, StoreApi<LabState>>();

/** The state of one visit, mirrored to the user's record until the visit ends. */
export function createLabSession({ userId, capabilities }: ToolDependencies) {
  const store = createStore<LabState>(() => ({
    ...TRANSIENT,
    ...(audioLabRecord.read(userId) ?? EMPTY_RECORD),
  }));
  let isOpen = true;
  openVisits.set(userId, store);

  const stopSaving = store.subscribe((state, before) => {
    const record = recordOf(state);
    if (!shallow(record, recordOf(before))) audioLabRecord.write(userId, record);
  });

  return {
    userId,
    store,
    get: store.getState,
    set: store.setState,
    capabilities,
    /** A round ends when the source changes; later replies are ignored. */
    sourceRound: latestOnly(),
    isOpen: () => isOpen,

    /**
     * Applies a reply, and may show a message. After the visit it applies to the one that is open now, or
     * else to the stored record. Either may have changed meanwhile: `change` checks the record, and returns
     * null if the reply no longer belongs there. Returns whether it did.
     */
    commit(
      change: (record: AudioLabState) => Partial<AudioLabState> | null,
      said: Pick<Partial<LabState>, 'error' | 'message'> = {},
    ): boolean {
      const visit = openVisits.get(userId);
      const record = visit?.getState() ?? audioLabRecord.read(userId);
      const patch = record && change(record);
      if (!patch) return false;
      if (visit) visit.setState({ ...patch, ...said });
      else audioLabRecord.write(userId, { ...record, ...patch });
      return true;
    },

    close(): void {
      isOpen = false;
      if (openVisits.get(userId) === store) openVisits.delete(userId);
      stopSaving();
    },
  };
}

export type LabSession = ReturnType<typeof createLabSession>;
