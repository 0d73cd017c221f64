import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';
import { LoadFailed } from '@/components/controls/LoadFailed/LoadFailed';
import { PricedButton } from '@/features/audioTools/PricedButton';
import { ResultPlayer } from '@/features/audioTools/ResultPlayer';
import { SeparationModelSelect } from '@/features/audioTools/SeparationModelSelect';
import type { Separation } from '@/features/audioTools/separationRecord';
import { isSaved } from '@/features/audioTools/separations';
import { ToolCard } from '@/features/audioTools/ToolPage';
import { MusicCapabilityStatus } from '@/features/generation/MusicCapabilityStatus';
import { useMusicCapabilities } from '@/services/music/capabilities/useMusicCapabilities';
import { canSeparate, type SeparationFile } from '@/services/music/model/separation';
import { UNNAMED_ITEM } from '@/services/music/separation';
import { mp3DisplayName } from '../model/edit';
import type { AudioLab } from '../store/audioLab';
import type { LabState } from '../store/session';

const BUTTON_LABELS = {
  idle: 'btn_create_separation',
  busy: 'btn_processing',
  done: 'btn_separation_done',
} as const;

/** Once a song is separated, it can still be separated into another type of stems. */
function phaseOf({ separation, modelKey }: LabState): keyof typeof BUTTON_LABELS {
  if (!separation) return 'idle';
  if (separation.files.length === 0) return 'busy';
  return separation.modelKey === modelKey ? 'done' : 'idle';
}

function StemRow({ lab, file }: { lab: AudioLab; file: SeparationFile }) {
  const { t } = useTranslation('audioLab');
  const save = useStore(lab.store, ({ separation }) => separation?.saves[file.url]);
  const vaultUrl = useStore(lab.store, ({ vaultUrls }) => vaultUrls[save?.itemId ?? '']);

  function tag() {
    if (save?.state !== 'failed') return save && t(`stem_${save.state}`);
    return (
      <button type="button" className="audio-lab-retry" onClick={lab.separation.retryStems}>
        {t('stem_retry')}
      </button>
    );
  }

  return (
    <ResultPlayer
      name={file.stem}
      tag={tag()}
      src={vaultUrl || save?.audioUrl || file.url || undefined}
      onError={save?.itemId && save.itemId !== UNNAMED_ITEM ? lab.separation.refreshStemUrls : undefined}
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
      isPaid: lab.separation.isPaid(),
      separation: state.separation,
      hasSource: state.sourceUrl !== '',
      title: state.sourceTitle,
      configured: state.mvsepConfigured,
      healthError: state.healthError,
      models: state.models,
      modelKey: state.modelKey,
    })),
  );
  const { phase, configured, separation } = view;

  function jobText(job: Separation): string {
    if (isSaved(job)) return t('mvsep_job_complete_saved');
    if (job.problem === 'vaultFull') return t('err_mvsep_vault_full');
    return t('mvsep_job_processing', { name: mp3DisplayName(view.title, t('title_audio_fallback')) });
  }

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
        <button
          type="button"
          className="button"
          disabled={separation?.hash === ''}
          onClick={lab.resetSeparation}
        >
          {t('btn_reset')}
        </button>
        <PricedButton
          label={t(BUTTON_LABELS[phase])}
          action="audio.separate"
          unit={t('stem_unit')}
          showPrice={phase === 'idle' && !view.isPaid}
          disabled={phase !== 'idle' || !view.hasSource || !configured || !canSeparate(capabilities)}
          onClick={lab.separation.create}
        />
      </div>
      {view.healthError ? (
        <LoadFailed small text={view.healthError} onRetry={lab.checkHealth} />
      ) : (
        <MusicCapabilityStatus capability={capabilities.audio_stem_separation} />
      )}
      {separation && (
        <p className="audio-lab-job" role="status">
          {jobText(separation)}
        </p>
      )}
      {separation?.files.map((file) => (
        <StemRow key={`${file.index}-${file.url}`} lab={lab} file={file} />
      ))}
    </ToolCard>
  );
}
