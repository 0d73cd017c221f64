/*
 * Paints one frame of a cue glyph by glyph in one of six art styles. `drawArt` picks the font
 * size, scales the canvas so that one unit is an em, and hands a pen to the painter of the effect.
 * The painter gets poses and colours for this moment from `subtitleArt`, places the glyphs with
 * `arrange`, and draws them through `drawGlyphs` and `drawPosed`. Measuring depends on the current
 * font, so a painter that changes it does so before the layout. Painters leave shifts, clips and
 * shadows behind on the context, so the caller has to save and restore it.
 */
import type { SKRSContext2D } from '@napi-rs/canvas';
import { groupByWord } from '@/services/mv/model/timeline/lineBreaks';
import {
  type ArtFrame,
  COLUMN_LINE_HEIGHT,
  COLUMN_MARGIN,
  cinematicArt,
  collageTile,
  columnLength,
  fittingFontSize,
  glitchArt,
  impactArt,
  inkArt,
  type Pose,
  verticalArt,
} from '@/services/mv/model/timeline/subtitleArt';
import type { Size } from '../ratios';

/** Draws around the middle of the cue. Lengths are in em. */
interface Pen {
  ctx: SKRSContext2D;
  /** An em in pixels, for blurs and shadows, which a canvas doesn't scale. */
  emPx: number;
  /**
   * The whole canvas in em, so a larger font makes it smaller.
   */
  frame: Size;
  setFont(weight: number, isItalic?: boolean): void;
}

/**
 * `x` and `y` are the middle of the glyph, which relies on the centred text alignment and middle
 * baseline that `drawCaption` sets.
 */
interface Glyph {
  text: string;
  x: number;
  y: number;
}

const LINE_HEIGHT = 1.08;
/**
 * The share of the frame's width that a row may take.
 */
const MAX_ROW = 0.9;
/** On both sides of a row together, in em. */
const ROW_PADDING = 0.44;
const MAX_COLUMN = 0.8;
/** Glyphs turn and grow around a point this far below their middle. */
const GLYPH_PIVOT = 0.3;
/** From the middle of the line, in shares of its size. */
const SPLASHES = [
  { x: -0.3, y: -0.4 },
  { x: 0.29, y: 0.42 },
  { x: -0.13, y: 0.65 },
  { x: 0.41, y: -0.15 },
];

const radians = (degrees: number): number => (degrees * Math.PI) / 180;

/**
 * The canvas applies the last transform first: a drawing is turned, then scaled, skewed and moved,
 * all around the pivot. A pose with only `scaleX` grows evenly, because `scaleY` falls back to it.
 */
function drawPosed({ ctx, emPx }: Pen, pose: Pose, draw: () => void, pivot = 0): void {
  const { x = 0, y = 0, skew = 0, scaleX = 1, scaleY = scaleX, turn = 0, opacity = 1, blur = 0 } = pose;
  if (opacity === 0) return;
  ctx.save();
  // Multiplied, not set, so that the pose fades on top of the cue's own fade.
  ctx.globalAlpha *= opacity;
  if (blur > 0) ctx.filter = `blur(${blur * emPx}px)`;
  ctx.translate(x, y + pivot);
  // Shifts each point sideways by its height times the tangent: at 45 degrees, a point 0.5 em
  // below the pivot moves 0.5 em to the right.
  ctx.transform(1, 0, Math.tan(radians(skew)), 1, 0, 0);
  ctx.scale(scaleX, scaleY);
  ctx.rotate(radians(turn));
  ctx.translate(0, -pivot);
  draw();
  ctx.restore();
}

function drawGlyphs(
  pen: Pen,
  glyphs: Glyph[],
  poseOf: (index: number) => Pose = () => ({}),
  draw = (text: string, _index: number) => pen.ctx.fillText(text, 0, 0),
): void {
  for (const [index, { text, x, y }] of glyphs.entries()) {
    pen.ctx.save();
    pen.ctx.translate(x, y);
    const drawGlyph = () => {
      // Otherwise, a blur takes as long as for the whole frame.
      pen.ctx.beginPath();
      // The square is set inside the pose and turns and grows with the glyph. Whatever lies more
      // than 1.5 em from the middle on either axis is cut off, shadows included.
      pen.ctx.rect(-1.5, -1.5, 3, 3);
      pen.ctx.clip();
      draw(text, index);
    };
    drawPosed(pen, poseOf(index), drawGlyph, GLYPH_PIVOT);
    pen.ctx.restore();
  }
}

/**
 * The shadow applies to everything drawn afterwards, so painters switch it off with a transparent
 * colour before shapes that must not have one.
 */
function setShadow({ ctx, emPx }: Pen, color: string, blur: number, y = 0): void {
  ctx.shadowColor = color;
  ctx.shadowBlur = blur * emPx;
  ctx.shadowOffsetY = y * emPx;
}

