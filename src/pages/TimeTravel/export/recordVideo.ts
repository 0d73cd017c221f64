const VIDEO_TYPES = [
  'video/mp4;codecs=h264,aac',
  'video/webm;codecs=vp9,opus',
  'video/webm;codecs=vp8,opus',
  'video/webm',
];
const BIT_RATES = { videoBitsPerSecond: 5_000_000, audioBitsPerSecond: 128_000 };
const TIME_SLICE_MS = 250;

/** Empty when the platform can record none of them. */
export const pickVideoRecorderMimeType = (): string =>
  VIDEO_TYPES.find((type) => window.MediaRecorder?.isTypeSupported(type)) ?? '';

/** Records the stream until `end` resolves. Rejects with `end`, when the recorder fails or ends early, and when aborted. */
export async function recordVideo(
  stream: MediaStream,
  mimeType: string,
  end: Promise<void>,
  signal: AbortSignal,
): Promise<Blob> {
  signal.throwIfAborted();
  const recorder = new MediaRecorder(stream, { mimeType, ...BIT_RATES });
  const chunks: Blob[] = [];
  recorder.ondataavailable = ({ data }) => chunks.push(data);
  const stop = () => {
    if (recorder.state !== 'inactive') recorder.stop();
  };
  let isComplete = false;
  const stopped = new Promise((resolve, reject) => {
    recorder.onstop = resolve;
    recorder.onerror = reject;
    end.then(() => {
      isComplete = true;
      stop();
    }, reject);
  });

  recorder.start(TIME_SLICE_MS);
  signal.addEventListener('abort', stop);
  try {
    await stopped;
  } finally {
    signal.removeEventListener('abort', stop);
    stop();
  }

  signal.throwIfAborted();
  const video = new Blob(chunks, { type: mimeType.split(';')[0] });
  if (!isComplete || video.size === 0) throw new Error('recording_incomplete');
  return video;
}
