/*
 * Defines the shape of the lab state that is stored for each user, and rebuilds that state from
 * parsed JSON. The empty record acts as the schema: the state type and the list of stored keys
 * derive from it. The restore function names each field by hand, so a field added to the empty
 * record must be read there too, or the types no longer match.
 */
import { userRecord } from '@/lib/storage/userRecord';
import { asRecord, asText, finiteNumber, isRecord, type JsonRecord } from '@/lib/values';
import { DEFAULT_SEPARATION_MODEL } from '@/services/music/model/separation';
import { CONTROL_KEYS, DEFAULT_CONTROLS, mapControls, quantizeControl } from '../model/controls';

export interface PendingAudioExport {
  clientRequestId: string;
  startedAt: number;
  sourceUrl: string;
  sourceTitle: string;
}

export const NO_SOURCE = {
  sourceUrl: '',
  sourceTitle: '',
  selectedItemId: '',
  trimStart: 0,
  trimEnd: 0,
  /** Stored, because the trim must hold before the song has loaded again. */
  duration: 0,
};

export const NO_EXPORT = {
  processedUrl: '',
  processedItemId: '',
  pendingExport: null as PendingAudioExport | null,
};

export const EMPTY_RECORD = {
  version: 1,
  ...NO_SOURCE,
  ...DEFAULT_CONTROLS,
  ...NO_EXPORT,
  modelKey: DEFAULT_SEPARATION_MODEL,
};

/** The part of a user's work that is stored between visits. */
export type AudioLabState = typeof EMPTY_RECORD;

const RECORD_KEYS = Object.keys(EMPTY_RECORD) as (keyof AudioLabState)[];

/**
 * Drops whatever isn't a key of the empty record. `createLabSession` compares two of these
 * results, so a change to a transient field such as `error` causes no write.
 */
export const recordOf = (state: AudioLabState): AudioLabState =>
  Object.fromEntries(RECORD_KEYS.map((key) => [key, state[key]])) as AudioLabState;

function restorePendingExport({ pendingExport, sourceUrl }: JsonRecord): PendingAudioExport | null {
  const pending = asRecord(pendingExport);
  const clientRequestId = asText(pending.clientRequestId);
  if (!clientRequestId) return null;
  // A missing or zero start time becomes the current time, and a missing source URL is taken from
  // the surrounding record.
  return {
    clientRequestId,
    startedAt: finiteNumber(pending.startedAt) || Date.now(),
    sourceUrl: asText(pending.sourceUrl) || asText(sourceUrl),
    sourceTitle: asText(pending.sourceTitle),
  };
}

function restoreAudioLabState(stored: unknown): AudioLabState | null {
  if (!isRecord(stored)) return null;
  // The trim is restored as a pair: a `trimStart` of 5 without a `trimEnd` gives 0 and 0.
  // `Number.isFinite` doesn't convert, so the string "5" counts as missing too.
  const hasTrim = Number.isFinite(stored.trimStart) && Number.isFinite(stored.trimEnd);
  return {
    version: 1,
    sourceUrl: asText(stored.sourceUrl),
    sourceTitle: asText(stored.sourceTitle),
    selectedItemId: asText(stored.selectedItemId),
    ...mapControls((key) => quantizeControl(key, Number(stored[key] ?? DEFAULT_CONTROLS[key]))),
    trimStart: hasTrim ? Number(stored.trimStart) : 0,
    trimEnd: hasTrim ? Number(stored.trimEnd) : 0,
    duration: finiteNumber(stored.duration) ?? 0,
    processedUrl: asText(stored.processedUrl),
    processedItemId: asText(stored.processedItemId),
    pendingExport: restorePendingExport(stored),
    modelKey: asText(stored.modelKey) || DEFAULT_SEPARATION_MODEL,
  };
}

export const audioLabRecord = userRecord<AudioLabState>({
  key: (userId) => `vesaro_audio_lab_state_${userId}`,
  parse: restoreAudioLabState,
  removeInvalid: true,
  // A different model, title or item id alone still counts as empty.
  isEmpty: (state) =>
    !(state.sourceUrl || state.processedUrl || state.pendingExport) &&
    CONTROL_KEYS.every((key) => state[key] === DEFAULT_CONTROLS[key]),
});
