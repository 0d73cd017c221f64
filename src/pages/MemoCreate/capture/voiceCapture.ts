import { onPageLeave } from '@/lib/dom/wakeEvents';
import { takeAudioFocus } from '@/lib/media/audioFocus';
import { pickRecorderMimeType } from '@/lib/media/recorderType';
import { VOICE_BITRATE } from '@/services/memo/model/diaryEntry';

export interface VoiceRecording {
  blob: Blob;
  mimeType: string;
  durationMs: number;
}

export const VOICE_MAX_DURATION_MS = 180_000;
const VOICE_TICK_MS = 100;
const TIME_SLICE_MS = 250;

const REFUSAL_TEXTS: Record<string, string> = {
  NotAllowedError: '请在系统设置中允许使用麦克风',
  NotFoundError: '未检测到可用麦克风',
  NotReadableError: '麦克风被其他应用占用',
};

export interface CaptureListener {
  /** From 0 at the start, on every tick; null once the recording has ended. */
  onElapsed(elapsedMs: number | null): void;
  onComplete(recording: VoiceRecording): void;
  /** The page was hidden, and a phone may kill it: what has been recorded so far. The recording goes on. */
  onHidden(recording: VoiceRecording): void;
  onError(text: string): void;
}

export async function queryMicrophonePermission(): Promise<PermissionState | 'unknown'> {
  try {
    return (await navigator.permissions.query({ name: 'microphone' })).state;
  } catch {
    return 'unknown';
  }
}

/** Returns the stream, or the reason to show why there is none. */
async function openMicrophone(): Promise<MediaStream | string> {
  if (!navigator.mediaDevices?.getUserMedia) {
    const isSecure = window.isSecureContext || ['localhost', '127.0.0.1'].includes(location.hostname);
    return isSecure ? '当前浏览器不支持录音' : '需要在 HTTPS 或封装 APP 内才能录音';
  }
  return navigator.mediaDevices
    .getUserMedia({ audio: true })
    .catch((error: Error) => REFUSAL_TEXTS[error.name] ?? '无法访问麦克风');
}

function createRecorder(stream: MediaStream, mimeType: string): MediaRecorder | null {
  for (const options of [{ mimeType, audioBitsPerSecond: VOICE_BITRATE }, undefined]) {
    try {
      return new MediaRecorder(stream, options);
    } catch {
      // Some web views refuse options that they claim to support.
    }
  }
  return null;
}

function releaseMicrophone(stream: MediaStream): void {
  for (const track of stream.getTracks()) track.stop();
}

function record(stream: MediaStream, signal: AbortSignal, listener: CaptureListener): (() => void) | null {
  const fail = (text: string) => {
    releaseMicrophone(stream);
    listener.onError(text);
    return null;
  };
  const pickedType = pickRecorderMimeType();
  const recorder = createRecorder(stream, pickedType);
  if (!recorder) return fail('无法启动录音引擎');
  try {
    recorder.start(TIME_SLICE_MS);
  } catch {
    return fail('无法启动录音');
  }

  const chunks: Blob[] = [];
  const startedAt = Date.now();
  const elapsedMs = () => Math.min(VOICE_MAX_DURATION_MS, Date.now() - startedAt);
  const recorded = (): VoiceRecording => {
    const mimeType = recorder.mimeType || pickedType || 'audio/webm';
    return { blob: new Blob(chunks, { type: mimeType }), mimeType, durationMs: elapsedMs() };
  };
  const stop = () => {
    if (recorder.state !== 'inactive') recorder.stop();
  };
  const ignorePageLeave = onPageLeave(() => {
    const recording = recorded();
    if (recording.blob.size > 0) listener.onHidden(recording);
  });
  const returnFocus = takeAudioFocus({ pause: stop });
  const tick = setInterval(() => {
    listener.onElapsed(elapsedMs());
    if (elapsedMs() >= VOICE_MAX_DURATION_MS) stop();
  }, VOICE_TICK_MS);
  const release = () => {
    signal.removeEventListener('abort', release);
    clearInterval(tick);
    ignorePageLeave();
    returnFocus();
    stop();
    releaseMicrophone(stream);
  };
  const listen = <Type extends keyof MediaRecorderEventMap>(
    type: Type,
    handle: (event: MediaRecorderEventMap[Type]) => void,
  ) => recorder.addEventListener(type, handle, { signal });

  signal.addEventListener('abort', release);
  listen('dataavailable', ({ data }) => chunks.push(data));
  listen('error', () => {
    listener.onError('录音过程中发生异常');
    stop();
  });
  listen('stop', () => {
    const recording = recorded();
    chunks.length = 0;
    release();
    listener.onElapsed(null);
    if (recording.blob.size > 0) listener.onComplete(recording);
    else listener.onError('录音失败，请重试');
  });
  listener.onElapsed(0);
  return stop;
}

/**
 * Records from the microphone. Resolves to the function that ends the recording, or to null if none has
 * started. Aborting frees the microphone and drops the recording without a message, even during the
 * system's prompt.
 */
export async function startVoiceCapture(
  signal: AbortSignal,
  listener: CaptureListener,
): Promise<(() => void) | null> {
  const microphone = await openMicrophone();
  if (typeof microphone === 'string') {
    if (!signal.aborted) listener.onError(microphone);
    return null;
  }
  if (!signal.aborted) return record(microphone, signal, listener);
  releaseMicrophone(microphone);
  return null;
}
