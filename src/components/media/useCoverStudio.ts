import { useLocation, useNavigate } from 'react-router';
import { usePageBack } from '@/components/layout/usePageBack';
import { asRecord } from '@/lib/values';
import { VAULT_MUSIC_PATH } from '@/services/media/coverHandOff';

/**
 * The studio returns to the vault's page, which closes by going back in the history. So neither the studio
 * nor the vault's earlier entry may remain before it in the history.
 */

export function useOpenCoverStudio(): (studioPath: string) => void {
  const navigate = useNavigate();
  const { pathname, state } = useLocation();

  return (studioPath) => {
    const isFromVault = pathname === '/archive';
    if (isFromVault) void navigate(VAULT_MUSIC_PATH, { replace: true, state });
    void navigate(studioPath, { state: { isFromVault } });
  };
}

export function useLeaveCoverStudio(): (returnPath: string) => void {
  const navigate = useNavigate();
  const goBack = usePageBack(VAULT_MUSIC_PATH);
  const { isFromVault } = asRecord(useLocation().state);

  return (returnPath) => {
    if (isFromVault) goBack();
    else void navigate(returnPath, { replace: true });
  };
}
