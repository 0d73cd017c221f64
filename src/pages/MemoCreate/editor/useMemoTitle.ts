import { useKeptState } from '@/state/keptState';
import type { MemoMode } from './state';

/** The title that is being typed for a memo. */
export const useMemoTitle = (mode: MemoMode) => useKeptState(`memo-title:${mode}`, '');
