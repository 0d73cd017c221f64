import { createCanvas, type ImageData, type SKRSContext2D } from '@napi-rs/canvas';
import { seededRandom } from '../random';
import type { Easel } from './canvas';

const GRAIN_PX = 256;

/** Grey noise of medium brightness, to be blended with "overlay". */
const grain = (() => {
  const canvas = createCanvas(GRAIN_PX, GRAIN_PX);
  const ctx = canvas.getContext('2d');
  const image = ctx.createImageData(GRAIN_PX, GRAIN_PX);
  const random = seededRandom('grain');
  for (let at = 0; at < image.data.length; at += 4) {
    const value = 128 + (random() + random() + random() - 1.5) * 110;
    image.data.set([value, value, value, 255], at);
  }
  ctx.putImageData(image, 0, 0);
  return canvas;
})();

type Finish = (easel: Easel) => void;

/** Applies a change to the finished pixels. */
function onPixels(ctx: SKRSContext2D, change: (image: ImageData) => void): void {
  const { width, height } = ctx.canvas;
  const image = ctx.getImageData(0, 0, width, height);
  change(image);
  ctx.putImageData(image, 0, 0);
}

const withGrain =
  (strength: number): Finish =>
  ({ ctx, size }) => {
    ctx.save();
    ctx.resetTransform();
    ctx.globalCompositeOperation = 'overlay';
    ctx.globalAlpha = strength;
    ctx.fillStyle = ctx.createPattern(grain, 'repeat')!;
    ctx.fillRect(0, 0, size.width, size.height);
    ctx.restore();
  };

const luminance = (data: Uint8ClampedArray, at: number) =>
  (data[at]! * 0.3 + data[at + 1]! * 0.59 + data[at + 2]! * 0.11) / 255;

/** Maps dark to light onto the given colours. */
const toned =
  (...tones: [number, number, number][]): Finish =>
  ({ ctx }) =>
    onPixels(ctx, ({ data }) => {
      for (let at = 0; at < data.length; at += 4) {
        const level = luminance(data, at) * (tones.length - 1);
        const index = Math.min(tones.length - 2, Math.floor(level));
        const [from, to] = [tones[index]!, tones[index + 1]!];
        for (const channel of [0, 1, 2])
          data[at + channel] = from[channel]! + (to[channel]! - from[channel]!) * (level - index);
      }
    });

/** Displaces pixels, so that edges bleed like watercolour. */
function bleed({ ctx, random }: Easel, reach: number): void {
  const [a, b, c] = [random() * 7, random() * 7, random() * 7];
  onPixels(ctx, ({ data, width, height }) => {
    const before = new Uint32Array(data.slice().buffer);
    const after = new Uint32Array(data.buffer, data.byteOffset, before.length);
    for (let y = 0; y < height; y++) {
      for (let x = 0; x < width; x++) {
        const right = Math.round(
          (Math.sin(y * 0.09 + a + Math.sin(x * 0.05)) + Math.sin(y * 0.31 + x * 0.07 + b)) * reach,
        );
        const down = Math.round((Math.sin(x * 0.08 + c) + Math.sin(x * 0.27 + y * 0.11 + a)) * reach);
        const [fromX, fromY] = [
          Math.min(width - 1, Math.max(0, x + right)),
          Math.min(height - 1, Math.max(0, y + down)),
        ];
        after[y * width + x] = before[fromY * width + fromX]!;
      }
    }
  });
}

const watercolour: Finish = (easel) => {
  const { ctx, size, random } = easel;
  bleed(easel, size.height / 500);
  ctx.save();
  ctx.resetTransform();
  const blots = createCanvas(24, 24);
  const ink = blots.getContext('2d');
  for (let spot = 0; spot < 24 * 24; spot++) {
    ink.fillStyle = `rgba(255, 252, 244, ${random() ** 2 * 0.55})`;
    ink.fillRect(spot % 24, Math.floor(spot / 24), 1, 1);
  }
  ctx.imageSmoothingQuality = 'high';
  ctx.drawImage(blots, 0, 0, size.width, size.height);
  // The paper stays white around the edges.
  const paper = createCanvas(size.width, size.height);
  const mask = paper.getContext('2d');
  mask.fillStyle = '#fbf7ee';
  mask.fillRect(0, 0, size.width, size.height);
  mask.globalCompositeOperation = 'destination-out';
  const edge = Math.min(size.width, size.height) * 0.055;
  mask.filter = `blur(${(edge * 0.12).toFixed(1)}px)`;
  mask.beginPath();
  const steps = 60;
  for (let step = 0; step < steps * 4; step++) {
    const [side, share] = [Math.floor(step / steps), (step % steps) / steps];
    const wobble = edge * (0.6 + random() * 0.7);
    const points = [
      [edge + share * (size.width - 2 * edge), wobble],
      [size.width - wobble, edge + share * (size.height - 2 * edge)],
      [size.width - edge - share * (size.width - 2 * edge), size.height - wobble],
      [wobble, size.height - edge - share * (size.height - 2 * edge)],
    ] as const;
    mask.lineTo(...points[side]!);
  }
  mask.fill();
  ctx.drawImage(paper, 0, 0);
  ctx.restore();
  withGrain(0.16)(easel);
};

