import type { SKRSContext2D } from '@napi-rs/canvas';
import type { MvSubtitle } from '@/services/mv/model/timeline/subtitles';
import { fontOf, isChinese, loadedFont } from '../painting/fonts';
import { wrapText } from '../painting/title';
import type { Size } from '../ratios';

const SANS = '"Noto Sans CJK SC", "PingFang SC", "Microsoft YaHei"';
const FAMILIES: Record<MvSubtitle['font_family'], string> = {
  sans: SANS,
  mono: `"Noto Sans Mono CJK SC", ${SANS}`,
  serif: '"Noto Serif CJK SC", "Songti SC"',
  calligraphy: '"Kaiti SC", STKaiti',
};
const LATIN_FONTS = { sans: 'Text', mono: 'Mono', serif: 'Title', calligraphy: 'Title' } as const;
const LINE_HEIGHT = 1.3;
const MAX_WIDTH = 0.9;

/** Only Chinese lines begin with a Chinese font: it leaves a gap after each apostrophe. */
const fontsOf = ({ text, font_family }: MvSubtitle): string =>
  isChinese(text)
    ? `${FAMILIES[font_family]}, ${fontOf(text)}`
    : `${loadedFont(LATIN_FONTS[font_family])}, ${SANS}`;

/** Draws a line of lyrics as the editor's stage does, but without its motion. */
export function drawCaption(ctx: SKRSContext2D, { width, height }: Size, cue: MvSubtitle): void {
  const letter = Math.max(8, (cue.font_size / 100) * height);
  ctx.save();
  ctx.font = `700 ${letter}px ${fontsOf(cue)}`;
  ctx.textAlign = 'center';
  ctx.textBaseline = 'middle';
  const lines = cue.text.split('\n').flatMap((line) => wrapText(ctx, line, width * MAX_WIDTH));
  const [x, y] = [(cue.position_x / 100) * width, (cue.position_y / 100) * height];
  const lineHeight = letter * LINE_HEIGHT;
  if (cue.style === 'boxed') {
    const [across, down] = [
      Math.max(...lines.map((line) => ctx.measureText(line).width)) + letter,
      lines.length * lineHeight + letter / 3,
    ];
    ctx.fillStyle = '#0000009e';
    ctx.fillRect(x - across / 2, y - down / 2, across, down);
  }
  ctx.shadowColor = '#000';
  ctx.shadowBlur = letter / 5;
  ctx.lineWidth = letter * 0.16;
  // Otherwise, sharp corners of characters get spikes.
  ctx.lineJoin = 'round';
  ctx.fillStyle = cue.color;
  for (const [index, line] of lines.entries()) {
    const middle = y + (index - (lines.length - 1) / 2) * lineHeight;
    if (cue.style === 'outline') ctx.strokeText(line, x, middle);
    ctx.fillText(line, x, middle);
  }
  ctx.restore();
}
