import type { Ref } from 'react';
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { Switch } from '@/components/controls/Switch/Switch';
import { PricedButton } from '@/features/audioTools/PricedButton';
import { ResultPlayer } from '@/features/audioTools/ResultPlayer';
import { ToolCard } from '@/features/audioTools/ToolPage';
import { MusicCapabilityStatus } from '@/features/generation/MusicCapabilityStatus';
import { useRevealTarget } from '@/lib/react/useArrivalFocus';
import { useMusicCapabilities } from '@/services/music/capabilities/useMusicCapabilities';
import { isCapabilityAvailable } from '@/services/music/model/capabilities';
import { isMasteringPreset, MASTERING_PRESETS, togglePreset } from '@/services/music/model/mastering';
import { isMixVersion, type MixResultVariant, missingPresets } from '../model/mix';
import type { StemMixer } from '../store/stemMixer';
import { StatusLine } from './StatusLine';

function MasteringPanel({ mixer }: { mixer: StemMixer }) {
  const { t } = useTranslation('stemMixer');
  const enabled = useStore(mixer.store, (state) => state.masteringEnabled);
  const selected = useStore(mixer.store, (state) => state.selectedMasteringKeys);

  return (
    <div className="mixer-panel">
      <Switch
        label={t('mastering_title')}
        hint={t(enabled ? 'mastering_enabled' : 'mastering_disabled')}
        checked={enabled}
        onChange={(masteringEnabled) => mixer.set({ masteringEnabled })}
      />
      <div className="mixer-chips">
        <span className="mixer-chip" data-fixed>
          {t('mastering_original')}
        </span>
        {MASTERING_PRESETS.map((preset) => (
          <button
            key={preset}
            type="button"
            className="mixer-chip"
            aria-pressed={selected.includes(preset)}
            disabled={!enabled}
            onClick={() => mixer.set({ selectedMasteringKeys: togglePreset(selected, preset) })}
          >
            {t(`mastering_preset_${preset}`)}
          </button>
        ))}
      </div>
    </div>
  );
}

function VariantPlayer({ variant, ref }: { variant: MixResultVariant; ref?: Ref<HTMLDivElement> }) {
  const { t } = useTranslation('stemMixer');
  const { preset_key: preset, preset_name, title, audio_url } = variant;
  const isMix = isMixVersion(variant);
  const masterName = isMasteringPreset(preset) ? t(`mastering_preset_${preset}`) : preset_name || title;

  return (
    <ResultPlayer
      ref={ref}
      name={isMix ? t('mastering_original') : masterName || t('mastering_result')}
      tag={t(isMix ? 'mastering_original_badge' : 'mastering_badge')}
      src={audio_url}
    />
  );
}

export function ExportCard({ mixer }: { mixer: StemMixer }) {
  const { t } = useTranslation('stemMixer');
  const capabilities = useMusicCapabilities();
  const hasTracks = useStore(mixer.store, (state) => state.tracks.length > 0);
  const exporting = useStore(mixer.store, (state) => state.exporting);
  const exportStatus = useStore(mixer.store, (state) => state.exportStatus);
  const masteringEnabled = useStore(mixer.store, (state) => state.masteringEnabled);
  const presets = useStore(mixer.store, (state) => state.selectedMasteringKeys);
  const variants = useStore(mixer.store, (state) => state.resultVariants);
  const firstResult = useRevealTarget(variants.length);
  const canMaster = isCapabilityAvailable(capabilities, 'audio_mastering');
  const canExport = isCapabilityAvailable(capabilities, 'audio_export') && (canMaster || !masteringEnabled);
  const lacksMasters = variants.some(isMixVersion) && missingPresets(presets, variants).length > 0;

  return (
    <ToolCard number="03" title={t('section_export')}>
      <MasteringPanel mixer={mixer} />
      <div className="audio-tool-buttons">
        <button type="button" className="button" disabled={exporting} onClick={mixer.handleReset}>
          {t('reset_btn')}
        </button>
        <PricedButton
          label={t('export_btn')}
          action="audio.export"
          disabled={exporting || !hasTracks || !canExport}
          onClick={mixer.mixExport.handleExport}
        />
      </div>
      {lacksMasters && !exporting && (
        <button
          type="button"
          className="button button--small"
          disabled={!canMaster}
          onClick={mixer.mixExport.handleMasterExisting}
        >
          {t('mastering_process_existing')}
        </button>
      )}
      <StatusLine text={exportStatus} busy={exporting} />
      <MusicCapabilityStatus
        capability={capabilities[masteringEnabled ? 'audio_mastering' : 'audio_export']}
      />
      {!exporting &&
        variants.map((variant, index) => (
          <VariantPlayer
            key={variant.audio_url}
            ref={index === 0 ? firstResult : undefined}
            variant={variant}
          />
        ))}
    </ToolCard>
  );
}