/**
 * The centres of boxes in a row around its middle. Where it would get too long, another row begins, inside a word
 * only if that is longer than a row.
 */
function arrange(words: number[][], gap: number, longest: number) {
  // The length of each row so far. With words [1, 1] and [1, 1], no gap and a limit of 3, the
  // second word would reach 4 and begins a new row. Both rows end up 2 long, with centres at -0.5
  // and 0.5 along, and the rows at -0.5 and 0.5 across.
  const rows: number[] = [];
  let isFull = true;
  const boxes = words.flatMap((word) => {
    // Without an initial value, the sum has no gap before the first box, but an empty word would
    // throw.
    const whole = word.reduce((sum, length) => sum + gap + length);
    // For the first word, `isFull` is already true, so the missing last row is not read here.
    isFull ||= rows.at(-1)! + gap + whole > longest;
    const placed = word.map((length) => {
      const end = rows.at(-1)! + gap + length;
      if (isFull || end > longest) rows.push(length);
      else rows[rows.length - 1] = end;
      isFull = false;
      return { row: rows.length - 1, centre: rows.at(-1)! - length / 2 };
    });
    // After a word that is longer than a row, the next one begins a new row, even if there is room
    // left.
    isFull = whole > longest;
    return placed;
  });
  // Rows can be centred only now, since a row's length is final once all words are placed.
  return boxes.map(({ row, centre }) => ({
    along: centre - rows[row]! / 2,
    across: row - (rows.length - 1) / 2,
  }));
}

/** In the current font. */
function glyphRow(
  { ctx, frame }: Pen,
  { cue, glyphs }: ArtFrame,
  gap = 0,
  widthOf = (width: number) => width,
): Glyph[] {
  // The font is 1px in size, so the measured widths are already in em.
  const widths = glyphs.map((text) => widthOf(ctx.measureText(text).width));
  const words = groupByWord(cue.text, widths);
  // The boxes are matched to the glyphs by index, so the grouping into words must keep one width
  // per glyph, in order.
  return arrange(words, gap, frame.width * MAX_ROW - ROW_PADDING).map(({ along, across }, index) => ({
    text: glyphs[index]!,
    x: along,
    y: across * (LINE_HEIGHT + gap),
  }));
}

/**
 * Rows are centred on the origin, so twice the farthest centre plus one glyph spans the text. It
 * counts a glyph as one em wide: centres from -1.5 to 1.5 give 4. Without glyphs, the result would
 * be -Infinity.
 */
const sizeOf = (glyphs: Glyph[]): Size => ({
  width: 1 + 2 * Math.max(...glyphs.map(({ x }) => x)),
  height: LINE_HEIGHT + 2 * Math.max(...glyphs.map(({ y }) => y)),
});

function drawInk(pen: Pen, art: ArtFrame): void {
  const { ctx } = pen;
  const { reveal, drop, color, weight, wideWash, narrowWash, splashes, shadow, glyph } = inkArt(art);
  pen.setFont(weight);
  const glyphs = glyphRow(pen, art);
  const { width, height } = sizeOf(glyphs);
  const drawSpot = (diameter: number, x = 0, y = 0) => {
    ctx.beginPath();
    ctx.arc(x, y, diameter / 2, 0, 2 * Math.PI);
    ctx.fill();
  };

  // The gradient fits a spot with a diameter of 1, which `drawWash` stretches into a flat ellipse
  // behind the text.
  const wash = ctx.createRadialGradient(0, 0, 0, 0, 0, 0.5);
  wash.addColorStop(0, '#0b0d0e');
  wash.addColorStop(1, '#0b0d0e00');
  ctx.fillStyle = wash;
  const drawWash = ({ opacity, stretch }: typeof wideWash, share: number, down: number) =>
    drawPosed(pen, { opacity, scaleX: width * share * stretch, scaleY: down }, () => drawSpot(1));
  drawWash(wideWash, 1.04, 0.6);
  drawWash(narrowWash, 0.86, 0.4);
  ctx.fillStyle = art.cue.color;
  for (const [index, splash] of splashes.entries()) {
    // There must not be more splashes than places in `SPLASHES`, or this throws.
    const { x, y } = SPLASHES[index]!;
    drawPosed(pen, { ...splash, x: x * width, y: y * height }, () => {
      drawSpot(0.13);
      drawSpot(0.06, 0.2, -0.12);
      drawSpot(0.04, -0.16, 0.14);
    });
  }

  // The washes and splashes are already painted, so only the text drops.
  ctx.translate(0, drop);
  ctx.beginPath();
  // The right edge of the clip moves from the left end of the text to its right end: with a width
  // of 4, a `reveal` of 0.5 puts it at 0. The extra em on the other sides leaves room for glyphs
  // that stick out.
  ctx.rect(-width / 2 - 1, -height / 2 - 1, 1 + width * reveal, height + 2);
  ctx.clip();
  ctx.fillStyle = '#101213d1';
  drawPosed(pen, shadow, () => drawGlyphs(pen, glyphs));
  ctx.fillStyle = color;
  setShadow(pen, '#10121352', 0.03, 0.03);
  drawGlyphs(pen, glyphs, glyph);
}

