import { readText, writeText } from '@/lib/storage/storedRecord';

const BACK_TARGET_KEY = 'vesaro:dm-back-target';
const INBOX_PATH = '/my?tab=messages';

/** Where the back button of a direct chat leads. */
export const readChatBackTarget = (): string => readText(BACK_TARGET_KEY, () => sessionStorage) || INBOX_PATH;

export const returnToInboxAfterChat = (): boolean =>
  writeText(BACK_TARGET_KEY, INBOX_PATH, () => sessionStorage);
