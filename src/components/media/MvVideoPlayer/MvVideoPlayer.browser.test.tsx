import { rendered } from '@testing/frames';
import { imitateIPhoneMedia } from '@testing/iPhoneMedia';
import { signInAsNewAccount, world } from '@testing/world';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { takeAudioFocus } from '@/lib/media/audioFocus';
import { MvVideoPlayer, type MvVideoPlayerProps } from './MvVideoPlayer';

const clip = `${world.origin}/media/clip.webm`;
const pauseMusic = vi.fn();
let root: Root | null = null;

function show(props: Partial<MvVideoPlayerProps> = {}) {
  const place = document.body.appendChild(document.createElement('div'));
  place.style.width = '360px';
  root ??= createRoot(place);
  root.render(<MvVideoPlayer src={clip} title="夜航" aspectRatio="16:9" {...props} />);
}

const box = () => document.querySelector<HTMLElement>('.mv-video-player')!;
const video = () => document.querySelector('video')!;
const stage = () => page.getByRole('button').first();
const progress = () => page.getByRole('slider', { name: '播放进度' });
const dispatch = (target: Element | Window, type: string) =>
  target.dispatchEvent(new PointerEvent(type, { bubbles: true }));

beforeAll(async () => {
  await signInAsNewAccount();
});
afterEach(() => {
  root?.unmount();
  root = null;
  document.body.replaceChildren();
  pauseMusic.mockClear();
  vi.useRealTimers();
});

test('a tap plays and pauses the video, and the music stops for it', async () => {
  takeAudioFocus({ pause: pauseMusic });
  show();
  await expect.element(progress()).toBeEnabled();
  expect(box().style.aspectRatio).toBe('16 / 9');
  await userEvent.click(stage());
  await vi.waitFor(() => expect(video().paused).toBe(false));
  await expect.element(stage()).toHaveAccessibleName('暂停');
  expect(pauseMusic).toHaveBeenCalledOnce();
  await userEvent.click(stage());
  await expect.element(stage()).toHaveAccessibleName('播放');

  await userEvent.click(stage());
  await vi.waitFor(() => expect(video().paused).toBe(false));
  expect(pauseMusic).toHaveBeenCalledOnce();
  window.dispatchEvent(new Event('pagehide'));
  await vi.waitFor(() => expect(video().paused).toBe(true));
});

test('on an iPhone, the first frame shows before a tap', async () => {
  imitateIPhoneMedia();
  show();
  await expect.poll(() => video().style.opacity).toBe('1');
});

test('the controls fade while the video plays, but not under a finger', async () => {
  show();
  await expect.element(progress()).toBeEnabled();
  video().loop = true;
  await video().play();
  await vi.waitFor(() => expect(box().className).toContain('is-playing'));
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const isShownAfter = async (ms: number) => {
    await rendered();
    vi.advanceTimersByTime(ms);
    await rendered();
    return box().className.includes('controls-visible');
  };
  dispatch(progress().element(), 'pointerdown');
  expect(await isShownAfter(10_000)).toBe(true);
  dispatch(window, 'pointerup');
  expect(await isShownAfter(2500)).toBe(true);
  expect(await isShownAfter(200)).toBe(false);
  dispatch(box(), 'pointermove');
  expect(await isShownAfter(0)).toBe(true);
  video().pause();
  expect(await isShownAfter(10_000)).toBe(true);
});

test('the slider seeks the video, and another source starts at the beginning', async () => {
  show();
  await expect.element(progress()).toBeEnabled();
  await userEvent.fill(progress(), '1.5');
  await vi.waitFor(() => expect(video().currentTime).toBeCloseTo(1.5));
  await expect
    .element(progress())
    .toHaveAttribute('aria-valuetext', expect.stringMatching(/^0:01 \/ 0:0\d$/));
  show({ src: `${clip}?2` });
  await expect
    .element(progress())
    .toHaveAttribute('aria-valuetext', expect.stringMatching(/^0:00 \/ 0:0\d$/));
});

test.each([{ src: `${clip}?other` }, { autoPlay: true }])('%o resets the player for good', async (change) => {
  show({ allowFullscreen: true });
  await expect.element(progress()).toBeEnabled();
  await userEvent.fill(progress(), '1.5');
  await userEvent.click(page.getByRole('button', { name: '全屏' }));
  show({ allowFullscreen: true, ...change });
  await expect.element(page.getByRole('button', { name: '全屏' })).toBeInTheDocument();
  show({ allowFullscreen: true });
  await rendered();
  await expect.element(progress()).toBeEnabled();
  await expect.poll(() => video().currentTime).toBe(0);
  expect(box().className).not.toContain('is-standalone-fullscreen');
});

test('a video that fails says so, and a tap tries it again', async () => {
  await world.addFault({ path: '/media/clip.webm', status: 404 });
  show({ src: `${clip}?broken` });
  await expect.element(page.getByRole('alert')).toHaveTextContent('视频播放失败，请稍后重试');
  await expect.element(progress()).toBeDisabled();
  await world.clearFaults();
  await userEvent.click(stage(), { position: { x: 20, y: 20 } });
  await vi.waitFor(() => expect(video().paused).toBe(false));
  expect(page.getByRole('alert').query()).toBeNull();
});

test('the player fills the window until Escape, or leaves that to its caller', async () => {
  document.body.style.overflow = 'auto';
  show({ allowFullscreen: true });
  await userEvent.click(page.getByRole('button', { name: '全屏' }));
  await expect.element(page.getByRole('button', { name: '缩小' })).toBeVisible();
  expect(document.body.className).toBe('mv-video-standalone-active');
  expect(document.body.style.overflow).toBe('hidden');
  expect(box().getBoundingClientRect()).toMatchObject({ x: 0, y: 0, height: window.innerHeight });
  await userEvent.keyboard('{Escape}');
  await expect.element(page.getByRole('button', { name: '全屏' })).toBeVisible();
  expect([document.body.className, document.body.style.overflow]).toEqual(['', 'auto']);

  const onRequestFullscreen = vi.fn();
  show({ onRequestFullscreen });
  await userEvent.click(page.getByRole('button', { name: '全屏' }));
  expect(onRequestFullscreen).toHaveBeenCalledOnce();
  expect(box().className).not.toContain('is-standalone-fullscreen');
});
