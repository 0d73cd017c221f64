import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { AudioSourcePicker } from '@/components/audio/AudioSourcePicker/AudioSourcePicker';
import { ToolCard } from '@/features/audioTools/ToolPage';
import type { AudioLab } from '../store/audioLab';

export function SourceSection({ lab }: { lab: AudioLab }) {
  const { t } = useTranslation('audioLab');
  const url = useStore(lab.store, (state) => state.sourceUrl);
  const title = useStore(lab.store, (state) => state.sourceTitle) || t('current_audio');
  const vaultItemId = useStore(lab.store, (state) => state.selectedItemId);

  return (
    <ToolCard number="01" title={t('section_source_title')}>
      <AudioSourcePicker
        value={url ? { url, title, vaultItemId, murekaSongId: '' } : null}
        onChange={lab.applyAudioSource}
        onError={(error) => lab.set({ error })}
        candidateListStyle="vault"
        excludeStemTracks
        labels={{
          upload: t('btn_local_upload'),
          uploading: t('btn_uploading'),
          library: t('btn_choose_vault'),
          formatHint: t('format_hint'),
          currentSource: t('upload_file'),
          modalTitle: t('modal_title'),
          close: t('btn_close'),
          empty: t('empty_library'),
          loading: t('loading_library'),
          uploadFailed: t('err_upload_failed'),
          libraryFailed: t('err_library_load_failed'),
          // Every saved song can be used here, so none is marked.
          compatible: '',
          incompatible: '',
        }}
      />
    </ToolCard>
  );
}
