import { readText } from '@/lib/storage/storedRecord';

/** Set while an account's data are being removed, so that the next start can finish an interrupted removal. */
export const PENDING_PURGE_KEY = 'vesaro-account-purge-pending';

/** Few starts need the code of the removal. */
export const isPurgePending = (): boolean => readText(PENDING_PURGE_KEY) !== null;
