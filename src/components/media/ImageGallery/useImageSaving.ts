import { useCallback, useRef, useState } from 'react';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { friendlyErrorMessage, isGridCapacityError } from '@/services/membership/errors';
import { notifyMembershipAccountChanged } from '@/services/membership/hooks';
import { ImageRefusal, saveGeneratedImage } from '@/services/vault/roleImages';
import type { ImageLists } from './imageLists';

function failureText(error: unknown): string {
  if (!(error instanceof ImageRefusal)) return '保存失败，请检查网络后重试';
  if (error.isSignedOut) return '保存失败，请重新登录后再试';
  if (error.status === 404) return '这张图片已过期或被删除，无法保存。';
  const refused = '保存失败，请稍后重试';
  return isGridCapacityError(error.detail) ? friendlyErrorMessage(error.detail, refused) : refused;
}

/** Saves pending images to the vault, one at a time. */
export function useImageSaving(lists: ImageLists, onError: (error: string) => void) {
  const [savingId, setSavingId] = useState('');
  const isSaving = useRef(false);
  const visit = useLatestOnly();

  const save = useCallback(
    async (id: string) => {
      if (isSaving.current) return;
      const isOpen = visit.watch();
      isSaving.current = true;
      setSavingId(id);
      onError('');
      try {
        lists.markSaved(id, await saveGeneratedImage(id));
        notifyMembershipAccountChanged();
      } catch (error) {
        const cause = error instanceof ImageRefusal ? { status: error.status, detail: error.detail } : error;
        console.warn('[ImageGallery] save generated image failed:', cause);
        const tell = isOpen() ? onError : showPassingTip;
        tell(failureText(error));
      }
      isSaving.current = false;
      setSavingId('');
    },
    [lists, onError, visit],
  );
  return { savingId, save };
}
