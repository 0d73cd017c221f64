/*
 * Runs the waveform component in a real browser, with a test world that provides the songs,
 * records the requests and can make them fail. `show` mounts the component and returns its
 * callbacks with a function to render it again, as a parent with new props would. All tests share
 * one signed-in account. As the component does not expose its audio element, the playback tests
 * reach it through a spy on the native `play`.
 */
import { signInAsNewAccount, world } from '@testing/world';
import { createRoot } from 'react-dom/client';
import { MemoryRouter } from 'react-router';
import { beforeAll, expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { MvAudioWaveform, type MvAudioWaveformProps } from './MvAudioWaveform';

const PROXY = '/api/audio-lab/source-proxy';
/**
 * The name is part of the address, so each new name is a different song to the component.
 */
const tune = (name: string, seconds = 2) => `${world.origin}/media/tunes/${name}/${seconds}.wav`;
const downloads = async () =>
  (await world.calls()).filter(({ method, path }) => method === 'GET' && path.startsWith(PROXY)).length;

/**
 * `render` puts its props over the initial ones, not over those of the previous call, so a prop
 * such as `previewRange` has to be passed again to be kept.
 */
function show(initial: Partial<MvAudioWaveformProps>) {
  const container = document.body.appendChild(document.createElement('div'));
  const root = createRoot(container);
  const events = { onDuration: vi.fn(), onPlaybackChange: vi.fn() };
  const render = (props: Partial<MvAudioWaveformProps>) =>
    root.render(
      <MemoryRouter>
        <MvAudioWaveform audioUrl="" zoom={1} {...events} {...initial} {...props} />
      </MemoryRouter>,
    );
  onTestFinished(() => {
    root.unmount();
    container.remove();
  });
  render({});
  return { ...events, render };
}

beforeAll(async () => {
  await signInAsNewAccount();
});

test('downloads a song again only after four others have been shown', async () => {
  await world.forgetCalls();
  const { render, onDuration } = show({});
  const counts = [];
  for (const [index, name] of [...'abacdeab'].entries()) {
    render({ audioUrl: tune(name) });
    // The length is reported once for each song shown. Waiting for it keeps the next render from
    // aborting a download that is still running.
    await expect.poll(() => onDuration.mock.calls.length).toBe(index + 1);
    counts.push(await downloads());
  }
  // The second `a` is reused. So is the third, as only `c`, `d` and `e` came since. Before the
  // last `b`, however, `a`, `c`, `d` and `e` were shown, so it is downloaded again.
  expect(counts).toEqual([1, 2, 2, 3, 4, 5, 5, 6]);
  expect(onDuration).toHaveBeenLastCalledWith(2);
});

test('a refused download shows the error at once and reports no length', async () => {
  // The fault is meant for one request only, so a silent second attempt would get through and no
  // alert would appear.
  await world.addFault({ method: 'GET', path: PROXY, status: 403, times: 1 });
  const { onDuration } = show({ audioUrl: tune('refused') });
  await expect.element(page.getByRole('alert')).toHaveTextContent('音频波形加载失败');
  await expect.element(page.getByRole('button', { name: '播放' })).toBeDisabled();
  expect(onDuration).not.toHaveBeenCalled();
});

test('plays a range from its start and stops by itself; the pause switch stops a long one', async () => {
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play');
  onTestFinished(() => play.mockRestore());
  const { render, onPlaybackChange } = show({ audioUrl: tune('long', 200) });
  // The browser allows sound only after a user gesture.
  await page.getByText('需要裁剪').click({ position: { x: 1, y: 1 } });

  render({ previewRange: { startMs: 120_000, endMs: 120_200 } });
  // The range lasts only 0.2 seconds, so polling could miss the playing state. The test waits for
  // the end and then checks that the first call reported the start.
  await expect.poll(() => onPlaybackChange.mock.lastCall).toEqual([false]);
  expect(onPlaybackChange.mock.calls[0]).toEqual([true]);
  await expect
    .poll(() => (play.mock.contexts[0] as HTMLMediaElement).currentTime)
    .toBeGreaterThanOrEqual(120);

  // Playing on from the end of the range must not be limited by it.
  const audio = play.mock.contexts[0] as HTMLMediaElement;
  expect(audio.currentTime).toBeLessThan(121);
  await page.getByRole('button', { name: '播放' }).click();
  // This lies beyond the range's end at 120.2 seconds, so it is reached only if that limit is
  // gone.
  await expect.poll(() => audio.currentTime).toBeGreaterThan(120.5);
  expect(audio.paused).toBe(false);

  // Both renders get the same object, so only `previewPaused` changes between them.
  const previewRange = { startMs: 0, endMs: 190_000 };
  render({ previewRange });
  await expect.element(page.getByRole('button', { name: '暂停' })).toBeVisible();
  render({ previewRange, previewPaused: true });
  await expect.element(page.getByRole('button', { name: '播放' })).toBeVisible();
});

test('a range that is paused before its sound begins does not limit later playback', async () => {
  const play = vi.spyOn(HTMLMediaElement.prototype, 'play');
  onTestFinished(() => play.mockRestore());
  const { render } = show({ audioUrl: tune('paused', 20) });
  // Fails the first start as a browser does when a pause interrupts it; later calls reach the real
  // method.
  play.mockRejectedValueOnce(new DOMException('Interrupted by a pause.', 'AbortError'));
  render({ previewRange: { startMs: 5000, endMs: 5200 } });
  await expect.poll(() => play.mock.calls.length).toBe(1);
  await page.getByRole('button', { name: '播放' }).click();
  const audio = play.mock.contexts[0] as HTMLMediaElement;
  // A limit left over from the failed start would stop the sound at about 5.2 seconds.
  await expect.poll(() => audio.currentTime).toBeGreaterThan(5.5);
});
