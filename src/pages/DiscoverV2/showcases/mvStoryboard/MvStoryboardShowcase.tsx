/*
 * Plays a storyboard of five shots over a waveform and opens the feature shortly after a click.
 * The board is a mutable model outside React's updates: the first canvas steps and draws it, and a
 * second canvas, mounted just while there are sparks, reads the same board. Press handlers throw
 * sparks and set a flag that the next frame picks up. A click starts a flourish and a timer, and
 * the timer calls `onOpen`.
 */
import { type PointerEvent, useEffect, useRef, useState } from 'react';
import { loadImageElement } from '@/lib/canvas/imageCanvas';
import { useLatest } from '@/lib/react/useLatest';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { discoverHaptics } from '../../haptics';
import { times } from '../model/motion';
import { ShowcaseCanvas } from '../ShowcaseCanvas';
import type { ShowcaseProps } from '../showcaseProps';
import { useShowcasePress } from '../useShowcasePress';
import { drawSparks, drawStoryboard, PALETTE } from './drawStoryboard';
import { createStoryboard, stepStoryboard, throwSparks } from './model/storyboard';
import './MvStoryboardShowcase.css';

const LAYER = { palette: PALETTE, maxPixelRatio: 2, maxDeltaMs: 80 };
/**
 * Matched to the board's shots by index, so the order and number must agree with `SHOTS`.
 */
const IMAGE_URLS = times(5, (index) => `/assets/ai-mv-storyboard-frame-0${index + 1}.webp`);
/**
 * Ends 160 ms before opening, which leaves the boost time to ease off.
 */
const FLOURISH_MS = 360;
const OPEN_AFTER_MS = 520;

/** A shot whose image fails shows only its dust. */
const loadImages = () =>
  Promise.all(IMAGE_URLS.map((url) => loadImageElement(url, url).catch(() => undefined)));

export default function MvStoryboardShowcase({ active, onOpen }: ShowcaseProps) {
  // The initializer runs once, and the board is then changed in place, so stepping it causes no
  // render.
  const [board] = useState(createStoryboard);
  const { data: images = [] } = useLatestLoad('shots', loadImages);
  const [hasSparks, setHasSparks] = useState(false);
  const [clickedAt, setClickedAt] = useState<number | null>(null);
  // A ref, since `draw` reads it each frame and nothing rendered depends on it.
  const isHeld = useRef(false);
  // Keeps the timer's effect independent of `onOpen`; a new callback on each render would
  // otherwise restart the delay.
  const open = useLatest(onOpen);
  const beginPress = useShowcasePress();

  // Cancels a pending opening when the showcase becomes inactive: the effect's cleanup then clears
  // the timer.
  if (!active && clickedAt !== null) setClickedAt(null);

  useEffect(() => {
    if (clickedAt === null) return;
    const timer = setTimeout(() => {
      setClickedAt(null);
      open.current();
    }, OPEN_AFTER_MS);
    return () => clearTimeout(timer);
  }, [clickedAt, open]);

  function sparkle(): void {
    // Sparks must exist before the flag is set, because `draw` clears the flag when it finds none.
    throwSparks(board);
    setHasSparks(true);
  }

  function onPointerDown(event: PointerEvent): void {
    // The click must still reach the button, as `onClick` is what opens the feature.
    beginPress(event, {
      swallowClick: false,
      onStart() {
        isHeld.current = true;
        sparkle();
        discoverHaptics.light();
      },
      onFinish() {
        isHeld.current = false;
      },
    });
  }

  function onClick(): void {
    // Further clicks are ignored until the timer has fired, so one flourish opens once.
    if (clickedAt !== null) return;
    setClickedAt(performance.now());
    // Thrown here as well as on press, because a click from the keyboard comes without a pointer
    // event.
    sparkle();
  }

  return (
    <>
      <ShowcaseCanvas
        {...LAYER}
        extent="area"
        animate={active}
        draw={(frame) => {
          const isFlourishing = clickedAt !== null && performance.now() - clickedAt < FLOURISH_MS;
          // A frame without elapsed time must not step the board, since each step ages the sparks
          // regardless of the seconds passed.
          if (frame.deltaMs > 0) stepStoryboard(board, frame.deltaMs / 1000, isHeld.current || isFlourishing);
          drawStoryboard(frame, board, images);
          if (hasSparks && board.sparks.length === 0) setHasSparks(false);
        }}
      />
      {hasSparks && active && (
        <ShowcaseCanvas
          {...LAYER}
          extent="area"
          className="dv2-m8-sparks"
          draw={(frame) => drawSparks(frame, board.sparks)}
        />
      )}
      <button
        type="button"
        className="dv2-touch dv2-m8-touch"
        aria-label="MV视频创作"
        onPointerDown={onPointerDown}
        onClick={onClick}
      />
    </>
  );
}
