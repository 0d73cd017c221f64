/*
 * Restores drafts of edited storyboard versions from stored data. Each entry is matched to an
 * existing storyboard by its key, then its storyboard and setting are normalized, and an entry
 * without a usable one of either is dropped. Missing version numbers and ids are derived from the
 * base version and the operation, so a sparse entry still gives a complete draft.
 */
import { asRecord, type JsonRecord } from '@/lib/values';
import { entriesOf, optionalNumber, toText } from '../fields';
import { type MvStoryboard, normalizeStoryboards } from '../generation/storyboard';
import { type MvClipSetting, normalizeClipSetting } from './clipSettings';
import { defaultStoryboardVersionId } from './versions';

/** An edited video version of a storyboard that has not been generated yet. */
export interface MvVersionDraft {
  storyboard: MvStoryboard;
  setting: MvClipSetting;
  /** "replace" renders the base version again in place. */
  operation: 'create' | 'replace';
  baseVersionId: string;
  baseVersionNumber: number;
  versionNumber: number;
  versionId: string;
  updatedAt: string;
}

/**
 * Numbers below 1 are raised to 1, the number of the default version.
 */
const versionNumberOr = (value: unknown, fallback: number): number =>
  Math.max(1, optionalNumber(value) ?? fallback);

function readVersionDraft(storyboardId: string, stored: JsonRecord): MvVersionDraft | null {
  // The key overrides any id inside the stored storyboard, so a draft can't end up under a
  // different storyboard.
  const [storyboard] = normalizeStoryboards([{ ...asRecord(stored.storyboard), id: storyboardId }]);
  const setting = normalizeClipSetting(stored.setting);
  if (!storyboard || !setting) return null;

  // Any other value, or none, means a new version.
  const replaces = stored.operation === 'replace';
  // Field names are accepted in camel case and in snake case, with camel case first.
  const baseVersionId =
    toText(stored.baseVersionId || stored.base_version_id) || defaultStoryboardVersionId(storyboardId);
  const baseVersionNumber = versionNumberOr(stored.baseVersionNumber || stored.base_version_number, 1);
  // Based on version 2, a new draft becomes 3 and a replacement stays 2.
  const versionNumber = versionNumberOr(
    stored.versionNumber || stored.version_number,
    replaces ? baseVersionNumber : baseVersionNumber + 1,
  );
  // A replacement keeps the id of its base. A new version 3 of storyboard "s" gets "s:draft:3".
  const defaultVersionId = replaces ? baseVersionId : `${storyboardId}:draft:${versionNumber}`;
  return {
    storyboard,
    setting,
    operation: replaces ? 'replace' : 'create',
    baseVersionId,
    baseVersionNumber,
    versionNumber,
    versionId: toText(stored.versionId || stored.version_id) || defaultVersionId,
    updatedAt: toText(stored.updatedAt || stored.updated_at),
  };
}

/** By storyboard id; drafts of storyboards that are gone are dropped. */
export function normalizeVersionDrafts(
  value: unknown,
  storyboards: readonly MvStoryboard[],
): Record<string, MvVersionDraft> {
  return Object.fromEntries(
    entriesOf(value).flatMap(([storyboardId, stored]) => {
      const exists = storyboards.some(({ id }) => id === storyboardId);
      const draft = exists && readVersionDraft(storyboardId, asRecord(stored));
      return draft ? [[storyboardId, draft]] : [];
    }),
  );
}
