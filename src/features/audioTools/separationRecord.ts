import { userRecord } from '@/lib/storage/userRecord';
import { asList, asRecord, asText, isRecord, type JsonRecord } from '@/lib/values';
import {
  DEFAULT_SEPARATION_MODEL,
  hasSeparationFailed,
  normalizeSeparationFiles,
  type SeparationFile,
} from '@/services/music/model/separation';

export interface SeparationOrder {
  /** The lab saves each stem as a song, the mixer all of them as one group. */
  tool: 'lab' | 'mixer';
  sourceUrl: string;
  sourceTitle: string;
  /** Empty if the song isn't in the vault. */
  sourceItemId: string;
  modelKey: string;
}

export interface StemSave {
  state: 'saving' | 'saved' | 'failed';
  itemId: string;
  /** The URL of the copy in the vault. */
  audioUrl: string;
}

export interface Separation extends SeparationOrder {
  /** Empty until the service has answered. */
  hash: string;
  /** The hash is provisional. */
  remote: boolean;
  /** "creating", then what the service reports. A failed one isn't followed any more. */
  status: string;
  files: SeparationFile[];
  /** The lab's stems, by the URL of their file. */
  saves: Record<string, StemSave>;
  /** The mixer's saved group, as the service describes it. */
  group: JsonRecord | null;
  /** No tool shows it any more; it only has to reach the vault. */
  isLeft: boolean;
  /** The lab no longer shows it until the song is separated again, which is free. */
  isReset: boolean;
  problem: '' | 'busy' | 'create' | 'query' | 'job' | 'vaultFull' | 'save';
  /** What the service says about the problem, if it is meant for users. */
  reason: string;
}

/** By key, see `separationKey`. An undefined one has ended. */
export type Separations = Record<string, Separation | undefined>;

/** One song is separated only once at a time by the same tool and model. */
export const separationKey = ({ tool, sourceItemId, sourceUrl, modelKey }: SeparationOrder): string =>
  [tool, modelKey, sourceItemId || sourceUrl].join(' ');

const restoreSave = (stored: unknown): StemSave => {
  const { itemId, audioUrl } = asRecord(stored);
  return { state: itemId ? 'saved' : 'failed', itemId: asText(itemId), audioUrl: asText(audioUrl) };
};

function restoreSeparation(stored: JsonRecord): Separation {
  const hash = asText(stored.hash);
  return {
    tool: stored.tool === 'mixer' ? 'mixer' : 'lab',
    sourceUrl: asText(stored.sourceUrl),
    sourceTitle: asText(stored.sourceTitle),
    sourceItemId: asText(stored.sourceItemId),
    modelKey: asText(stored.modelKey) || DEFAULT_SEPARATION_MODEL,
    hash,
    remote: stored.remote === true,
    status: asText(stored.status) || (hash ? 'waiting' : 'creating'),
    files: normalizeSeparationFiles(stored.files),
    saves: Object.fromEntries(
      Object.entries(asRecord(stored.saves)).map(([url, save]) => [url, restoreSave(save)]),
    ),
    group: isRecord(stored.group) ? stored.group : null,
    isLeft: stored.isLeft === true,
    isReset: stored.isReset === true,
    problem: asText(stored.problem) as Separation['problem'],
    reason: asText(stored.reason),
  };
}

const byKey = (stored: unknown[]): Separations =>
  Object.fromEntries(
    stored
      .map(asRecord)
      .filter(({ hash, sourceUrl }) => asText(hash) || asText(sourceUrl))
      .map(restoreSeparation)
      .map((separation) => [separationKey(separation), separation]),
  );

export const separationRecord = userRecord<Separations>({
  key: (userId) => `vesaro_separations_${userId}`,
  parse: (json) => byKey(Object.values(asRecord(json))),
  isEmpty: (separations) => !Object.values(separations).some(Boolean),
});

const rawRecord = (key: (userId: string) => string) => userRecord<unknown>({ key, parse: (json) => json });
const formerLeft = rawRecord((userId) => `vesaro_audio_lab_left_separations_${userId}`);
const formerMixer = rawRecord((userId) => `sm_mvsep__${userId}`);
const labState = rawRecord((userId) => `vesaro_audio_lab_state_${userId}`);

function formerLabSeparations(userId: string): JsonRecord[] {
  const { mvsepHash, mvsepRemote, mvsepStatus, mvsepFiles, importedItems, ...state } = asRecord(
    labState.read(userId),
  );
  if (!mvsepHash && mvsepStatus !== 'creating') return [];
  labState.write(userId, state);
  if (hasSeparationFailed(asText(mvsepStatus))) return [];
  return [
    {
      hash: mvsepHash,
      remote: mvsepRemote,
      status: mvsepStatus,
      files: mvsepFiles,
      saves: Object.fromEntries(
        Object.entries(asRecord(importedItems)).map(([url, itemId]) => [url, { itemId: String(itemId) }]),
      ),
      modelKey: state.mvsepModelKey || state.modelKey,
      sourceTitle: state.mvsepSourceTitle ?? state.sourceTitle,
      sourceUrl: state.sourceUrl,
      sourceItemId: state.selectedItemId,
    },
  ];
}

function formerMixerSeparations(userId: string): JsonRecord[] {
  const stored = asRecord(formerMixer.read(userId));
  formerMixer.remove(userId);
  const { importedGroupId: group_id, importedTitle: title, importedStems: stems } = stored;
  const group = group_id || asList(stems).length > 0 ? { group_id, title, stems } : null;
  return [{ ...stored, tool: 'mixer', group: group && { ...group, metadata: stored.importedMetadata } }];
}

/** Each tool once kept its own separations. Moves them to the common record. */
export function adoptFormerSeparations(userId: string): void {
  const left = asList(formerLeft.read(userId)).map((job) => ({ ...asRecord(job), isLeft: true }));
  formerLeft.remove(userId);
  const former = byKey([...left, ...formerLabSeparations(userId), ...formerMixerSeparations(userId)]);
  if (Object.keys(former).length > 0) {
    separationRecord.update(userId, (stored) => ({ ...former, ...stored }));
  }
}