function drawCinematic(pen: Pen, art: ArtFrame): void {
  const { ctx } = pen;
  const { color, isItalic, weight, gap, blur, glyph } = cinematicArt(art);
  pen.setFont(weight, isItalic);
  const glyphs = glyphRow(pen, art, gap);
  ctx.fillStyle = color;
  setShadow(pen, '#000', 0.22, 0.04);
  drawGlyphs(pen, glyphs, (index) => ({ ...glyph(index), blur }));

  setShadow(pen, 'transparent', 0);
  const { width, height } = sizeOf(glyphs);
  const half = width * 0.14;
  const rule = ctx.createLinearGradient(-half, 0, half, 0);
  rule.addColorStop(0, '#bc936200');
  rule.addColorStop(0.5, '#bc9362b8');
  rule.addColorStop(1, '#bc936200');
  ctx.fillStyle = rule;
  ctx.fillRect(-half, height / 2 + 0.48, 2 * half, 1.5 / pen.emPx);
}

function drawImpact(pen: Pen, art: ArtFrame): void {
  const { ctx } = pen;
  const { scale, cyanEcho, pinkEcho, glyph } = impactArt(art);
  const glyphs = glyphRow(pen, art);
  ctx.scale(scale, scale);
  ctx.lineWidth = 0.025;
  ctx.strokeStyle = '#ffffff7a';
  const drawEcho = (pose: Pose, color: string) => {
    ctx.fillStyle = color;
    drawPosed(pen, pose, () =>
      drawGlyphs(pen, glyphs, undefined, (text) => {
        ctx.fillText(text, 0, 0);
        ctx.strokeText(text, 0, 0);
      }),
    );
  };
  drawEcho(cyanEcho, '#00cbda57');
  drawEcho(pinkEcho, '#ef37864d');
  // Three copies per glyph: one up and to the left, one down and to the right, and the cue's own
  // colour on top. Only the lowest casts the shadow, or the upper ones would darken the copies
  // below them.
  drawGlyphs(pen, glyphs, glyph, (text) => {
    setShadow(pen, '#000000b3', 0.3, 0.13);
    ctx.fillStyle = '#00a8b5';
    ctx.fillText(text, -0.07, -0.055);
    setShadow(pen, 'transparent', 0);
    ctx.fillStyle = '#c83276';
    ctx.fillText(text, 0.07, 0.07);
    ctx.fillStyle = art.cue.color;
    ctx.fillText(text, 0, 0);
  });
}

function drawGlitch(pen: Pen, art: ArtFrame): void {
  const { ctx } = pen;
  const { redCopy, cyanCopy, scanLine, glyph } = glitchArt(art);
  const glyphs = glyphRow(pen, art);
  const { width, height } = sizeOf(glyphs);
  const drawBand = (pose: Pose, color: string, from: number, to: number) =>
    drawPosed(pen, pose, () => {
      // The clip is set inside the pose, so the band moves along with its copy. For a height of
      // 1.08, the shares 0.09 to 0.47 reach from about -0.44 to -0.03.
      ctx.beginPath();
      ctx.rect(-width, (from - 0.5) * height, 2 * width, (to - from) * height);
      ctx.clip();
      ctx.fillStyle = color;
      drawGlyphs(pen, glyphs);
    });
  drawBand(redCopy, '#ff326d', 0.09, 0.47);
  drawBand(cyanCopy, '#00e5e5', 0.58, 0.88);
  ctx.fillStyle = art.cue.color;
  setShadow(pen, '#737cff', 0.24);
  drawGlyphs(pen, glyphs, glyph);

  setShadow(pen, '#00e5e5', 0.2);
  ctx.globalAlpha *= scanLine.opacity;
  ctx.fillStyle = '#b6fcffd1';
  // `top` is a percentage of the text's height plus 0.44 em: 0 is the upper edge, 50 the middle.
  const top = (scanLine.top / 100 - 0.5) * (height + 0.44);
  ctx.fillRect(-width / 2, top, width, 1.5 / pen.emPx);
}

