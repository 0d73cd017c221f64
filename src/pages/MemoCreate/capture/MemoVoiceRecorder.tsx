import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { MemoIcon } from '@/features/memo/MemoIcon';
import { openLayer } from '@/lib/dom/layers';
import { clockTime } from '@/lib/media/clockTime';
import { useLatest } from '@/lib/react/useLatest';
import { MemoCard } from '../dialogs/MemoCard';
import { CaptureButton } from './CaptureButton';
import { useVoiceRecorder } from './useVoiceRecorder';
import { VOICE_MAX_DURATION_MS, type VoiceRecording } from './voiceCapture';
import './MemoVoiceRecorder.css';

interface MemoVoiceRecorderProps {
  /** Hides the button; a running recording continues. */
  hidden: boolean;
  onComplete(recording: VoiceRecording): void;
  onHidden(recording: VoiceRecording): void;
  onStateChange(state: 'recording' | 'idle'): void;
  onError(text: string): void;
}

const RING = { cx: 38, cy: 38, r: 35 };

function Countdown({ elapsedMs }: { elapsedMs: number }) {
  return (
    <>
      <svg className="memo-recorder-ring" viewBox="0 0 76 76" aria-hidden="true">
        <circle {...RING} />
        <circle
          {...RING}
          pathLength={1}
          strokeDasharray={1}
          strokeDashoffset={1 - elapsedMs / VOICE_MAX_DURATION_MS}
        />
      </svg>
      <span className="memo-recorder-stop" />
      <span className="memo-recorder-time">
        {clockTime(Math.ceil((VOICE_MAX_DURATION_MS - elapsedMs) / 1000))}
      </span>
    </>
  );
}

export function MemoVoiceRecorder({ hidden, onStateChange, ...callbacks }: MemoVoiceRecorderProps) {
  const { t } = useTranslation('memo');
  const { elapsedMs, isRationaleOpen, press, acceptRationale, declineRationale } =
    useVoiceRecorder(callbacks);
  const isRecording = elapsedMs !== null;
  const latest = useLatest({ press, onStateChange });
  useEffect(() => latest.current.onStateChange(isRecording ? 'recording' : 'idle'), [isRecording, latest]);

  // Going back would lose the recording, so it ends the recording instead. In an effect, like that of the
  // naming dialog, which takes over from here.
  useEffect(() => {
    if (isRecording) return openLayer({ onClose: () => latest.current.press() });
  }, [isRecording, latest]);

  return (
    <>
      <CaptureButton
        hidden={hidden}
        aria-label={isRecording ? '停止并保存' : '开始录音'}
        data-recording={isRecording}
        onClick={press}
      >
        {isRecording ? <Countdown elapsedMs={elapsedMs} /> : <MemoIcon name="microphone" size={28} />}
      </CaptureButton>
      {isRationaleOpen && (
        <MemoCard
          icon="microphone"
          title={t('microphone_permission.title')}
          paragraphs={[t('microphone_permission.purpose')]}
          note={t('microphone_permission.scope')}
          cancelText={t('microphone_permission.cancel')}
          okText={t('microphone_permission.continue')}
          onOk={acceptRationale}
          onClose={declineRationale}
        />
      )}
    </>
  );
}
