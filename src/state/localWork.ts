import { useState } from 'react';
import { switchLocalWork } from '@/services/account/localWork';
import { localWorkUrl } from '@/services/account/model/localWorkStorage';
import { useAuth } from './auth';

/**
 * For pages that use a `localWorkRecord`, or frame a document that does: assigns the records to the current account, if
 * full storage has prevented that so far. Returns the function that gives the framed document's URL.
 */
export function useLocalWork() {
  const { user } = useAuth();
  useState(() => user && switchLocalWork(user.id));
  return localWorkUrl;
}
