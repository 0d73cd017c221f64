import { asText, finiteNumber, isRecord } from '@/lib/values';

const named = (value: unknown): string =>
  typeof value === 'number' ? String(finiteNumber(value) ?? '') : asText(value).trim();

/** True for the separated stems of a song and their groups. A mix of stems counts as a song. */
export function isStemVaultItem(item: unknown): boolean {
  if (!isRecord(item)) return false;
  if (['stem_group', 'stem'].includes(named(item.type).toLowerCase())) return true;
  if (!named(item.group_id) || !named(item.stem)) return false;
  const source = named(item.module_source).toLowerCase();
  if (source) return source === 'audio_lab_mvsep';
  return !item.mastering && !Array.isArray(item.mix_tracks);
}

/** True only if the reply certainly is an empty music list. */
export const isMusicVaultEmpty = (reply: unknown): boolean =>
  isRecord(reply) && reply.ok === true && reply.total === 0;
