const AUDIO_BITS_PER_SECOND = 128_000;
const TIME_SLICE_MS = 250;

/** Records the stream until `end` resolves. Rejects with `end`, when the recorder fails or ends early, and when aborted. */
export async function recordVideo(
  stream: MediaStream,
  format: { mimeType: string; videoBitsPerSecond: number },
  end: Promise<void>,
  signal: AbortSignal,
): Promise<Blob> {
  signal.throwIfAborted();
  const recorder = new MediaRecorder(stream, { ...format, audioBitsPerSecond: AUDIO_BITS_PER_SECOND });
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
  const video = new Blob(chunks, { type: format.mimeType.split(';')[0] });
  if (!isComplete || video.size === 0) throw new Error('recording_incomplete');
  return video;
}
