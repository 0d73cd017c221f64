import { userStore } from '@/lib/state/userStore';
import type { Draft } from './draft';

/** Texts that were refused after their page had been left, by circle id; the next composer goes on from them. */
export const keptDrafts = userStore<Record<string, Draft | undefined>>(() => ({}));
