/*
 * Drives the canvas gestures against a real mixer, with plain objects for events and a fixed box
 * for the canvas. The box is 400 by 240 at the origin, so client coordinates equal canvas pixels.
 * Each test reads the result back from the mixer's state.
 */
import { allHealthy } from '@testing/capabilities';
import { tone } from '@testing/sound';
import { afterEach, beforeEach, expect, it } from 'vitest';
import { envelopeValueAt } from '@/services/music/model/gain';
import { DEFAULT_ENVELOPE } from '../model/envelope';
import { restoreStemTrack } from '../model/track';
import { openStemMixer, type StemMixer } from '../store/stemMixer';
import { createCanvasGestures } from './gestures';

let mixer: StemMixer;
let gestures: ReturnType<typeof createCanvasGestures>;

const at = (clientX: number, clientY: number, pointerId = 1) => ({ clientX, clientY, pointerId });
const envelope = () => mixer.get().tracks[0]!.volumeEnvelope;

function drag(from: [number, number], to: [number, number]): void {
  gestures.down(at(...from));
  gestures.move(at(...to));
  gestures.up(at(...to));
}

beforeEach(() => {
  localStorage.clear();
  mixer = openStemMixer({ userId: null, capabilities: allHealthy });
  // The tracks last 1 and 2 seconds, so the selected first one covers half of the timeline, or 200
  // px without zoom.
  const tracks = [1, 2].map((seconds) => ({
    ...restoreStemTrack({ id: `${seconds}s` }, 0, 1),
    buffer: tone(440, seconds),
  }));
  mixer.set({ tracks, selectedTrackId: '1s' });
  gestures = createCanvasGestures(mixer, () => ({ left: 0, top: 0, width: 400, height: 240 }));
});
afterEach(() => mixer.dispose());

it('seeks by a tap, but not by a cancelled one', () => {
  // Moving 4 px stays under the drag threshold of 5, so this is still a tap, at 100 / 400 = 0.25.
  // The cancelled press at 300 would have given 0.75.
  drag([100, 50], [100, 54]);
  gestures.down(at(300, 50));
  gestures.cancel(at(300, 50));
  expect(mixer.get()).toMatchObject({ playhead: 0.25, undoStack: [] });
});

it('paints by a diagonal drag within the track, as one step to undo', () => {
  // At x = 300 the stroke is at 0.75 of the timeline, beyond the track's end at 0.5, so even the
  // envelope's identity is kept.
  drag([300, 100], [300, 20]);
  expect(envelope()).toBe(DEFAULT_ENVELOPE);
  drag([20, 100], [100, 20]);
  // x = 100 is 0.25 of the timeline and thus 0.5 of the track, which rounds to sample 100 of 0 to
  // 199. The stroke starts at x = 20, which is sample 20.
  expect(envelopeValueAt(envelope(), 100 / 199)).toBe(4);
  // However quick the stroke is, it rises without gaps.
  const rise = envelope().slice(20, 100);
  expect(rise).toEqual(rise.toSorted((a, b) => a.v - b.v));
  mixer.edits.handleUndo();
  expect(mixer.get().tracks[0]).toMatchObject({ volumeEnvelope: DEFAULT_ENVELOPE, buffer: { duration: 1 } });
});

it('pans by a sideways drag and by the thumb of the zoom bar', () => {
  mixer.set({ zoom: 4 });
  // Dragging 200 px to the left is half the canvas, and at zoom 4 that moves the view by 0.5 / 4 =
  // 0.125.
  drag([300, 100], [100, 110]);
  expect(mixer.get().viewStart).toBe(0.125);
  // The thumb now spans 50 to 150, so x = 60 grabs it. Dragging far past the right edge stops at 1
  // - 1/4 = 0.75.
  drag([60, 235], [900, 235]);
  expect(mixer.get().viewStart).toBe(0.75);
});

it('zooms by the wheel around the pointer', () => {
  gestures.wheel({ clientX: 300, deltaY: -1 });
  const { zoom, viewStart } = mixer.get();
  expect([zoom, viewStart + 0.75 / zoom]).toEqual([1.15, expect.closeTo(0.75)]);
});

it.each([
  [
    'sideways',
    at(250, 100, 2),
    at(450, 100, 2),
    { zoom: 3, viewStart: expect.closeTo(1 / 3), waveHeightScale: 1 },
  ],
  ['vertical', at(150, 140, 2), at(150, 230, 2), { zoom: 1, waveHeightScale: 2 }],
])('zooms by a %s pinch, whose last finger then does nothing', (_name, start, end, view) => {
  // Sideways, the spread grows from 100 to 300 px around x = 200, so the zoom is 3 and the view
  // starts at 0.5 - 0.5 / 3. Vertically it grows from 40 to 130 px, and the ratio of 3.25 is
  // capped at 2.
  gestures.down(at(150, 100));
  gestures.down(start);
  gestures.move(end);
  gestures.up(end);
  gestures.move(at(150, 10));
  gestures.up(at(150, 10));
  expect(mixer.get()).toMatchObject({ ...view, playhead: null, undoStack: [] });
});
