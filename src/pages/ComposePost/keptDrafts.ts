import { userStore } from '@/lib/state/userStore';
import { userRecord } from '@/lib/storage/userRecord';
import { asRecord } from '@/lib/values';
import type { Draft } from './draft';

/** The drafts by circle id, kept until they are published or discarded, also through a reload. */
export const keptDrafts = userStore<Record<string, Draft | undefined>>(
  () => ({}),
  userRecord({
    key: (userId) => `vesaro_post_drafts:${userId}`,
    parse: (json) => asRecord(json) as Record<string, Draft>,
  }),
);
