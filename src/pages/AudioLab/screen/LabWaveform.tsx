import { useTranslation } from 'react-i18next';
import { useStore } from 'zustand';
import { useShallow } from 'zustand/react/shallow';
import { AudioRangeWaveform } from '@/components/audio/AudioRangeWaveform/AudioRangeWaveform';
import { MIN_SEGMENT_SECONDS } from '../model/edit';
import type { AudioLab } from '../store/audioLab';

export default function LabWaveform({ lab }: { lab: AudioLab }) {
  const { t } = useTranslation('audioLab');
  const { playback } = lab;
  const view = useStore(
    lab.store,
    useShallow((state) => ({
      remountCount: state.remountCount,
      sourceUrl: state.sourceUrl,
      title: state.sourceTitle,
      start: state.trimStart,
      end: state.trimEnd,
      isPlaying: state.waveformPlaying || state.keyShiftPhase !== 'idle',
      isRendering: state.keyShiftPhase === 'pending' || state.keyShiftPhase === 'rendering',
    })),
  );

  return (
    <AudioRangeWaveform
      key={view.remountCount}
      sourceUrl={view.sourceUrl}
      title={view.title || t('current_audio')}
      initialStart={view.start}
      initialEnd={view.end}
      minRangeSeconds={MIN_SEGMENT_SECONDS}
      playingOverride={view.isPlaying}
      loadingOverlay={view.isRendering ? t('msg_key_shift_preview_rendering') : undefined}
      onReady={playback.attach}
      onDestroy={playback.release}
      onPlayingChange={playback.setPlaying}
      onTogglePlayback={playback.togglePlayback}
      onRangeChange={({ start, end, duration }) => lab.set({ trimStart: start, trimEnd: end, duration })}
      onLoadError={(message) => lab.set({ waveformFailed: message !== '' })}
      labels={{
        loading: t('music_processing'),
        loadFailed: t('err_wave_load_failed'),
        play: t('btn_play'),
        pause: t('btn_pause'),
        setStart: t('btn_set_trim_start'),
        start: t('btn_set_trim_start'),
        setEnd: t('btn_set_trim_end'),
        end: t('btn_set_trim_end'),
        undo: t('btn_undo_waveform'),
      }}
    />
  );
}
