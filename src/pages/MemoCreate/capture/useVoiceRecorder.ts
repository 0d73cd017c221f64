import { useEffect, useRef, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useLatest } from '@/lib/react/useLatest';
import { readText, writeText } from '@/lib/storage/storedRecord';
import { type CaptureListener, queryMicrophonePermission, startVoiceCapture } from './voiceCapture';

const RATIONALE_KEY = 'vesaro_mic_rationale_v1';

const wasRationaleAccepted = () => readText(RATIONALE_KEY) === '1';

/**
 * Starts a recording: asks for the permission, with an explanation before the system's prompt, and captures.
 */
export function useVoiceRecorder(callbacks: Omit<CaptureListener, 'onElapsed'>) {
  const { t } = useTranslation('memo');
  const latest = useLatest(callbacks);
  const [elapsedMs, setElapsedMs] = useState<number | null>(null);
  const [isRationaleOpen, setRationaleOpen] = useState(false);
  /** The start that is in progress, or the recording that it led to. */
  const session = useRef<{ controller: AbortController; stop?: () => void } | null>(null);
  useEffect(() => () => session.current?.controller.abort(), []);

  async function begin(mayCapture: (signal: AbortSignal) => Promise<boolean>): Promise<void> {
    const controller = new AbortController();
    session.current = { controller };
    const stop =
      (await mayCapture(controller.signal)) &&
      (await startVoiceCapture(controller.signal, {
        onElapsed(ms) {
          if (ms === null) session.current = null;
          setElapsedMs(ms);
        },
        onComplete: (recording) => latest.current.onComplete(recording),
        onHidden: (recording) => latest.current.onHidden(recording),
        onError: (text) => latest.current.onError(text),
      }));
    session.current = stop ? { controller, stop } : null;
  }

  async function checkPermission(signal: AbortSignal): Promise<boolean> {
    const permission = await queryMicrophonePermission();
    if (signal.aborted) return false;
    if (permission === 'denied') {
      latest.current.onError(t('microphone_permission.denied'));
      return false;
    }
    // Android's web view answers "prompt" even when the app has the permission.
    if (permission === 'granted' || wasRationaleAccepted()) return true;
    setRationaleOpen(true);
    return false;
  }

  return {
    elapsedMs,
    isRationaleOpen,
    press(): void {
      if (session.current) session.current.stop?.();
      else void begin(checkPermission);
    },
    declineRationale: () => setRationaleOpen(false),
    acceptRationale(): void {
      writeText(RATIONALE_KEY, '1');
      setRationaleOpen(false);
      if (!session.current) void begin(async () => true);
    },
  };
}
