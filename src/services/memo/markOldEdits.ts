import { userRecord } from '@/lib/storage/userRecord';
import { restSelect } from '@/services/api/backendRest';
import { getDiaryEntriesRaw, markTextUnsent } from './diaryStore';
import type { MemoRow } from './model/syncRules';
import { sendUnsentMemos } from './unsentMemos';

const isDone = userRecord<true>({
  key: (authUid) => `memo_old_edits_marked_${authUid}`,
  parse: (json) => json === true || null,
});

/** If a row was changed after its upload, another device has sent a newer text. */
async function wasNeverChanged(id: string): Promise<boolean> {
  const select = 'created_at,updated_at';
  const filters = { id: `eq.${id}` };
  const row = await restSelect<{ created_at: string; updated_at: string }>('creative_vault_items', {
    select,
    filters,
    single: true,
  });
  return row.created_at === row.updated_at;
}

/** Runs once for each account: old app versions neither sent nor marked edited texts. */
export async function markOldEdits(authUid: string | null, rows: readonly MemoRow[]): Promise<void> {
  if (isDone.read(authUid)) return;
  const texts = new Map(rows.map(({ id, body }) => [id, body ?? '']));
  for (const { id, text } of getDiaryEntriesRaw()) {
    const isEdited = text && texts.has(id) && texts.get(id) !== text;
    if (!isEdited || !(await wasNeverChanged(id))) continue;
    markTextUnsent(id, true);
    sendUnsentMemos();
  }
  isDone.write(authUid, true);
}