function drawVertical(pen: Pen, art: ArtFrame): void {
  const { ctx, frame } = pen;
  const { gap, columnGap, seal, glyph } = verticalArt(art);
  // Each glyph counts as a word of its own, so a column can break after any of them. The rows of
  // `arrange` become columns here, with later ones further right.
  const lengths = art.glyphs.map(() => [COLUMN_LINE_HEIGHT]);
  const glyphs = arrange(lengths, gap, frame.height * MAX_COLUMN).map(({ along, across }, index) => ({
    text: art.glyphs[index]!,
    x: across * (1 + columnGap),
    y: along,
  }));
  // The column stays inside the frame.
  const half = Math.min(frame.height * 0.4, columnLength(art) / 2) + COLUMN_MARGIN;
  const middle = (art.cue.position_y / 100) * frame.height;
  // The origin is already at the cue's position, so only the correction is applied. In a frame 20
  // em high, a cue at 90% with a `half` of 6 has its middle at 18, is limited to 14, and moves up
  // by 4.
  ctx.translate(0, Math.max(half, Math.min(middle, frame.height - half)) - middle);
  ctx.fillStyle = art.cue.color;
  setShadow(pen, '#000000d9', 0.13, 0.04);
  drawGlyphs(pen, glyphs, glyph);

  setShadow(pen, 'transparent', 0);
  ctx.translate(0.93, sizeOf(glyphs).height / 2 + 0.09);
  drawPosed(pen, seal, () => {
    ctx.scale(0.58, 0.58);
    ctx.strokeStyle = '#b54d40';
    ctx.lineWidth = 0.07;
    ctx.strokeRect(-0.59, -0.59, 1.18, 1.18);
    ctx.fillStyle = '#bd5546';
    // The seal repeats the last glyph of the cue.
    ctx.fillText(art.glyphs.at(-1)!, 0, 0);
  });
}

function drawCollage(pen: Pen, art: ArtFrame): void {
  const { ctx } = pen;
  // Used for both the layout and the paper, so that tiles keep their gaps. A glyph 0.5 em wide
  // gets the minimum of 0.78, one of 1 em gets 1.18.
  const widthOf = (width: number) => Math.max(0.78, width + 0.18);
  const glyphs = glyphRow(pen, art, 0.045, widthOf);
  const tiles = glyphs.map((_, index) => collageTile(art, index));
  drawGlyphs(
    pen,
    glyphs,
    (index) => tiles[index]!.pose,
    (text, index) => {
      const { paper, ink } = tiles[index]!;
      const width = widthOf(ctx.measureText(text).width);
      // A dark rectangle slightly down and to the right, drawn first, looks like the shadow of the
      // paper.
      ctx.fillStyle = '#34221447';
      ctx.fillRect(0.035 - width / 2, 0.07 - 0.58, width, 1.16);
      ctx.fillStyle = paper;
      ctx.fillRect(-width / 2, -0.58, width, 1.16);
      ctx.fillStyle = ink;
      ctx.fillText(text, 0, 0);
    },
  );
}

/**
 * `weight` is what `drawArt` sets first; ink and cinematic replace it with the one from their art.
 */
const EFFECTS = {
  ink: { weight: 700, draw: drawInk },
  cinematic: { weight: 500, draw: drawCinematic },
  impact: { weight: 900, draw: drawImpact },
  glitch: { weight: 800, draw: drawGlitch },
  collage: { weight: 900, draw: drawCollage },
  vertical: { weight: 500, draw: drawVertical },
};

/** Draws a cue around the canvas's origin. `stagePx` is the size of a pixel of the editor's stage. */
export function drawArt(
  ctx: SKRSContext2D,
  { width, height }: Size,
  effect: keyof typeof EFFECTS,
  art: ArtFrame,
  fonts: string,
  stagePx: number,
): void {
  const { cue, fade } = art;
  const isColumn = effect === 'vertical';
  const fitting = (fittingFontSize(art) / 100) * (isColumn ? height : width);
  // The minimum wins over the fitting size, in which case `arrange` wraps the text. On a canvas of
  // 640 by 360, a font size of 10 is 36 pixels, a fitting size of 5 allows 32, and the minimum is
  // about 13, so an em is 32 pixels.
  const emPx = Math.max((isColumn ? 6 : 8) * stagePx, Math.min((cue.font_size / 100) * height, fitting));
  const isBrush = cue.font_family === 'calligraphy';
  const setFont = (weight: number, isItalic = isBrush) => {
    ctx.font = `${isItalic ? 'italic ' : ''}${weight} 1px ${fonts}`;
  };
  const { weight, draw } = EFFECTS[effect];
  setFont(isBrush ? 800 : weight);
  ctx.globalAlpha = fade;
  // Together with the 1px font, this makes text `emPx` pixels large.
  ctx.scale(emPx, emPx);
  draw({ ctx, emPx, frame: { width: width / emPx, height: height / emPx }, setFont }, art);
}
