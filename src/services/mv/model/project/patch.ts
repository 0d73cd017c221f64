import type { JsonRecord } from '@/lib/values';
import type { MvProject } from './project';

/** Each field that the app may change: its name on the server, and what is sent to clear it. */
const PATCH_FIELDS: [field: keyof MvProject, key: string, cleared?: unknown][] = [
  ['name', 'name'],
  ['description', 'description'],
  ['status', 'status'],
  ['currentStep', 'current_step'],
  ['songTitle', 'song_title', null],
  ['ratio', 'ratio', null],
  ['mvTypeId', 'mv_type_id', null],
  ['scriptId', 'script_id', null],
  ['metadata', 'metadata', {}],
];

/** Contains every field that is present in `changes`, even if its value is empty. */
export function buildMvProjectPatch(changes: Partial<MvProject>): JsonRecord {
  const patch: JsonRecord = {};
  for (const [field, key, cleared] of PATCH_FIELDS) {
    if (field in changes) patch[key] = cleared === undefined ? changes[field] : changes[field] || cleared;
  }
  return patch;
}
