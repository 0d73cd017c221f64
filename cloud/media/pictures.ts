import { type Colour, encodePng } from './png';
import { randomFrom } from './random';

/** A night sky of soft lights over hills: each seed has its own colours and outlines. */
export function drawCover(seed: string, width = 400, height = 400): Uint8Array<ArrayBuffer> {
  const random = randomFrom(`cover ${seed}`);
  const hue = random() * 360;
  const top = colourOf(hue, 0.6, 0.16);
  const bottom = colourOf(hue + 30 + random() * 50, 0.5, 0.48);
  const sun = { x: 0.25 + random() * 0.5, y: 0.25 + random() * 0.25, size: 0.09 + random() * 0.09 };
  const light = colourOf(hue + 60 + random() * 60, 0.85, 0.82);
  const hills = [0.62, 0.74, 0.87].map((level, index) => ({
    colour: colourOf(hue + index * 14, 0.5, 0.24 - index * 0.07),
    outline: outlineOf(random, level, width),
  }));

  return encodePng(width, height, (column, row) => {
    const x = column / width;
    const y = row / height;
    const hill = hills.findLast(({ outline }) => y > outline[column]!);
    if (hill) return hill.colour;
    const distance = Math.hypot(x - sun.x, ((y - sun.y) * height) / width);
    const glow = distance < sun.size ? 1 : Math.exp(-(distance - sun.size) * 7) * 0.55;
    return mix(mix(top, bottom, y * 1.3), light, glow);
  });
}

/** Head and shoulders before a coloured ground. */
export function drawAvatar(seed: string, size = 256): Uint8Array<ArrayBuffer> {
  const random = randomFrom(`avatar ${seed}`);
  const hue = random() * 360;
  const ground = [colourOf(hue, 0.55, 0.72), colourOf(hue + 50, 0.6, 0.45)] as const;
  const hair = colourOf(random() * 60, 0.35, 0.12 + random() * 0.25);
  const skin = colourOf(22 + random() * 10, 0.5, 0.6 + random() * 0.2);
  const clothes = colourOf(hue + 180, 0.45, 0.35 + random() * 0.3);
  const hairLength = 0.42 + random() * 0.3;

  return encodePng(size, size, (column, row) => {
    const x = column / size - 0.5;
    const y = row / size;
    if (Math.hypot(x / 0.15, (y - 0.43) / 0.19) < 1 && y > 0.34 + Math.abs(x) * 0.2) return skin;
    if (Math.hypot(x / 0.34, (y - 1.02) / 0.32) < 1) return Math.hypot(x, y - 0.7) < 0.08 ? skin : clothes;
    if (Math.abs(x) < 0.07 && y > 0.5 && y < 0.75) return skin;
    if (Math.hypot(x / 0.2, (y - 0.4) / 0.23) < 1 || (Math.abs(x) < 0.2 && y > 0.4 && y < hairLength))
      return hair;
    return mix(ground[0], ground[1], y);
  });
}

/** How far down the hill begins in each column. */
function outlineOf(random: () => number, level: number, width: number): Float64Array {
  const waves = [2, 5, 11].map((count) => ({ count, phase: random() * 7, size: 0.09 / count }));
  return Float64Array.from({ length: width }, (_, column) =>
    waves.reduce((sum, { count, phase, size }) => {
      return sum + Math.sin((column / width) * count * 2 + phase) * size;
    }, level),
  );
}

function mix(from: Colour, to: Colour, share: number): Colour {
  const part = Math.min(1, Math.max(0, share));
  return [
    from[0] + (to[0] - from[0]) * part,
    from[1] + (to[1] - from[1]) * part,
    from[2] + (to[2] - from[2]) * part,
  ];
}

/** Hue in degrees, saturation and lightness from 0 to 1. */
function colourOf(hue: number, saturation: number, lightness: number): Colour {
  const strength = saturation * Math.min(lightness, 1 - lightness);
  return [0, 8, 4].map((offset) => {
    const position = (offset + hue / 30) % 12;
    return 255 * (lightness - strength * Math.max(-1, Math.min(position - 3, 9 - position, 1)));
  }) as Colour;
}
