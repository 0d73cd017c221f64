/*
 * Runs the waveform component in a real browser with audio from the test world. `show` mounts it
 * and collects every range that it reports, so the tests can compare both the fields and the
 * reports. The sign-in happens once for all tests, while each test mounts its own root, which is
 * removed afterwards.
 */
import { signInAsNewAccount, world } from '@testing/world';
import { createRoot, type Root } from 'react-dom/client';
import { afterEach, beforeAll, expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { AudioRangeWaveform, type AudioRangeWaveformProps } from './AudioRangeWaveform';
import type { AudioRange } from './range';

const labels = {
  loading: 'loading',
  loadFailed: 'load failed',
  play: 'play',
  pause: 'pause',
  setStart: 'set start',
  setEnd: 'set end',
  undo: 'undo',
  start: 'start',
  end: 'end',
};
const tune = (name: string, seconds: number) => `${world.origin}/media/tunes/${name}/${seconds}.wav`;

let root: Root | null = null;

/** Renders a waveform and returns the ranges that it reports. */
function show(props: Partial<AudioRangeWaveformProps>) {
  const ranges: AudioRange[] = [];
  const place = document.body.appendChild(document.createElement('div'));
  // Fixed, because the pinch test puts its fingers as far as 340 px from the left edge.
  place.style.width = '360px';
  root = createRoot(place);
  // `more` holds for this one render; the next call starts again from `props`.
  const render = (more: Partial<AudioRangeWaveformProps> = {}) =>
    root?.render(
      <AudioRangeWaveform
        title="Song"
        sourceUrl={tune('a', 20)}
        labels={labels}
        onRangeChange={(range) => ranges.push(range)}
        {...props}
        {...more}
      />,
    );
  render();
  return { ranges, render };
}

const edge = (name: string) => page.getByLabelText(name, { exact: true });
const button = (name: string) => page.getByRole('button', { name, exact: true });

beforeAll(async () => {
  await signInAsNewAccount();
});
afterEach(() => {
  // Unmounting first lets the component end its session while its elements are still in the page.
  root?.unmount();
  document.body.replaceChildren();
});

test('a range stays inside the audio, keeps its minimum length, and can be undone', async () => {
  const { ranges } = show({ initialStart: 18, minRangeSeconds: 3 });
  await expect.element(edge('start')).toBeEnabled();
  // The start of 18 leaves only 2 of the 3 required seconds, so it moves back to 17; without an
  // initial end, the range reaches to 20.
  expect(ranges).toEqual([{ start: 17, end: 20, duration: 20 }]);
  await userEvent.fill(edge('start'), '4');
  // While "12" is typed, the "1" must not be taken for the end.
  await userEvent.tripleClick(edge('end'));
  await userEvent.keyboard('12{Enter}');
  expect(ranges.at(-1)).toEqual({ start: 4, end: 12, duration: 20 });
  await userEvent.fill(edge('end'), '2');
  await userEvent.keyboard('{Enter}');
  // An end of 2 lies before the start of 4, so the end becomes 4 + 3 = 7 and the start stays.
  expect(ranges.at(-1)).toEqual({ start: 4, end: 7, duration: 20 });
  await button('undo').click();
  await button('undo').click();
  // The ends 7 and 12 are taken back one by one, which leaves the range from after the first edit.
  expect(ranges.at(-1)).toEqual({ start: 4, end: 20, duration: 20 });
  await button('undo').click();
  expect(ranges.at(-1)).toEqual({ start: 17, end: 20, duration: 20 });
  await expect.element(button('undo')).toBeDisabled();
});

test('a field shows the range again after typing that changed nothing', async () => {
  const { render } = show({ initialStart: 2 });
  await expect.element(edge('start')).toBeEnabled();
  await edge('start').click();
  // The text is "2" again when Tab leaves the field, so only the blur clears the typed text. If it
  // stayed, it would hide the 6 that comes next.
  await userEvent.keyboard('{End}1{Backspace}{Tab}');
  render({ initialStart: 6 });
  await expect.element(edge('start')).toHaveValue(6);
});

test('a range that the caller sets while the audio loads is the first one shown', async () => {
  // Holds the audio's answer back until `letGo`, so the new range surely arrives during loading.
  await world.addFault({ path: '/api/audio-lab/source-proxy', held: true, times: 1 });
  const { ranges, render } = show({ sourceUrl: tune('d', 20), loadingOverlay: 'rendering' });
  await expect.element(page.getByRole('status')).toHaveTextContent(/loading\s*rendering/);
  render({ sourceUrl: tune('d', 20), initialStart: 5, initialEnd: 9 });
  await world.letGo();
  await expect.element(edge('start')).toBeEnabled();
  // One report only: the default range of 0 to 20 must never have been announced.
  expect(ranges).toEqual([{ start: 5, end: 9, duration: 20 }]);
});

test('playing stops at the end of the range and returns to its start', async () => {
  const times: number[] = [];
  show({ initialStart: 2, initialEnd: 3, onCurrentTimeChange: (seconds) => times.push(seconds) });
  await expect.element(button('play')).toBeEnabled();
  await button('play').click();
  await expect.element(button('pause')).toBeVisible();
  await expect.element(button('play')).toBeVisible();
  await vi.waitFor(() => expect(times.at(-1)).toBeCloseTo(2, 1));
  // Playback stops at the first time update at or after 3, so it may run slightly over.
  expect(Math.max(...times)).toBeLessThan(3.3);
});

test('two fingers zoom in, and an undo shows the whole audio again', async () => {
  // Replaced in `onReady`, as the display doesn't exist before.
  let scrollWidth = () => 0;
  show({
    sourceUrl: tune('b', 30),
    onReady: (display) => (scrollWidth = () => display.getWrapper().scrollWidth),
  });
  await expect.element(button('play')).toBeEnabled();
  const area = document.querySelector('.range-waveform-display')!;
  const whole = scrollWidth();
  expect(whole).toBe(area.clientWidth);
  const box = area.getBoundingClientRect();
  const finger = (type: string, pointerId: number, x: number) =>
    area.dispatchEvent(
      new PointerEvent(type, {
        pointerId,
        pointerType: 'touch',
        clientX: box.left + x,
        clientY: box.top + 40,
        bubbles: true,
      }),
    );
  finger('pointerdown', 1, 140);
  finger('pointerdown', 2, 180);
  finger('pointermove', 2, 340);
  finger('pointerup', 2, 340);
  finger('pointerup', 1, 140);
  // The fingers go from 40 px apart to 200 px, which is five times the zoom. No frame passes
  // between the gesture and this check, so the end of the pinch must already have applied it.
  expect(scrollWidth() / whole).toBeCloseTo(5, 0);
  await button('undo').click();
  await vi.waitFor(() => expect(scrollWidth()).toBe(whole));
});

test("audio that can't be loaded shows an error instead of the controls; another source works", async () => {
  const onLoadError = vi.fn();
  const { render } = show({ sourceUrl: 'https://elsewhere.test/none.mp3', onLoadError });
  await expect.element(page.getByRole('alert')).toHaveTextContent('load failed');
  expect(onLoadError).toHaveBeenLastCalledWith('load failed');
  expect(document.querySelector('.range-waveform-area')).toBeVisible();
  // The request succeeds here, but its body can't be played, so this failure comes later than a
  // refused request.
  const audio = { path: '/api/audio-lab/source-proxy', status: 200, body: 'no audio', times: 1 };
  await world.addFault(audio);
  onLoadError.mockClear();
  render({ sourceUrl: tune('e', 5) });
  // The empty message marks the start of the new load and clears the earlier error.
  await vi.waitFor(() => expect(onLoadError.mock.calls).toEqual([[''], ['load failed']]));
  render({ sourceUrl: tune('c', 5) });
  await expect.element(button('play')).toBeEnabled();
});
