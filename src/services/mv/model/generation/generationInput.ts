import { asRecord, isRecord, type JsonRecord } from '@/lib/values';
import { oneOf, toText, toTrimmedString } from '../fields';

export const SCRIPT_GENERATION_STALL_MS = 65 * 60_000;
const STORYBOARD_GENERATION_STALL_MS = 15 * 60_000;

/** A sent request with its fields, stored so that a reopened page can continue to wait for its result. */
export interface MvGenerationInput extends JsonRecord {
  clientRequestId: string;
  status: 'pending' | 'succeeded' | 'failed';
  errorMessage: string;
  /** ISO 8601; scripts and storyboards only. */
  startedAt?: string;
  /** The image batch of the storyboards. */
  batchId?: string;
  /** The generations that the page knew when it sent the request, which may replace only these. */
  knownGenerations?: string[];
}

const STORED_NAMES = { startedAt: 'started_at', batchId: 'batch_id' };

const requestIdOf = (input: JsonRecord): string =>
  toTrimmedString(input.clientRequestId || input.client_request_id);

const inputReader =
  (defaultStatus: MvGenerationInput['status'], extraFields: (keyof typeof STORED_NAMES)[]) =>
  (value: unknown): MvGenerationInput | null => {
    if (!isRecord(value) || !requestIdOf(value)) return null;
    const input: MvGenerationInput = {
      ...value,
      clientRequestId: requestIdOf(value),
      status: oneOf(['succeeded', 'failed'], 'pending')(value.status || defaultStatus),
      errorMessage: toText(value.errorMessage || value.error_message),
    };
    for (const field of extraFields) {
      input[field] = toText(value[field] || value[STORED_NAMES[field]]);
      if (!input[field]) delete input[field];
    }
    return input;
  };

export const pendingGenerationInput = (
  clientRequestId: string,
  knownGenerations?: string[],
): MvGenerationInput => ({
  ...(knownGenerations && { knownGenerations }),
  clientRequestId,
  status: 'pending',
  errorMessage: '',
  startedAt: new Date().toISOString(),
});

export const normalizeScriptGenerationInput = inputReader('pending', ['startedAt']);
export const normalizeCharacterGenerationInput = inputReader('succeeded', []);
export const normalizeStoryboardGenerationInput = inputReader('succeeded', ['startedAt', 'batchId']);

/** The draft inside a project's or branch's metadata, or the value itself when it is a bare draft. */
export function unwrapDraft(metadataOrDraft: unknown): JsonRecord {
  const source = asRecord(metadataOrDraft);
  return isRecord(source.workflowDraft) ? source.workflowDraft : source;
}

const startOf = (input: MvGenerationInput): number => Date.parse(input.startedAt ?? '');

export function isScriptGenerationStalled(
  input: MvGenerationInput | null,
  fallbackStartMs = 0,
  now = Date.now(),
): boolean {
  if (input?.status !== 'pending') return false;
  const startMs = startOf(input) || fallbackStartMs;
  return startMs > 0 && now - startMs >= SCRIPT_GENERATION_STALL_MS;
}

/** A request that this page is still running itself never counts as stalled. */
export function isStoryboardGenerationStalled(
  input: MvGenerationInput | null,
  isRunningHere: boolean,
  now = Date.now(),
): boolean {
  return (
    input?.status === 'pending' && !isRunningHere && now - startOf(input) >= STORYBOARD_GENERATION_STALL_MS
  );
}
