import { useAuth } from '@/state/auth';

/** Empty if nobody is signed in; then nothing is stored. */
export const useUserId = (): string => useAuth().user?.id ?? '';
