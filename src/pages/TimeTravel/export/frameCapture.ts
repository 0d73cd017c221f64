import { frameIn, type Ratio } from '../model/ratios';

const FRAMES_PER_SECOND = 30;

/** Video encoders need even dimensions. */
const even = (length: number): number => 2 * Math.floor(length / 2);

/** A video stream of the part of the stage that lies inside the frame, on black. */
export function captureFrame(stage: HTMLCanvasElement, ratio: Ratio): { stream: MediaStream; stop(): void } {
  const { width, height } = frameIn(stage.width, ratio);
  const output = Object.assign(document.createElement('canvas'), {
    width: even(width),
    height: even(height),
  });
  const context = output.getContext('2d', { alpha: false })!;
  const stream = output.captureStream(FRAMES_PER_SECOND);
  let frame = 0;

  function copy(): void {
    // Measured again, since turning the phone resizes the stage.
    const source = frameIn(stage.width, ratio);
    const [left, top] = [(stage.width - source.width) / 2, (stage.height - source.height) / 2];
    context.fillRect(0, 0, output.width, output.height);
    context.drawImage(stage, left, top, source.width, source.height, 0, 0, output.width, output.height);
    frame = requestAnimationFrame(copy);
  }
  copy();

  return {
    stream,
    stop() {
      cancelAnimationFrame(frame);
      for (const track of stream.getTracks()) track.stop();
    },
  };
}
