import { userStore } from '@/lib/state/userStore';
import { userRecord } from '@/lib/storage/userRecord';
import { asRecord } from '@/lib/values';
import type { ViduGroup } from '@/services/mv/model/vidu';
import { useAuth } from '@/state/auth';
import { newForm } from './model/form';

/** Prompts and uploads are a lot of work, so they outlive the page and a reload. */
const storeOf = userStore(
  () => ({
    choice: { group: 'generate' as ViduGroup, modeId: undefined as string | undefined },
    form: newForm(),
  }),
  userRecord({
    key: (userId) => `vesaro_video_workbench:${userId}`,
    parse: (json) => ({ form: { ...newForm(), ...asRecord(asRecord(json).form), error: '' } }),
  }),
);

export const useWorkbenchStore = () => storeOf(useAuth().user?.id ?? '');
