import { useEffect } from 'react';
import { type FetchPage, usePagedList } from '@/lib/react/usePagedList';
import { errorText } from '@/services/api/errorText';
import type { VaultListItem } from '@/services/vault/vaultPages';

export interface SourceDialogProps<Source> {
  chosenId: string | undefined;
  onChoose(source: Source): void;
  /** Gets the text of a failed page, and an empty one when a load begins. */
  onError(text: string): void;
  onClose(): void;
}

/** The vault list of an open dialog. */
export function useSourceList(
  fetchPage: FetchPage<VaultListItem>,
  fallback: string,
  onError: (text: string) => void,
) {
  const list = usePagedList('open', fetchPage);
  const error = list.error ? errorText(list.error, fallback) : '';
  useEffect(() => onError(error), [error, onError]);
  return { list, error };
}
