import { readText, removeStored, writeText } from '@/lib/storage/storedRecord';
import { withholdLocalWork } from './model/localWorkStorage';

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

/** Removes the originals only once every copy is stored. If one is refused, nothing has moved. */
function move(keys: string[], copyOf: (key: string) => string, originalOf = (key: string) => key): boolean {
  const texts = keys.flatMap((key) => {
    const text = readText(originalOf(key));
    return text === null ? [] : [{ original: originalOf(key), copy: copyOf(key), text }];
  });
  const isCopied = texts.every(({ copy, text }) => writeText(copy, text) && readText(copy) === text);
  for (const { original, copy, text } of texts) {
    if (isCopied) removeStored(original);
    else if (readText(copy) === text) removeStored(copy);
  }
  return isCopied;
}

function assignTo(authUid: string): boolean {
  const former = readText(OWNER_KEY);
  const areChatsMoved = move(FORMER_CHAT_KEYS, (key) => `${key}_${former ?? authUid}`);
  if (former !== authUid) {
    if (former && !(areChatsMoved && move(SHARED_KEYS, (key) => `${key}__${former}`))) return false;
    if (!writeText(OWNER_KEY, authUid)) return false;
  }
  return move(
    SHARED_KEYS,
    (key) => key,
    (key) => `${key}__${authUid}`,
  );
}

/** The keys of work that couldn't be set aside for its owner, another account than this one. */
export function keysOfOthersWork(authUid: string | null): string[] {
  const owner = readText(OWNER_KEY);
  return authUid && owner && owner !== authUid ? [OWNER_KEY, ...SHARED_KEYS] : [];
}

/**
 * Sets the former account's work aside until that account returns, and restores this one's. Work without an owner
 * stays, unless this account has its own. Full storage may prevent that: then the work stays where it is, withheld
 * from everybody, until a later call succeeds.
 */
export function switchLocalWork(authUid: string): void {
  withholdLocalWork(!assignTo(authUid));
}
