import { useTranslation } from 'react-i18next';
import { PauseIcon, PlayIcon } from '@/components/media/mediaIcons';
import { clockTime } from '@/lib/media/clockTime';
import type { DiaryEntry } from '@/services/memo/model/diaryEntry';
import { useVoicePlayback } from './useVoicePlayback';
import './VaultEntryAudioBar.css';

export function VaultEntryAudioBar({ entry }: { entry: DiaryEntry }) {
  const { t } = useTranslation('memo');
  const { status, positionMs, toggle } = useVoicePlayback(entry);
  const durationMs = entry.durationMs ?? 0;
  const progress = durationMs > 0 ? Math.min(1, positionMs / durationMs) : 0;
  const isPlaying = status === 'playing';
  const icon = isPlaying ? <PauseIcon /> : <PlayIcon />;

  return (
    <div className="memo-audio">
      <div className="memo-audio-bar">
        <button
          type="button"
          className="memo-audio-toggle"
          aria-label={t(isPlaying ? 'vault.pause' : 'vault.play')}
          disabled={status === 'resolving'}
          onClick={toggle}
        >
          {status === 'resolving' ? <span className="memo-audio-spinner" /> : icon}
        </button>
        <div className="memo-audio-track">
          <div className="memo-audio-progress" style={{ transform: `scaleX(${progress})` }} />
        </div>
        <span className="memo-audio-time">
          {clockTime(positionMs / 1000)}
          {durationMs > 0 && ` / ${clockTime(durationMs / 1000)}`}
        </span>
        {entry.pendingSync && (
          <span className="memo-audio-unsynced" title={t('vault.pending_sync_title')}>
            {t('vault.pending_sync')}
          </span>
        )}
      </div>
      {(status === 'loadFailed' || status === 'playFailed') && (
        <p className="memo-audio-error" role="alert">
          {t(status === 'loadFailed' ? 'vault.audio_load_failed' : 'vault.audio_play_failed')}
        </p>
      )}
    </div>
  );
}
