import { imitateIPhoneMedia } from '@testing/iPhoneMedia';
import { world } from '@testing/world';
import { afterEach, expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { createTravel } from '../travel';
import { exportTimeTravelVideo } from './exportTimeTravelVideo';

afterEach(() => {
  vi.restoreAllMocks();
  vi.unstubAllGlobals();
});

const failures: [string, string, () => void][] = [
  [
    'no encoder',
    '当前设备没有可用的视频编码器',
    () => vi.spyOn(MediaRecorder, 'isTypeSupported').mockReturnValue(false),
  ],
  [
    'a recorder that fails midway',
    '视频导出失败，请重试',
    () =>
      vi.spyOn(MediaRecorder.prototype, 'start').mockImplementation(function (this: MediaRecorder) {
        queueMicrotask(() => this.dispatchEvent(new Event('error')));
      }),
  ],
];

function prepare() {
  const travel = createTravel();
  travel.store.setState({ images: [{ img: new Image(), maskCanvas: null, bbox: null, params: {} }] });
  const stage = Object.assign(document.createElement('canvas'), { width: 32, height: 32 });
  const visit = new AbortController();
  const captures = vi.spyOn(HTMLCanvasElement.prototype, 'captureStream');
  const downloads = vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {});
  return {
    store: travel.store,
    visit,
    run: () => exportTimeTravelVideo(travel, stage, visit.signal),
    outcome: () => ({
      ...travel.store.getState(),
      downloads: downloads.mock.calls.length,
      isCapturing: captures.mock.results.some(({ value }) => value.active),
    }),
  };
}

const tune = () => ({ name: 'tune', url: `${world.origin}/media/tunes/song/4.wav`, isReady: true });
const CANNOT_MIX = '当前设备无法合流音频，请更换音频文件或浏览器';
const AT_REST = { isExporting: false, isPlaying: false, playhead: 0, downloads: 0, isCapturing: false };

test.each(failures)('%s ends the export with a message', async (_, message, breakIt) => {
  const { run, outcome } = prepare();
  breakIt();
  await run();
  expect(outcome()).toMatchObject({ ...AT_REST, message });
});

test.each([
  [3, 5_000_000],
  [60, 2_200_000],
])("a flight of %i s stays small enough for Android's bridge", async (duration, atMost) => {
  vi.stubGlobal('androidBridge', {});
  const { store, run } = prepare();
  store.setState({ duration });
  let bitRate = 0;
  vi.spyOn(MediaRecorder.prototype, 'start').mockImplementation(function (this: MediaRecorder) {
    bitRate = this.videoBitsPerSecond;
    queueMicrotask(() => this.dispatchEvent(new Event('error')));
  });
  await run();
  expect(bitRate).toBeLessThanOrEqual(atMost);
  expect(bitRate).toBeGreaterThan(atMost * 0.9);
});

test('a sound that does not play ends the export with its own message', async () => {
  const { store, run, outcome } = prepare();
  store.setState({ sound: { name: 'noise', url: URL.createObjectURL(new Blob(['noise'])), isReady: true } });
  await run();
  expect(outcome()).toMatchObject({ ...AT_REST, message: CANNOT_MIX });
});

test('an iPhone plays the sound, though it allows that only within the tap', async () => {
  const tap = imitateIPhoneMedia();
  const { store, visit, run } = prepare();
  store.setState({ sound: tune() });
  let running!: Promise<void>;
  tap(() => {
    running = run();
  });
  // The flight starts together with the sound.
  await expect.poll(() => store.getState().playhead).toBeGreaterThan(0);
  visit.abort();
  await running;
});

test('a sound that a phone call holds back ends the export, and never starts', async () => {
  const { store, run, outcome } = prepare();
  const closing = vi.spyOn(AudioContext.prototype, 'close');
  vi.spyOn(AudioContext.prototype, 'resume').mockReturnValue(new Promise(() => {}));
  store.setState({ sound: tune() });
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const running = run();
  vi.advanceTimersByTime(10_000);
  vi.useRealTimers();
  await running;
  expect(outcome()).toMatchObject({ ...AT_REST, message: CANNOT_MIX });
  expect(closing).toHaveBeenCalled();
});

test.each([false, true])(
  'hiding the page ends the export with an explanation (with a sound: %s)',
  async (hasSound) => {
    const { store, run, outcome } = prepare();
    if (hasSound) store.setState({ sound: tune() });
    store.setState({ message: '上次导出失败了' });
    const running = run();
    expect(store.getState().message).toBe('');
    // A sound is still starting by now.
    if (!hasSound) await expect.poll(() => store.getState().playhead).toBeGreaterThan(0);
    vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
    document.dispatchEvent(new Event('visibilitychange'));
    await running;
    expect(outcome()).toMatchObject({ ...AT_REST, message: expect.stringContaining('中断') });
  },
);

test('a video whose picture has stood still is not saved', async () => {
  const { run, outcome } = prepare();
  vi.spyOn(window, 'requestAnimationFrame').mockReturnValue(0);
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const running = run();
  vi.advanceTimersByTime(60_000);
  vi.useRealTimers();
  await running;
  expect(outcome()).toMatchObject({ ...AT_REST, message: expect.stringContaining('中断') });
});

test('leaving ends the export and saves nothing', async () => {
  const { store, visit, run, outcome } = prepare();
  const running = run();
  await expect.poll(() => store.getState().playhead).toBeGreaterThan(0);
  visit.abort();
  await running;
  expect(outcome()).toMatchObject(AT_REST);
});

test('a video that could not be saved is told about after the user has left, too', async () => {
  const { store, visit, run } = prepare();
  store.setState({ duration: 0.1 });
  const { start } = MediaRecorder.prototype;
  vi.spyOn(MediaRecorder.prototype, 'start').mockImplementation(function (this: MediaRecorder) {
    start.call(this);
    this.dispatchEvent(Object.assign(new Event('dataavailable'), { data: new Blob(['a frame']) }));
  });
  vi.spyOn(HTMLAnchorElement.prototype, 'click').mockImplementation(() => {
    visit.abort();
    throw new Error('The storage is full.');
  });
  await run();
  await expect.element(page.getByText('视频已生成，但保存失败，请重试')).toBeVisible();
});
