/*
 * Saves one generated image on the server and passes the outcome to the page. The item counts as
 * busy until the save settles. On success the caller's `onSaved` gets the permanent URL before the
 * announcement and the account refresh; a failure ends in an alert instead.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { announce } from '@/lib/dom/announce';
import { errorText } from '@/services/api/errorText';
import { errorStatus } from '@/services/api/replies';
import { saveGeneratedImage } from '@/services/media/imageBatches';
import { removeCachedResultImage } from '@/services/media/imageResultCache';
import { notifyMembershipAccountChanged } from '@/services/membership/hooks';

/**
 * Saves results to the vault, one at a time. They are identified by item id, because positions shift
 * while a batch runs.
 */
export function useResultSaving(onSaved: (itemId: string, permanentUrl: string | null) => void) {
  const { t } = useTranslation('developImage');
  const [savingId, setSavingId] = useState<string | null>(null);

  async function save(itemId: string): Promise<void> {
    if (savingId) return;
    setSavingId(itemId);
    try {
      onSaved(itemId, await saveGeneratedImage(itemId, t('unknown_error')));
      announce(t('saved'));
      notifyMembershipAccountChanged();
      // Not awaited, so the item stops being busy without waiting for the cache.
      void removeCachedResultImage(itemId);
    } catch (error) {
      window.alert(
        errorStatus(error) === 404
          ? t('err_image_gone')
          : t('save_fail_prefix') + errorText(error, t('unknown_error')),
      );
    } finally {
      // Runs after a failure too; otherwise the guard above would block later saves.
      setSavingId(null);
    }
  }

  return { savingId, save };
}
