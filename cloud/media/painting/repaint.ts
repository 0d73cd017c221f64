import type { Image, SKRSContext2D } from '@napi-rs/canvas';
import { seededRandom } from '../random';
import type { Size } from '../ratios';
import { createEasel, fillDown, fillWith, pick, unseen, vertical } from './canvas';
import { type FinishName, finishes } from './finishes';
import { originalOf, readSeed } from './motif';
import { palettes } from './palettes';
import { film, readShot } from './shots';
import { sights } from './sights';
import { paletteOf } from './tint';
import { drawTitle } from './title';
import { weathers } from './weather';

const FREE_FINISHES: FinishName[] = ['watercolour', 'oil'];
const MAX_ZOOM = 0.08;
const FOREGROUND = { x: 0.5, y: 0.95, height: 0.75 };

/** Draws an existing image in the light, the weather and the finish that the seed names, with the cast of its shot. */
export function repaint(image: Image, seed: string, size: Size, title = ''): SKRSContext2D {
  const random = seededRandom(`image ${originalOf(seed)}`);
  const {
    hour,
    weather,
    sights: inSky,
    removed = [],
    tint,
    finish = hour || weather || tint ? 'plain' : pick({ random }, FREE_FINISHES),
  } = readSeed(seed);
  const light = palettes[hour ?? 'day'];
  const easel = createEasel(size, tint ? paletteOf(tint, light) : light, random);
  easel.removed = removed;
  const easelFor = (name: string) => (removed.includes(name) ? unseen(easel) : easel);
  const { ctx, palette, top, bottom } = easel;

  ctx.save();
  ctx.imageSmoothingQuality = 'high';
  // Images of one batch differ a little in their crop.
  fillWith(easel, image, 1 + random() * MAX_ZOOM);
  ctx.restore();

  if (hour || tint) {
    ctx.save();
    const mode = palette.isDark ? 'multiply' : 'soft-light';
    ctx.globalCompositeOperation = tint ? 'color' : mode;
    ctx.globalAlpha = palette.isDark ? 0.6 : 0.8;
    fillDown(easel, vertical(top, bottom, ...palette.sky));
    ctx.restore();
  }
  for (const sight of inSky) sights[sight](easelFor(sight), 0.8, 0.16);
  const [, shot] = seed.split('--');
  if (shot?.startsWith('beside')) {
    // Lists show only the middle square of an image.
    const edge = Math.min(size.width, size.height) / 2;
    const added = createEasel({ width: edge, height: edge }, palette, random);
    added.removed = removed;
    film(added, FOREGROUND, readShot(shot));
    ctx.save();
    ctx.resetTransform();
    ctx.drawImage(added.ctx.canvas, size.width / 2 - edge, size.height - edge);
    ctx.restore();
  } else if (shot) film(easel, FOREGROUND, readShot(shot));
  if (weather) weathers[weather](easelFor(weather));
  finishes[finish](easel);
  drawTitle(easel, title);
  return ctx;
}
