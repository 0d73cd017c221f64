import { clamp } from '@/lib/numbers';

const SHARPEST = 1.6;
const COARSEST = 1.25;
const COARSER_BY = 0.2;
const SLOW_FRAME_MS = 46;
const SLOW_FRAMES_ALLOWED = 8;

/** The resolution and frame rate of the splash; both are lowered on a device that can't keep up. */
export class DrawingPace {
  pixelRatio: number;
  /** The shortest time between two frames. */
  frameMs = 1000 / 45;
  private slowFrames = 0;

  constructor(devicePixelRatio: number | undefined) {
    this.pixelRatio = clamp(devicePixelRatio || 1, 1, SHARPEST);
  }

  /** Call it with the time since the last drawn frame. Returns true when the canvas must be resized. */
  note(gapMs: number): boolean {
    this.slowFrames = gapMs > SLOW_FRAME_MS ? this.slowFrames + 1 : Math.max(0, this.slowFrames - 1);
    if (this.slowFrames < SLOW_FRAMES_ALLOWED || this.pixelRatio <= COARSEST) return false;
    this.pixelRatio = Math.max(COARSEST, this.pixelRatio - COARSER_BY);
    this.frameMs = 1000 / 36;
    this.slowFrames = 0;
    return true;
  }
}
