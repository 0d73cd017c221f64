import { useAuth } from '@/state/auth';

/** Empty for nobody; then nothing is stored. */
export const useUserId = (): string => useAuth().user?.id ?? '';
