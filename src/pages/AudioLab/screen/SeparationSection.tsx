import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';
import { PricedButton } from '@/features/audioTools/PricedButton';
import { ResultPlayer } from '@/features/audioTools/ResultPlayer';
import { SeparationModelSelect } from '@/features/audioTools/SeparationModelSelect';
import { ToolCard } from '@/features/audioTools/ToolPage';
import { MusicCapabilityStatus } from '@/features/generation/MusicCapabilityStatus';
import { useMusicCapabilities } from '@/services/music/capabilities/useMusicCapabilities';
import { canSeparate, hasSeparationFailed, type SeparationFile } from '@/services/music/model/separation';
import { mp3DisplayName } from '../model/edit';
import type { AudioLab } from '../store/audioLab';
import type { LabState } from '../store/session';
import { UNNAMED_ITEM } from '../store/stemImports';

const BUTTON_LABELS = {
  idle: 'btn_create_separation',
  busy: 'btn_processing',
  done: 'btn_separation_done',
} as const;

function phaseOf({ mvsepStatus: status, mvsepFiles }: LabState): keyof typeof BUTTON_LABELS {
  if (status === 'done' && mvsepFiles.length > 0) return 'done';
  return status === '' || hasSeparationFailed(status) ? 'idle' : 'busy';
}

function StemRow({ lab, file }: { lab: AudioLab; file: SeparationFile }) {
  const { t } = useTranslation('audioLab');
  const itemId = useStore(lab.store, (state) => state.importedItems[file.url]);
  const progress = useStore(lab.store, (state) => state.stemStates[file.url]);
  const copyUrl = useStore(lab.store, (state) => state.vaultUrls[itemId ?? ''] || state.stemUrls[file.url]);

  function tag() {
    if (itemId) return t('stem_saved');
    if (progress !== 'failed') return progress && t('stem_saving');
    return (
      <button type="button" className="audio-lab-retry" onClick={() => lab.retryStemImport(file)}>
        {t('stem_retry')}
      </button>
    );
  }

  return (
    <ResultPlayer
      name={file.stem}
      tag={tag()}
      src={copyUrl || file.url || undefined}
      onError={itemId && itemId !== UNNAMED_ITEM ? () => void lab.refreshStemUrls() : undefined}
    />
  );
}

export function SeparationSection({ lab }: { lab: AudioLab }) {
  const { t } = useTranslation('audioLab');
  const capabilities = useMusicCapabilities();
  const view = useStore(
    lab.store,
    useShallow((state) => ({
      phase: phaseOf(state),
      isCreating: state.mvsepStatus === 'creating' && !state.mvsepHash,
      isAllSaved: state.mvsepFiles.every(({ url }) => state.importedItems[url]),
      hasSource: state.sourceUrl !== '',
      title: state.sourceTitle,
      configured: state.mvsepConfigured,
      models: state.models,
      modelKey: state.modelKey,
      files: state.mvsepFiles,
    })),
  );
  const { phase, configured } = view;

  return (
    <ToolCard
      number="03"
      title={t('section_separate_title')}
      warning={configured === false && t('mvsep_not_configured')}
    >
      <SeparationModelSelect
        label={t('separation_model')}
        models={view.models}
        value={view.modelKey}
        onChange={(modelKey) => lab.set({ modelKey })}
      />
      <p className="audio-tool-hint">{t('separation_type_hint')}</p>
      <div className="audio-tool-buttons">
        <button type="button" className="button" disabled={view.isCreating} onClick={lab.resetSeparation}>
          {t('btn_reset')}
        </button>
        <PricedButton
          label={t(BUTTON_LABELS[phase])}
          action="audio.separate"
          unit={t('stem_unit')}
          showPrice={phase === 'idle'}
          disabled={phase !== 'idle' || !view.hasSource || !configured || !canSeparate(capabilities)}
          onClick={lab.createSeparationJob}
        />
      </div>
      <MusicCapabilityStatus capability={capabilities.audio_stem_separation} />
      {phase !== 'idle' && (
        <p className="audio-lab-job" role="status">
          {phase === 'done' && view.isAllSaved
            ? t('mvsep_job_complete_saved')
            : t('mvsep_job_processing', { name: mp3DisplayName(view.title, t('title_audio_fallback')) })}
        </p>
      )}
      {view.files.map((file) => (
        <StemRow key={`${file.index}-${file.url}`} lab={lab} file={file} />
      ))}
    </ToolCard>
  );
}
