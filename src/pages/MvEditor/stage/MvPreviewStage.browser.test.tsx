import { rendered } from '@testing/frames';
import { imitateIPhoneMedia } from '@testing/iPhoneMedia';
import { clip, clipTask, fade } from '@testing/mvEditor';
import { world } from '@testing/world';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, onTestFinished, test, vi } from 'vitest';
import { editorText } from '../editorApi';
import { MvPreviewStage } from './MvPreviewStage';
import { PREVIEW_BACKGROUND } from './shaders';
import type { MvPreviewStageProps } from './stageProps';

/**
 * Small, because WebGL may run in software. At this size, a 16:9 picture has a whole number of pixel rows.
 */
const SIZE_PX = 96;
/**
 * The allowed mean difference of a colour channel. Scaling noise stays under 3; a wrong transition differs by
 * 6 or more.
 */
const TOLERANCE = 4;

const tasks = [
  clipTask('a', { output_url: `${world.origin}/media/clips/city-1/landscape/5.webm` }),
  clipTask('b', { output_url: `${world.origin}/media/clips/sea-2/landscape/5.webm` }),
];

function pixelsOf(source: CanvasImageSource, scale = 1, ratio = 1): number[] {
  const context = new OffscreenCanvas(SIZE_PX, SIZE_PX).getContext('2d')!;
  context.fillStyle = PREVIEW_BACKGROUND;
  context.fillRect(0, 0, SIZE_PX, SIZE_PX);
  const [width, height] = [SIZE_PX * scale, (SIZE_PX * scale) / ratio];
  context.drawImage(source, (SIZE_PX - width) / 2, (SIZE_PX - height) / 2, width, height);
  return [...context.getImageData(0, 0, SIZE_PX, SIZE_PX).data].filter((_, index) => index % 4 !== 3);
}

const frameOf = (video: HTMLVideoElement, scale = 1) =>
  pixelsOf(video, scale, video.videoWidth / video.videoHeight);
const mean = (values: number[]) => values.reduce((sum, value) => sum + value, 0) / values.length;
const difference = (a: number[], b: number[]) => mean(a.map((value, index) => Math.abs(value - b[index]!)));

function showStage(time: number, fields: Partial<MvPreviewStageProps> = {}) {
  const box = document.body.appendChild(document.createElement('div'));
  box.style.cssText = `position: relative; width: ${SIZE_PX}px; height: ${SIZE_PX}px`;
  const drawn = { pixels: [] as number[], count: 0 };
  // The drawing buffer can be read only in the frame that drew it.
  const { drawElements } = WebGL2RenderingContext.prototype;
  const spy = vi.spyOn(WebGL2RenderingContext.prototype, 'drawElements');
  spy.mockImplementation(function (this: WebGL2RenderingContext, ...args) {
    drawElements.apply(this, args);
    drawn.pixels = pixelsOf(this.canvas);
    drawn.count += 1;
  });

  const props: MvPreviewStageProps = {
    aspectRatio: '16:9',
    timeline: [clip('a', 0, 4), clip('b', 4, 4, { track: 1 })],
    transitions: [],
    subtitles: [],
    tasks,
    storyboardDisplayUrls: {},
    playhead: time,
    playheadRef: { current: time },
    playing: false,
    scrubbing: false,
    selectedCueId: '',
    subtitleEditing: false,
    onHoldSubtitle: () => {},
    onSelectSubtitle: vi.fn(),
    onUpdateSubtitle: vi.fn(),
    onBufferingChange: vi.fn(),
    onPlaybackError: vi.fn(),
    ...fields,
  };
  const root = createRoot(box);
  const render = (changes: Partial<MvPreviewStageProps>) =>
    flushSync(() => root.render(<MvPreviewStage {...props} {...changes} />));
  render({});
  onTestFinished(() => {
    root.unmount();
    box.remove();
    spy.mockRestore();
  });

  const [first, second] = box.querySelectorAll('video');
  const hasFramesAt = (...times: number[]) =>
    expect
      .poll(() =>
        [first!, second!].map((video) => (video.readyState > 2 && !video.seeking ? video.currentTime : -1)),
      )
      .toEqual(times.map((seconds) => expect.closeTo(seconds)));
  return { box, props, drawn, render, hasFramesAt, first: first!, second: second! };
}

async function midTransition(type: MvPreviewStageProps['transitions'][number]['type']) {
  const stage = showStage(4.5, { transitions: [{ ...fade('a', 'b'), type }] });
  await stage.hasFramesAt(4 - 1 / 24, 0.5);
  await expect
    .poll(() => difference(frameOf(stage.first), frameOf(stage.second)))
    .toBeGreaterThan(5 * TOLERANCE);
  return stage;
}

