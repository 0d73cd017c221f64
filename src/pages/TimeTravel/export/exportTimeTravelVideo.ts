import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { saveFile } from '@/components/share/saveFile/saveFile';
import { wait, within, withTimeout } from '@/lib/async/timeLimit';
import { onPageLeave } from '@/lib/dom/wakeEvents';
import { pickVideoRecorderMimeType } from '@/lib/media/recorderType';
import { isNativeAndroid } from '@/platform/bridge';
import type { Travel } from '../travel';
import { captureFrame } from './frameCapture';
import { recordVideo } from './recordVideo';
import { type SoundMix, startSoundMix } from './soundMix';

/** Lets the last pose reach the recording. */
const TAIL_MS = 250;
/** How long a slow device may take for its last frame. */
const LONGEST_DELAY_MS = 5000;
/** During a phone call, no sound starts. */
const SOUND_START_LIMIT_MS = 10_000;
const VIDEO_BITS_PER_SECOND = 5_000_000;
/** Android's bridge transfers a file as one text, and phones run out of memory if that exceeds some 26 MB. */
const LARGEST_ANDROID_VIDEO_BITS = 8 * 16_000_000;
const UNSUPPORTED = '当前设备不支持视频导出';
const INTERRUPTED = '导出被中断了。请保持屏幕亮起、不要切换应用，然后重试';

/** A failure with a text of its own for the user. */
class ExportError extends Error {}

const failWith =
  (text: string) =>
  (cause: unknown): never => {
    throw new ExportError(text, { cause });
  };

const videoBitRate = (seconds: number): number =>
  isNativeAndroid()
    ? Math.min(VIDEO_BITS_PER_SECOND, LARGEST_ANDROID_VIDEO_BITS / seconds)
    : VIDEO_BITS_PER_SECOND;

async function recordFlight(
  travel: Travel,
  stage: HTMLCanvasElement,
  mimeType: string,
  signal: AbortSignal,
): Promise<Blob> {
  const { duration, ratio, sound } = travel.store.getState();
  const capture = captureFrame(stage, ratio);
  let mix: SoundMix | undefined;
  try {
    if (sound?.isReady) {
      mix = await withTimeout(SOUND_START_LIMIT_MS, signal, (limited) =>
        startSoundMix(sound.url, limited),
      ).catch(failWith('当前设备无法合流音频，请更换音频文件或浏览器'));
      for (const track of mix.tracks) capture.stream.addTrack(track);
    }
    const flight = within(duration * 1000 + LONGEST_DELAY_MS, travel.play(duration), () => {
      throw new ExportError(INTERRUPTED);
    });
    return await recordVideo(
      capture.stream,
      { mimeType, videoBitsPerSecond: videoBitRate(duration) },
      flight.then(() => wait(TAIL_MS)),
      signal,
    );
  } finally {
    travel.pause();
    capture.stop();
    mix?.stop();
  }
}

/** Runs `work` with the screen kept on, and aborts it when the page is hidden, which stops the frames. */
async function whileVisible<Result>(
  visit: AbortSignal,
  work: (signal: AbortSignal) => Promise<Result>,
): Promise<Result> {
  const controller = new AbortController();
  const leave = () => controller.abort(visit.reason);
  visit.addEventListener('abort', leave);
  const stopWatching = onPageLeave(() => controller.abort(new ExportError(INTERRUPTED)));
  // Not every browser has it, and it may be refused when the battery is low.
  const wakeLock = navigator.wakeLock?.request('screen').catch(() => null);
  try {
    return await work(controller.signal);
  } catch (error) {
    // Whatever fails after an interruption fails because of it.
    controller.signal.throwIfAborted();
    throw error;
  } finally {
    visit.removeEventListener('abort', leave);
    stopWatching();
    void wakeLock?.then((lock) => lock?.release());
  }
}

async function saveVideo(video: Blob): Promise<void> {
  const fileName = `vesaro-time-travel-${Date.now()}.${video.type === 'video/mp4' ? 'mp4' : 'webm'}`;
  await saveFile(video, fileName);
}

/** Flies the path once while recording the stage, and saves the video. Ending the visit saves nothing. */
export async function exportTimeTravelVideo(
  travel: Travel,
  stage: HTMLCanvasElement | null | undefined,
  visit: AbortSignal,
): Promise<void> {
  const { store } = travel;
  const { images, isExporting } = store.getState();
  if (images.length === 0 || isExporting) return;
  if (!stage?.captureStream) return store.setState({ message: UNSUPPORTED });
  const mimeType = pickVideoRecorderMimeType();
  if (!mimeType) return store.setState({ message: '当前设备没有可用的视频编码器' });

  travel.pause();
  store.setState({ isExporting: true, playhead: 0, message: '' });
  let message = '';
  try {
    const video = await whileVisible(visit, (signal) => recordFlight(travel, stage, mimeType, signal));
    await saveVideo(video).catch(failWith('视频已生成，但保存失败，请重试'));
  } catch (error) {
    message = error instanceof ExportError ? error.message : '视频导出失败，请重试';
    // Only the saving goes on after the visit.
    if (visit.aborted && error instanceof ExportError) showPassingTip(message);
  }
  store.setState({ isExporting: false, playhead: 0, message });
}
