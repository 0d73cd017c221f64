import type { SKRSContext2D } from '@napi-rs/canvas';
import { breakAtSpaces } from '@/services/mv/model/timeline/lineBreaks';
import { artFrame } from '@/services/mv/model/timeline/subtitleArt';
import { plainMotion } from '@/services/mv/model/timeline/subtitleMotion';
import type { MvSubtitle } from '@/services/mv/model/timeline/subtitles';
import { fontOf, isChinese, loadedFont } from '../painting/fonts';
import { wrapText } from '../painting/title';
import type { Size } from '../ratios';
import { drawArt } from './artCaptions';

const SANS = '"Noto Sans CJK SC", "PingFang SC", "Microsoft YaHei"';
const FAMILIES: Record<MvSubtitle['font_family'], string> = {
  sans: SANS,
  mono: `"Noto Sans Mono CJK SC", ${SANS}`,
  serif: '"Noto Serif CJK SC", "Songti SC"',
  calligraphy: '"Noto Serif CJK SC", "Kaiti SC", STKaiti',
};
const LATIN_FONTS = { sans: 'Text', mono: 'Mono', serif: 'Title', calligraphy: 'Title' } as const;
const LINE_HEIGHT = 1.3;
const MAX_WIDTH = 0.9;
/** Between a line and the edges of its box, in em. */
const PADDING = 0.18;
/** The shorter edge of the editor's stage on a phone. */
const STAGE_PX = 219;

/** Only Chinese lines begin with a Chinese font: it leaves a gap after each apostrophe. */
const fontsOf = ({ text, font_family }: MvSubtitle): string =>
  isChinese(text)
    ? `${FAMILIES[font_family]}, ${fontOf(text)}`
    : `${loadedFont(LATIN_FONTS[font_family])}, ${SANS}`;

function drawPlain(
  ctx: SKRSContext2D,
  { width, height }: Size,
  cue: MvSubtitle,
  time: number,
  stagePx: number,
): void {
  const { progress, opacity, drop, scale } = plainMotion(cue, time);
  const letter = Math.max(8 * stagePx, (cue.font_size / 100) * height);
  ctx.globalAlpha = opacity;
  ctx.translate(0, drop * stagePx);
  ctx.scale(scale, scale);
  const weight = cue.style === 'cinema' ? 600 : 700;
  ctx.font = `${cue.font_family === 'calligraphy' ? 'italic 800' : weight} ${letter}px ${fontsOf(cue)}`;
  const room = width * MAX_WIDTH - 2 * PADDING * letter;
  const paragraphs = breakAtSpaces(cue.text, (line) => ctx.measureText(line).width <= room).split('\n');
  const lines = paragraphs.flatMap((text) => wrapText(ctx, text, room)).map((line) => line.trimEnd());
  const lineHeight = letter * LINE_HEIGHT;
  // A text that wraps takes all the room, however long its lines are.
  const longest = Math.min(room, Math.max(...paragraphs.map((text) => ctx.measureText(text).width)));
  if (cue.style === 'boxed') {
    const [across, down] = [longest + letter, lines.length * lineHeight + letter / 2];
    ctx.fillStyle = '#0000009e';
    ctx.fillRect(-across / 2, -down / 2, across, down);
  }
  const drawLines = (draw: (...line: [text: string, x: number, y: number, maxWidth: number]) => void) => {
    for (const [index, line] of lines.entries())
      draw(line, 0, (index - (lines.length - 1) / 2) * lineHeight, room);
  };
  ctx.fillStyle = cue.color;
  ctx.shadowColor = cue.style === 'boxed' ? 'transparent' : '#000';
  ctx.shadowBlur = 5 * stagePx;
  ctx.shadowOffsetY = 2 * stagePx;
  if (cue.effect === 'karaoke') {
    // Words that are not sung yet are translucent, so below them there is only the shadow of a text elsewhere.
    ctx.shadowOffsetX = 2 * width;
    drawLines((line, x, ...place) => ctx.fillText(line, x - 2 * width, ...place));
    ctx.shadowColor = 'transparent';
    const half = longest / 2 + PADDING * letter;
    const fill = ctx.createLinearGradient(-half, 0, half, 0);
    fill.addColorStop(progress, cue.color);
    fill.addColorStop(progress, '#ffffff61');
    ctx.fillStyle = fill;
  }
  if (cue.style === 'outline') {
    ctx.lineWidth = letter * 0.08;
    // Otherwise, sharp corners of characters get spikes.
    ctx.lineJoin = 'round';
    drawLines((...line) => ctx.strokeText(...line));
    ctx.shadowColor = 'transparent';
  }
  drawLines((...line) => ctx.fillText(...line));
}

/** Draws a line of lyrics as the editor's stage shows it at the given time. */
export function drawCaption(ctx: SKRSContext2D, size: Size, cue: MvSubtitle, time: number): void {
  ctx.save();
  ctx.textAlign = 'center';
  ctx.textBaseline = 'middle';
  ctx.translate((cue.position_x / 100) * size.width, (cue.position_y / 100) * size.height);
  const stagePx = Math.min(size.width, size.height) / STAGE_PX;
  if (cue.art_effect === 'none') drawPlain(ctx, size, cue, time, stagePx);
  else drawArt(ctx, size, cue.art_effect, artFrame(cue, time), fontsOf(cue), stagePx);
  ctx.restore();
}
