import { userStore } from '@/lib/state/userStore';
import { userRecord } from '@/lib/storage/userRecord';
import { asRecord, asText } from '@/lib/values';
import { VIDU_GROUPS, type ViduGroup } from '@/services/mv/model/vidu';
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
    parse(json) {
      const { choice, form } = asRecord(json);
      const { group, modeId } = asRecord(choice);
      return {
        choice: { group: VIDU_GROUPS.find((known) => known === group) ?? 'generate', modeId: asText(modeId) },
        form: { ...newForm(), ...asRecord(form), error: '' },
      };
    },
  }),
);

export const useWorkbenchStore = () => storeOf(useAuth().user?.id ?? '');
