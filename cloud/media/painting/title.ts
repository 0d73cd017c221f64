import { createCanvas, type SKRSContext2D } from '@napi-rs/canvas';
import { splitWords } from '@/services/mv/model/timeline/lineBreaks';
import { type Easel, fade } from './canvas';
import { fontOf, isChinese } from './fonts';
import { mix } from './palettes';

interface Area {
  x: number;
  y: number;
  width: number;
  height: number;
  isUpright?: boolean;
}

const GRID = 24;
const LINE_HEIGHT = 1.16;
/** Above this mean difference in brightness, text needs a label behind it. */
const BUSY_SPREAD = 34;

/** The areas where a title may go, as shares of the image. */
const bands: Area[] = [
  { x: 0.07, y: 0.06, width: 0.86, height: 0.24 },
  { x: 0.07, y: 0.7, width: 0.86, height: 0.24 },
];
const columns: Area[] = [
  { x: 0.76, y: 0.08, width: 0.17, height: 0.66, isUpright: true },
  { x: 0.07, y: 0.08, width: 0.17, height: 0.66, isUpright: true },
];

/** The area with the least contrast, and its brightness. */
function choose({ ctx }: Easel, areas: Area[]) {
  const small = createCanvas(GRID, GRID).getContext('2d');
  small.drawImage(ctx.canvas, 0, 0, GRID, GRID);
  const { data } = small.getImageData(0, 0, GRID, GRID);
  return areas
    .map((area) => {
      const levels: number[] = [];
      for (let row = Math.floor(area.y * GRID); row < (area.y + area.height) * GRID; row++) {
        for (let column = Math.floor(area.x * GRID); column < (area.x + area.width) * GRID; column++) {
          const at = (row * GRID + column) * 4;
          levels.push(data[at]! * 0.3 + data[at + 1]! * 0.59 + data[at + 2]! * 0.11);
        }
      }
      const mean = levels.reduce((sum, level) => sum + level, 0) / levels.length;
      const spread = levels.reduce((sum, level) => sum + Math.abs(level - mean), 0) / levels.length;
      return { area, mean, spread };
    })
    .sort((a, b) => a.spread - b.spread)[0]!;
}

export function wrapText(ctx: SKRSContext2D, text: string, width: number): string[] {
  const lines = [''];
  for (const word of splitWords(text)) {
    if (lines.at(-1) && ctx.measureText(lines.at(-1)! + word.trimEnd()).width > width) lines.push('');
    lines.push(lines.pop()! + word);
  }
  return lines;
}

/** Breaks a text into lines, so that it fits the area at the largest possible size. */
function breakLines({ ctx }: Easel, text: string, width: number, height: number, family: string) {
  const wrap = (widest: number) => wrapText(ctx, text, widest);
  for (let size = height; ; size *= 0.92) {
    ctx.font = `${size}px ${family}`;
    const { length } = wrap(width);
    // The narrowest column with the same number of lines leaves no single word on the last one.
    const narrower = [0.5, 0.6, 0.7, 0.8, 0.9].map((share) => wrap(width * share));
    const lines = narrower.find((some) => some.length === length) ?? wrap(width);
    const fits =
      lines.length * size * LINE_HEIGHT <= height &&
      lines.every((line) => ctx.measureText(line.trimEnd()).width <= width);
    if (fits || size < height * 0.1) return { size, lines };
  }
}

/** Draws a title where the image has room; short Chinese titles are often vertical. */
export function drawTitle(easel: Easel, title: string): void {
  const { ctx, palette, size, random } = easel;
  const text = title.trim();
  if (!text) return;
  const letters = [...text];
  const isUpright = isChinese(text) && letters.length <= 7 && random() < 0.6;
  const { area, mean, spread } = choose(easel, isUpright ? columns : bands);
  const isBusy = spread > BUSY_SPREAD;
  const isLight = isBusy || mean > 150;
  const [x, y, width, height] = [
    area.x * size.width,
    area.y * size.height,
    area.width * size.width,
    area.height * size.height,
  ];
  ctx.save();
  ctx.resetTransform();
  const { size: letter, lines } = isUpright
    ? { size: Math.min(width, height / letters.length) * 0.86, lines: letters }
    : breakLines(easel, text, width, height * (letters.length > 14 ? 1 : 0.72), fontOf(text));
  ctx.font = `${letter}px ${fontOf(text)}`;
  const widths = lines.map((line) => ctx.measureText(line.trim()).width);
  const block = { width: Math.max(...widths), height: lines.length * letter * LINE_HEIGHT };
  const isCentred = isUpright || random() < 0.4;
  const left = isCentred ? x + (width - block.width) / 2 : x;
  const top = isUpright || area.y < 0.5 ? y : y + height - block.height;
  if (isBusy) {
    const margin = size.height * 0.03;
    const [across, down] = [block.width + 2 * margin, block.height + 2 * margin];
    ctx.box(palette.light, left - margin, top - margin, across, down, margin * 0.4);
  }
  ctx.fillStyle = isLight ? mix(palette.near, '#10121c', 0.5) : '#fffaf0';
  ctx.shadowColor = fade(isLight ? palette.light : palette.near, isLight ? 0.7 : 0.85);
  ctx.shadowBlur = size.height * 0.03;
  for (const [index, line] of lines.entries()) {
    const indent = isCentred ? (block.width - widths[index]!) / 2 : 0;
    ctx.fillText(line.trim(), left + indent, top + letter * (0.93 + index * LINE_HEIGHT));
  }
  ctx.restore();
}
