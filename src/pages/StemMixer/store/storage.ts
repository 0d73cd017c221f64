import type { StoreApi } from 'zustand';
import { watchStore } from '@/lib/state/watchStore';
import { reportStorageFull } from '@/lib/storage/storageFull';
import { type StoredRecord, storedRecord } from '@/lib/storage/storedRecord';
import { userRecord } from '@/lib/storage/userRecord';
import { asRecord, asText, finiteNumber, isRecord } from '@/lib/values';
import { type MasteringPreset, normalizeMasteringPresets } from '@/services/music/model/mastering';
import { DEFAULT_SEPARATION_MODEL } from '@/services/music/model/separation';
import { normalizeResultVariants } from '../model/mix';
import { normalizeGroup, restorePendingSource } from '../model/sources';
import { audioOf, restoreStemTracks, settingsOf } from '../model/track';
import type { MixerState } from './state';

/** Stored while an export runs, so that its result can be requested after a reload. */
export interface MixExportRecord {
  clientRequestId: string;
  startedAt: number;
  masteringEnabled: boolean;
  presetKeys: MasteringPreset[];
  /** A refusal that has arrived after the page was left. */
  failure?: string;
}

function readMixExportRecord(value: unknown): MixExportRecord | null {
  const stored = asRecord(value);
  const clientRequestId = asText(stored.clientRequestId);
  const startedAt = finiteNumber(stored.startedAt);
  if (!clientRequestId || !startedAt) return null;
  const presetKeys = normalizeMasteringPresets(stored.presetKeys);
  const failure = asText(stored.failure) || undefined;
  return {
    clientRequestId,
    startedAt,
    masteringEnabled: stored.masteringEnabled === true,
    presetKeys,
    failure,
  };
}

/** A mix that is no longer recorded isn't shown, so a full device must not lose the record. */
const mixExports = userRecord<MixExportRecord>({
  key: (userId) => `sm_export__${userId}`,
  parse: readMixExportRecord,
  keepsRefused: true,
});

export function mixerStorage(userId: string | null) {
  const record = <Value>(base: string, accept: (stored: unknown) => Value | null) =>
    storedRecord(userId ? `${base}__${userId}` : base, accept);
  const raw = (base: string) => record<unknown>(base, (stored) => stored);
  return {
    tracks: raw('sm_tracks'),
    source: raw('sm_source'),
    ui: raw('sm_ui'),
    mastering: raw('sm_mastering'),
    result: raw('sm_result'),
    mixExport: {
      read: () => mixExports.read(userId),
      write: (mixExport: MixExportRecord) => mixExports.write(userId, mixExport),
      remove: () => mixExports.remove(userId),
    },
  };
}

export type MixerStorage = ReturnType<typeof mixerStorage>;

export function restoreWork(storage: MixerStorage): Partial<MixerState> {
  const tracks = restoreStemTracks(storage.tracks.read());
  const source = asRecord(storage.source.read());
  const ui = asRecord(storage.ui.read());
  const mastering = asRecord(storage.mastering.read());
  return {
    tracks,
    selectedTrackId: (tracks.find(({ id }) => id === ui.selectedTrackId) ?? tracks[0])?.id ?? null,
    waveStyle: ui.waveStyle === 'sym' ? 'sym' : 'half',
    pendingSource: restorePendingSource(source.pendingSource),
    group: tracks.length > 0 && isRecord(source.group) ? normalizeGroup(source.group) : null,
    offeredGroup: isRecord(source.offeredGroup) ? normalizeGroup(source.offeredGroup) : null,
    modelKey: asText(source.modelKey) || DEFAULT_SEPARATION_MODEL,
    masteringEnabled: mastering.enabled === true,
    selectedMasteringKeys: normalizeMasteringPresets(mastering.presetKeys),
    resultVariants: normalizeResultVariants(asRecord(storage.result.read())),
  };
}

/** Takes over what another tab changes, which this one would otherwise undo. Returns a cleanup function. */
export function followOtherTabs(store: StoreApi<MixerState>, storage: MixerStorage): () => void {
  const listening = new AbortController();
  const takeOver = ({ key }: StorageEvent) => {
    if (!key?.startsWith('sm_tracks')) return;
    const changed = new Map(restoreStemTracks(storage.tracks.read()).map((track) => [track.id, track]));
    store.setState(({ tracks }) => ({
      tracks: tracks.map((track) => ({ ...(changed.get(track.id) ?? track), ...audioOf(track) })),
    }));
  };
  window.addEventListener('storage', takeOver, { signal: listening.signal });
  return () => listening.abort();
}

/** Stores the user's work whenever the state changes. Returns a cleanup function. */
export function saveWork(store: StoreApi<MixerState>, storage: MixerStorage): () => void {
  /** `storedValue` returns null if there is nothing worth storing. */
  const mirror = (
    record: StoredRecord<unknown>,
    inputs: (keyof MixerState)[],
    storedValue: (state: MixerState) => object | null,
  ) =>
    watchStore(
      store,
      (state) => inputs.map((key) => state[key]),
      (state) => {
        const value = storedValue(state);
        if (!value) record.remove();
        else if (!record.write(value)) reportStorageFull();
      },
    );

  const cleanups = [
    mirror(storage.tracks, ['tracks'], ({ tracks }) => (tracks.length > 0 ? tracks.map(settingsOf) : null)),
    mirror(
      storage.source,
      ['pendingSource', 'modelKey', 'group', 'offeredGroup'],
      ({ pendingSource, modelKey, group, offeredGroup }) =>
        pendingSource || group || offeredGroup || modelKey !== DEFAULT_SEPARATION_MODEL
          ? { pendingSource, modelKey, group, offeredGroup }
          : null,
    ),
    mirror(storage.ui, ['selectedTrackId', 'waveStyle'], ({ selectedTrackId, waveStyle }) =>
      selectedTrackId || waveStyle !== 'half' ? { selectedTrackId, waveStyle } : null,
    ),
    mirror(storage.mastering, ['masteringEnabled', 'selectedMasteringKeys'], (state) => ({
      enabled: state.masteringEnabled,
      presetKeys: state.selectedMasteringKeys,
    })),
    mirror(storage.result, ['resultVariants'], ({ resultVariants: variants }) =>
      variants[0] ? { url: variants[0].audio_url, variants, at: Date.now() } : null,
    ),
  ];
  return () => {
    for (const cleanup of cleanups) cleanup();
  };
}
