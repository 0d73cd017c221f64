import { userStore } from '@/lib/state/userStore';
import type { ViduGroup } from '@/services/mv/model/vidu';
import { useAuth } from '@/state/auth';
import { newForm } from './model/form';

/** Kept while the app runs: prompts and uploads are a lot of work. */
const storeOf = userStore(() => ({
  choice: { group: 'generate' as ViduGroup, modeId: undefined as string | undefined },
  form: newForm(),
}));

export const useWorkbenchStore = () => storeOf(useAuth().user?.id ?? '');
