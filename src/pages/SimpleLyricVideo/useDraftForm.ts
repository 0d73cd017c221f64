import { useEffect, useState } from 'react';
import { useDebouncedSave } from '@/lib/react/useDebouncedSave';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { clearSimpleMvDraft, loadSimpleMvDraft, saveSimpleMvDraft } from './draftStore';
import { EMPTY_FORM, type SimpleMvForm } from './form';
import { fetchFreshBackground, fetchFreshVideoUrl } from './requests';

const SAVE_DELAY_MS = 260;

type Notice = 'draft_restored' | 'draft_restore_limited' | 'draft_save_limited' | 'reset_done';

/** The form of one user: restored from the device, and saved there after every change. */
export function useDraftForm(userId: string) {
  const [form, setForm] = useState(EMPTY_FORM);
  const [isRestored, setRestored] = useState(false);
  const [notice, setNotice] = useState<Notice | null>(null);
  const restores = useLatestOnly();
  const saver = useDebouncedSave(
    userId,
    (value: SimpleMvForm) => saveSimpleMvDraft(userId, value).catch(() => setNotice('draft_save_limited')),
    SAVE_DELAY_MS,
  );

  useEffect(() => {
    const isCurrent = restores.begin();
    void loadSimpleMvDraft(userId)
      .then((draft) => {
        if (!draft || !isCurrent()) return;
        // Reading the files can take seconds, and a title that was typed meanwhile is kept.
        setForm((typed) => ({ ...draft, title: typed.title || draft.title }));
        setNotice('draft_restored');
      })
      .catch(() => setNotice('draft_restore_limited'))
      .finally(() => setRestored(true));
  }, [userId, restores]);

  // An untouched form, new or reset, is no draft.
  useEffect(() => {
    if (isRestored && form !== EMPTY_FORM) saver.schedule(form);
  }, [form, isRestored, saver]);

  // Stored URLs may have been signed, and have expired since.
  const backgroundId = form.backgroundAsset?.id;
  useEffect(() => {
    if (!backgroundId) return;
    const apply = (fresh: Awaited<ReturnType<typeof fetchFreshBackground>>) =>
      setForm((old) => {
        const held = old.backgroundAsset;
        if (!fresh || held?.id !== backgroundId) return old;
        return { ...old, backgroundAsset: { ...held, ...fresh, title: fresh.title || held.title } };
      });
    fetchFreshBackground(backgroundId).then(apply, () => {});
  }, [backgroundId]);

  const videoId = form.result?.vaultItemId;
  useEffect(() => {
    if (!videoId) return;
    const apply = (url: string) =>
      setForm((old) =>
        url && old.result?.vaultItemId === videoId ? { ...old, result: { ...old.result, url } } : old,
      );
    fetchFreshVideoUrl(videoId).then(apply, () => {});
  }, [videoId]);

  function reset(): void {
    restores.end();
    saver.cancel();
    setForm(EMPTY_FORM);
    setNotice('reset_done');
    void clearSimpleMvDraft(userId);
  }

  return { form, setForm, isRestored, notice, reset };
}