/** Strokes of a flat brush in the colours of the image. */
const oil: Finish = (easel) => {
  const { ctx, size, random } = easel;
  const { data } = ctx.getImageData(0, 0, size.width, size.height);
  const scale = Math.min(size.width, size.height) / 640;
  ctx.save();
  ctx.resetTransform();
  for (const [count, length] of [
    [2600, 26],
    [5200, 13],
    [7000, 7],
  ] as const) {
    for (let dab = 0; dab < count; dab++) {
      const [x, y] = [Math.floor(random() * size.width), Math.floor(random() * size.height)];
      const at = (y * size.width + x) * 4;
      const tint = (random() - 0.5) * 26;
      const next = Math.min(data.length - 4, at + 4 * Math.round(4 * scale));
      const below = Math.min(data.length - 4, at + 4 * size.width * Math.round(4 * scale));
      const across = luminance(data, next) - luminance(data, at);
      const along = luminance(data, below) - luminance(data, at);
      const turn =
        Math.abs(across) + Math.abs(along) > 0.03
          ? Math.atan2(along, across) + Math.PI / 2
          : 0.35 + (random() - 0.5) * 0.9;
      // Large strokes would blur the small shapes.
      if (length > 10 && Math.abs(across) + Math.abs(along) > 0.12) continue;
      ctx.strokeStyle = `rgba(${data[at]! + tint}, ${data[at + 1]! + tint}, ${data[at + 2]! + tint}, 0.85)`;
      ctx.lineWidth = length * 0.42 * scale;
      ctx.beginPath();
      ctx.moveTo(x - (Math.cos(turn) * length * scale) / 2, y - (Math.sin(turn) * length * scale) / 2);
      ctx.lineTo(x + (Math.cos(turn) * length * scale) / 2, y + (Math.sin(turn) * length * scale) / 2);
      ctx.stroke();
    }
  }
  ctx.restore();
  withGrain(0.16)(easel);
};

const pixels: Finish = ({ ctx, size }) => {
  const small = createCanvas(
    Math.round((size.width * 112) / Math.min(size.width, size.height)),
    Math.round((size.height * 112) / Math.min(size.width, size.height)),
  );
  const tiny = small.getContext('2d');
  tiny.drawImage(ctx.canvas, 0, 0, small.width, small.height);
  onPixels(tiny, ({ data, width }) => {
    for (let at = 0; at < data.length; at += 4) {
      const checker = ((at / 4) % width) % 2 === Math.floor(at / 4 / width) % 2 ? 7 : -7;
      for (const channel of [0, 1, 2])
        data[at + channel] = Math.round((data[at + channel]! + checker) / 28) * 28;
    }
  });
  ctx.save();
  ctx.resetTransform();
  ctx.imageSmoothingEnabled = false;
  ctx.drawImage(small, 0, 0, size.width, size.height);
  ctx.restore();
};

/** A print of dots in two inks. */
const print: Finish = (easel) => {
  const { ctx, size } = easel;
  const step = Math.min(size.width, size.height) / 110;
  onPixels(ctx, ({ data, width, height }) => {
    for (let y = 0; y < height; y++) {
      for (let x = 0; x < width; x++) {
        const at = (y * width + x) * 4;
        const dark = 1 - luminance(data, at);
        const [u, v] = [((x + y) / step) * 0.7, ((x - y) / step) * 0.7];
        const dot = (Math.cos(u * Math.PI * 2) + Math.cos(v * Math.PI * 2)) / 4 + 0.5;
        const isBlue = dark * 1.25 - 0.12 > dot;
        const warmth = (data[at]! - data[at + 2]!) / 255;
        const isRed = warmth * 1.5 + dark * 0.3 > 1 - dot;
        const [red, green, blue] = isBlue
          ? isRed
            ? [52, 38, 78]
            : [44, 74, 132]
          : isRed
            ? [238, 106, 84]
            : [246, 238, 222];
        data.set([red!, green!, blue!], at);
      }
    }
  });
};

/** A warm film look with milky shadows and a light leak. */
const fadeFilm: Finish = ({ ctx, size }) => {
  ctx.save();
  ctx.resetTransform();
  ctx.globalCompositeOperation = 'soft-light';
  ctx.fillStyle = 'rgba(255, 196, 128, 0.35)';
  ctx.fillRect(0, 0, size.width, size.height);
  ctx.globalCompositeOperation = 'screen';
  const leak = ctx.createLinearGradient(size.width, 0, size.width * 0.55, size.height * 0.3);
  leak.addColorStop(0, 'rgba(255, 108, 56, 0.55)');
  leak.addColorStop(1, 'rgba(255, 160, 80, 0)');
  ctx.fillStyle = leak;
  ctx.fillRect(0, 0, size.width, size.height);
  ctx.globalCompositeOperation = 'lighten';
  ctx.fillStyle = 'rgb(34, 26, 36)';
  ctx.fillRect(0, 0, size.width, size.height);
  ctx.restore();
};

const after =
  (...steps: Finish[]): Finish =>
  (easel) => {
    for (const step of steps) step(easel);
  };

export const finishes = {
  plain: withGrain(0.12),
  watercolour,
  oil,
  ink: after(
    (easel) => bleed(easel, easel.size.height / 700),
    toned([16, 17, 24], [48, 51, 60], [112, 114, 118], [208, 203, 192], [249, 245, 235]),
    withGrain(0.16),
  ),
  mono: after(toned([10, 10, 14], [116, 114, 116], [246, 244, 240]), withGrain(0.2)),
  film: after(fadeFilm, withGrain(0.28)),
  pixels,
  print,
};
export type FinishName = keyof typeof finishes;
