import { Suspense } from 'react';
import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { PricedButton } from '@/features/audioTools/PricedButton';
import { ResultPlayer } from '@/features/audioTools/ResultPlayer';
import { ToolCard } from '@/features/audioTools/ToolPage';
import { MusicCapabilityStatus } from '@/features/generation/MusicCapabilityStatus';
import { lazyComponent } from '@/lib/react/lazyComponent';
import { useRevealTarget } from '@/lib/react/useArrivalFocus';
import { useMusicCapabilities } from '@/services/music/capabilities/useMusicCapabilities';
import { isCapabilityAvailable } from '@/services/music/model/capabilities';
import { CONTROL_KEYS } from '../model/controls';
import type { AudioLab } from '../store/audioLab';
import { ControlSlider } from './ControlSlider';

const LabWaveform = lazyComponent(() => import('./LabWaveform'));

export function ProcessingSection({ lab }: { lab: AudioLab }) {
  const { t } = useTranslation('audioLab');
  const capabilities = useMusicCapabilities();
  const hasSource = useStore(lab.store, (state) => state.sourceUrl !== '');
  const toolsReady = useStore(lab.store, (state) => state.toolsReady);
  const exporting = useStore(lab.store, (state) => state.exporting);
  const processedUrl = useStore(lab.store, (state) => state.processedUrl);
  const result = useRevealTarget(processedUrl);

  return (
    <ToolCard
      number="02"
      title={t('section_process_title')}
      warning={toolsReady === false && t('tools_missing')}
    >
      {hasSource && (
        <Suspense fallback={<p className="audio-tool-hint">{t('music_processing')}</p>}>
          <LabWaveform lab={lab} />
        </Suspense>
      )}
      <div className="audio-lab-controls">
        {CONTROL_KEYS.map((control) => (
          <ControlSlider key={control} lab={lab} control={control} />
        ))}
      </div>
      <p className="audio-tool-hint">{t('preview_note')}</p>
      <MusicCapabilityStatus capability={capabilities.audio_preview} />
      <div className="audio-tool-buttons">
        <button type="button" className="button" disabled={exporting} onClick={lab.resetProcessing}>
          {t('btn_reset')}
        </button>
        <PricedButton
          label={t(exporting ? 'btn_processing' : 'btn_export')}
          action="audio.export"
          showPrice={!exporting}
          disabled={exporting || !hasSource || !isCapabilityAvailable(capabilities, 'audio_export')}
          onClick={lab.exportProcessedAudio}
        />
      </div>
      <MusicCapabilityStatus capability={capabilities.audio_export} />
      {processedUrl && <ResultPlayer ref={result} name={t('msg_process_complete')} src={processedUrl} />}
    </ToolCard>
  );
}
