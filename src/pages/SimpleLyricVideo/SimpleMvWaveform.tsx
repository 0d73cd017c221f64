/*
 * Shows the name, the source and a waveform of the chosen song, or nothing while there is none. A
 * local file takes precedence over a library song, for the address as well as for the source
 * label.
 */
import { useTranslation } from 'react-i18next';
import { MvAudioWaveform } from '@/features/mv/MvAudioWaveform/MvAudioWaveform';
import { useObjectUrl } from '@/lib/react/useObjectUrl';
import { audioName, type SimpleMvForm } from './form';
import './SimpleMvWaveform.css';

/**
 * One object for all renders, so the waveform receives an unchanged reference.
 */
const APPEARANCE = {
  height: 82,
  waveColor: 'rgba(200, 166, 119, 0.45)',
  progressColor: '#c8a677',
  cursorColor: '#f0e6d2',
};

/** The chosen song, to look at and listen to. */
export function SimpleMvWaveform({ form }: { form: SimpleMvForm }) {
  const { t } = useTranslation('aiMvVideo');
  const file = form.localAudioFile;
  const audioUrl = useObjectUrl(file) || form.audioSong?.audioUrl;
  // Also covers a library song that has no audio address.
  if (!audioUrl) return null;

  return (
    <section className="simple-mv-song">
      <header>
        <div>
          <p className="ai-mv-kicker">{t('step_song')}</p>
          <h2 dir="auto">{audioName(form)}</h2>
        </div>
        <span>{t(file ? 'source_local_upload' : 'source_music_vault')}</span>
      </header>
      <MvAudioWaveform audioUrl={audioUrl} file={file ?? undefined} appearance={APPEARANCE} zoom={1} />
    </section>
  );
}
