import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { ToolPage } from '@/features/audioTools/ToolPage';
import { useToolVisit } from '@/features/audioTools/useToolVisit';
import { ProcessingSection } from './screen/ProcessingSection';
import { SeparationSection } from './screen/SeparationSection';
import { SourceSection } from './screen/SourceSection';
import { type AudioLab, openAudioLab } from './store/audioLab';
import './AudioLabPage.css';

function Toast({ lab }: { lab: AudioLab }) {
  const { t } = useTranslation('audioLab');
  const error = useStore(lab.store, (state) => state.error);
  const message = useStore(lab.store, ({ keyShiftPhase, message }) =>
    keyShiftPhase === 'pending' || keyShiftPhase === 'rendering'
      ? t('msg_key_shift_preview_rendering')
      : message,
  );
  if (!error && !message) return null;
  return (
    <p className="audio-lab-toast" role={error ? 'alert' : 'status'}>
      {error || message}
    </p>
  );
}

export default function AudioLabPage() {
  const { t } = useTranslation('audioLab');
  const lab = useToolVisit(openAudioLab);
  if (!lab) return null;
  return (
    <ToolPage title={t('brand_title')} subtitle={t('brand_subtitle')} accent="blue">
      <SourceSection lab={lab} />
      <ProcessingSection lab={lab} />
      <SeparationSection lab={lab} />
      <Toast lab={lab} />
    </ToolPage>
  );
}
