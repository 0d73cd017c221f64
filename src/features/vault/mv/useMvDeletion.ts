import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import type { ConfirmDialogProps } from '@/components/overlays/ConfirmDialog/ConfirmDialog';
import { errorStatus } from '@/services/api/replies';
import type { MvVaultItem } from '@/services/vault/model/mvItem';
import {
  CreativeVaultMutationError,
  deleteVaultMv,
  getMvUsages,
  isMvMaterialInUseError,
} from '@/services/vault/vaultItems';

export interface Notice {
  title: string;
  message: string;
}

export type MvDeletion = ReturnType<typeof useMvDeletion>;

/** Deletes one MV at a time. First checks whether a published work uses it, then asks the user to confirm. */
export function useMvDeletion(onDeleted: (id: string) => void, showNotice: (notice: Notice) => void) {
  const { t } = useTranslation('memo');
  const [state, setState] = useState<{
    item: MvVaultItem;
    step: 'checking' | 'confirming' | 'deleting';
  } | null>(null);
  const isDeleting = state?.step === 'deleting';

  const showBlocked = () =>
    showNotice({
      title: t('vault.mv_delete.published_blocked_title'),
      message: t('vault.mv_delete.published_blocked_message'),
    });

  function showFailure(error: unknown, fallback: string): void {
    if (isMvMaterialInUseError(error)) return void showBlocked();
    const detail = error instanceof CreativeVaultMutationError ? error.detail : '';
    showNotice({ title: t('vault.mv_delete.failed_title'), message: detail || fallback });
  }

  async function check(item: MvVaultItem): Promise<void> {
    if (state) return;
    setState({ item, step: 'checking' });
    try {
      const { canDelete, usages } = await getMvUsages(item.id);
      if (canDelete && usages.length === 0) return setState({ item, step: 'confirming' });
      showBlocked();
    } catch (error) {
      // The MV is deleted already: an earlier answer was lost, or another device did it.
      if (errorStatus(error) === 404) return setState({ item, step: 'confirming' });
      showFailure(error, t('vault.mv_delete.usage_check_failed'));
    }
    setState(null);
  }

  async function confirm(): Promise<void> {
    if (state?.step !== 'confirming') return;
    setState({ ...state, step: 'deleting' });
    try {
      await deleteVaultMv(state.item.id);
      onDeleted(state.item.id);
    } catch (error) {
      showFailure(error, t('vault.mv_delete.failed'));
    }
    setState(null);
  }

  const confirmation: ConfirmDialogProps = {
    open: state !== null && state.step !== 'checking',
    danger: true,
    title: t('vault.mv_delete.confirm_title'),
    message: t('vault.mv_delete.confirm_message', { title: state?.item.title || t('vault.mv_works') }),
    warning: t('vault.mv_delete.confirm_warning'),
    confirmLabel: t(isDeleting ? 'vault.mv_delete.deleting' : 'vault.mv_delete.confirm_action'),
    cancelLabel: t('vault.image_delete.cancel'),
    onConfirm: confirm,
    onCancel: () => isDeleting || setState(null),
  };
  return { check, checkingId: state?.step === 'checking' ? state.item.id : null, isDeleting, confirmation };
}
