import { readText, removeStored, writeText } from '@/lib/storage/storedRecord';

const OWNER_KEY = 'vesaro_local_work_owner';

/**
 * Life charts, unfinished personality tests and cooperation plans. Their keys don't contain the account,
 * because standalone documents share them.
 */
const SHARED_KEYS = [
  'life_sim_data_v4',
  'life_sim_saved_at_v1',
  'life_sim_undo_v1',
  'life_sim_synced_v1',
  'mbti_short_state_v4',
  'mbti_full_state_v4',
  'vesaro_cooperation_form',
];

/** Keys from the time when chats with AI roles were stored for the device and not for the account. */
const FORMER_CHAT_KEYS = [
  'vesaro_history',
  'vesaro_bazi_history',
  'vesaro_mbti_chat_history',
  'vesaro_generic_role_history',
];

function move(from: string, to: string): void {
  const text = readText(from);
  removeStored(from);
  if (text !== null) writeText(to, text);
}

/**
 * Sets the former account's work aside until that account returns, and restores this one's. Work
 * without an owner stays, unless this account has its own.
 */
export function switchLocalWork(authUid: string): void {
  const former = readText(OWNER_KEY);
  for (const key of FORMER_CHAT_KEYS) {
    if (readText(key) !== null) move(key, `${key}_${former ?? authUid}`);
  }
  if (former === authUid) return;
  for (const key of SHARED_KEYS) {
    if (former) move(key, `${key}__${former}`);
    move(`${key}__${authUid}`, key);
  }
  writeText(OWNER_KEY, authUid);
}
