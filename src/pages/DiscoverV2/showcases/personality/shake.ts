/*
 * Moves the letter and its labels along small ellipses with random jitter, by rewriting their
 * inline transforms in a frame loop. The labels reach less far than the letter and differ in
 * phase, so the parts do not move as one.
 */
import { startCanvasLoop } from '@/lib/canvas/canvasLoop';
import { randomBetween } from '@/lib/numbers';

const FULL_SHAKE_MS = 1500;

/** Shakes the letter and its labels harder and harder. Returns a cleanup function. */
export function startShake(letter: SVGElement, labels: HTMLElement[]): () => void {
  const parts = [
    { style: letter.style, reach: 1, shift: 0, jitterPx: 0.9 },
    ...labels.map(({ style }, index) => ({ style, reach: 0.62, shift: 0.93 * index, jitterPx: 0.65 })),
  ];

  const stop = startCanvasLoop({
    draw(heldMs) {
      // Squaring keeps the start gentle: at 750 ms the force is 0.25, which gives 17.5 Hz and 1.45
      // px for the letter.
      const force = Math.min(1, heldMs / FULL_SHAKE_MS) ** 2;
      const frequencyHz = 11 + 26 * force;
      const angle = (2 * Math.PI * frequencyHz * performance.now()) / 1000;
      for (const { style, reach, shift, jitterPx } of parts) {
        const amplitudePx = 5.8 * force * reach;
        const jitter = () => randomBetween(-jitterPx, jitterPx) * force;
        const x = Math.sin(angle + shift) * amplitudePx + jitter();
        const y = Math.cos(0.9 * angle + shift) * 0.85 * amplitudePx + jitter();
        style.transform = `translate(${x}px, ${y}px)`;
      }
    },
  });

  // The loop stops first, since a later frame would write the transforms again after they are
  // cleared.
  return () => {
    stop();
    for (const { style } of parts) style.transform = '';
  };
}