test.each([
  { type: 'fade', scales: [1, 1], weightAt: () => 0.5 },
  { type: 'zoom', scales: [1.04, 0.94], weightAt: () => 0.5 },
  { type: 'wipe-left', scales: [1, 1], weightAt: (x: number) => Number(x < SIZE_PX / 2) },
] as const)('the middle of a $type', async ({ type, scales, weightAt }) => {
  const { drawn, first, second } = await midTransition(type);
  const expected = () => {
    const incoming = frameOf(second, scales[1]);
    return frameOf(first, scales[0]).map(
      (value, index) => value + (incoming[index]! - value) * weightAt(Math.floor(index / 3) % SIZE_PX),
    );
  };
  await expect.poll(() => difference(drawn.pixels, expected())).toBeLessThan(TOLERANCE);
});

test('the middle of a dissolve shows half the cells of each clip, unmixed', async () => {
  const { drawn, first, second } = await midTransition('dissolve');
  await vi.waitFor(() => {
    const [outgoing, incoming] = [frameOf(first), frameOf(second)];
    const weights = drawn.pixels.flatMap((value, index) => {
      const span = incoming[index]! - outgoing[index]!;
      return Math.abs(span) > 40 ? [(value - outgoing[index]!) / span] : [];
    });
    expect(mean(weights.map((weight) => Number(Math.abs(weight) < 0.25)))).toBeCloseTo(0.5, 1);
    expect(mean(weights.map((weight) => Number(Math.abs(weight - 1) < 0.25)))).toBeCloseTo(0.5, 1);
  });
});

test('does not draw while nothing changes, and draws again after a lost context', async () => {
  const { box, drawn, first, hasFramesAt } = showStage(1);
  const showsClip = () => expect.poll(() => difference(drawn.pixels, frameOf(first))).toBeLessThan(TOLERANCE);
  await hasFramesAt(1, 0);
  await showsClip();
  await vi.waitFor(async () => {
    const { count } = drawn;
    await rendered();
    expect(drawn.count).toBe(count);
  });

  const canvas = box.querySelector('canvas')!;
  const loss = canvas.getContext('webgl2')!.getExtension('WEBGL_lose_context')!;
  const lost = new Promise((resolve) => canvas.addEventListener('webglcontextlost', resolve));
  loss.loseContext();
  await lost;
  await rendered();
  drawn.pixels = [];
  loss.restoreContext();
  await showsClip();
});

test('shows that the download of a clip broke, and loads it again', async () => {
  const path = '/media/clips/city-1/landscape/6.webm';
  // The service generates a clip when it is first requested, which takes a while.
  await (await fetch(world.origin + path, { cache: 'no-store' })).blob();
  await world.addFault({ method: 'GET', path, status: 503 });
  onTestFinished(async () => void (await world.clearFaults()));
  const task = clipTask('a', { output_url: world.origin + path });
  const { box, first } = showStage(1, { timeline: [clip('a', 0, 4)], tasks: [task] });
  const notice = () => box.querySelector('[role="status"]')?.textContent;
  await expect.poll(notice).toBe(editorText('preview_play_failed'));
  await world.clearFaults();
  await expect.poll(() => first.currentTime, { timeout: 10_000 }).toBeCloseTo(1);
  await expect.poll(notice).toBeUndefined();
});

test("holds playback while a clip's copy is looked up, but not for a video that can't be decoded", async () => {
  const pending = clipTask('a', { preview_status: 'ready', preview_cache_pending: true });
  const { props, render } = showStage(1, { playing: true, tasks: [pending] });
  await expect.poll(() => props.onBufferingChange).toHaveBeenLastCalledWith(true);
  render({ tasks: [clipTask('a', { local_preview_url: URL.createObjectURL(new Blob(['no video'])) })] });
  await expect.poll(() => props.onBufferingChange).toHaveBeenLastCalledWith(false);
});

test('plays in Low Power Mode, in which an iPhone refuses even silent videos outside a tap', async () => {
  const tap = imitateIPhoneMedia();
  const { first, props, render, hasFramesAt } = showStage(1);
  await hasFramesAt(1, 0);
  tap(() => render({ playing: true }));
  await expect.poll(() => first.paused).toBe(false);
  expect(props.onPlaybackError).not.toHaveBeenCalled();
});

test.each([
  ['future data', { readyState: HTMLMediaElement.HAVE_CURRENT_DATA }],
  ['what is buffered', { buffered: { length: 0 } }],
])('plays although the browser tells of %s only while it plays', async (_, untold) => {
  const { first, render, hasFramesAt } = showStage(1);
  await hasFramesAt(1, 0);
  for (const [name, value] of Object.entries(untold)) Object.defineProperty(first, name, { value });
  render({ playing: true });
  await expect.poll(() => first.paused).toBe(false);
});

test("shows the shot's picture until its video has loaded", async () => {
  const path = '/media/clips/late-3/landscape/5.webm';
  await world.addFault({ path, held: true });
  const { box } = showStage(1, {
    tasks: [clipTask('a', { output_url: world.origin + path })],
    storyboardDisplayUrls: { a: `${world.origin}/media/images/late-3/landscape.png` },
  });
  const still = () => box.querySelector('img');
  await expect.poll(still).not.toBeNull();
  await world.letGo();
  await expect.poll(still).toBeNull();
});
