import { useEffect } from 'react';
import type { JobChoice } from '@/features/generation/passageForm';
import { useLatest } from '@/lib/react/useLatest';
import { asText } from '@/lib/values';
import type { MusicVaultItem } from '@/services/vault/model/musicItem';
import { listVaultMusic } from '@/services/vault/musicVault';

function renewed(result: JobChoice, items: MusicVaultItem[]): JobChoice {
  const metadata = items.find(({ id }) => id === result.vault_item_id)?.metadata;
  const url = asText(metadata?.audio_url) || asText(metadata?.temp_url);
  return url && url !== result.url ? { ...result, url } : result;
}

/** Result links expire, so they are renewed from the vault once for each set of results. */
export function useResultUrlRefresh(results: JobChoice[], onRenew: (results: JobChoice[]) => void): void {
  const latest = useLatest({ results, onRenew });
  const itemIds = results
    .flatMap(({ vault_item_id }) => vault_item_id || [])
    .sort()
    .join();

  useEffect(() => {
    if (!itemIds) return;
    const request = new AbortController();
    function apply(items: MusicVaultItem[]): void {
      const { results, onRenew } = latest.current;
      const next = results.map((result) => renewed(result, items));
      if (!request.signal.aborted && next.some((result, index) => result !== results[index])) onRenew(next);
    }
    // After a failure the old links are still the best there is.
    listVaultMusic(request.signal).then(apply, () => {});
    return () => request.abort();
  }, [itemIds, latest]);
}
