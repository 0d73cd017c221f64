import { useEffect, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { SIMPLE_MV_BACKGROUND_MAX_BYTES } from '@/services/mv/model/lyricsVideo';
import type { MvSong } from '@/services/mv/model/song/song';
import { type BackgroundAsset, type SimpleMvForm, withAudio, withBackground } from './form';
import type { SourceDialog } from './SourceActions';
import { simpleMvRunOf } from './simpleMvRun';
import { useDraftForm } from './useDraftForm';

/** The page's state and all that the user can do with it. */
export function useSimpleMv(userId: string) {
  const { t } = useTranslation('aiMvVideo');
  const { form, setForm, isRestored, notice, reset: resetForm } = useDraftForm(userId);
  const [dialog, setDialog] = useState<SourceDialog | 'reset' | null>(null);
  const run = useStore(simpleMvRunOf(userId));
  const { generating, error, result, setError, visit, takeResult } = run;

  const change = (patch: Partial<SimpleMvForm>) => setForm((old) => ({ ...old, ...patch }));

  useEffect(visit, [visit]);
  useEffect(() => {
    if (!result || !isRestored) return;
    setForm((old) => ({ ...old, result }));
    takeResult();
  }, [result, isRestored, setForm, takeResult]);

  function edit(update: (old: SimpleMvForm) => SimpleMvForm): void {
    setForm(update);
    setError('');
    setDialog(null);
  }

  function chooseBackground(source: File | BackgroundAsset): void {
    const isTooLarge = source instanceof File && source.size > SIMPLE_MV_BACKGROUND_MAX_BYTES;
    if (isTooLarge) setError(t('err_simple_mv_background_too_large'));
    else edit((old) => withBackground(old, source));
  }

  async function generate(): Promise<void> {
    if (!form.localAudioFile && !form.audioSong) return setError(t('err_simple_mv_audio_required'));
    if (!form.localBackgroundFile && !form.backgroundAsset)
      return setError(t('err_simple_mv_background_required'));
    setForm((old) => ({ ...old, result: null }));
    await run.generate(form);
  }

  function reset(): void {
    resetForm();
    setError('');
    takeResult();
    setDialog(null);
  }

  return {
    form,
    notice,
    dialog,
    generating,
    error,
    setDialog,
    setError,
    change,
    chooseBackground,
    generate,
    typeTitle: (title: string) => edit((old) => ({ ...old, title })),
    chooseAudio: (source: File | MvSong) => edit((old) => withAudio(old, source, t('local_audio_fallback'))),
    reset,
    askToReset() {
      const { title, localAudioFile, audioSong, localBackgroundFile, backgroundAsset } = form;
      const hasSource = localAudioFile || audioSong || localBackgroundFile || backgroundAsset;
      if (hasSource || title.trim()) setDialog('reset');
      else reset();
    },
  };
}
