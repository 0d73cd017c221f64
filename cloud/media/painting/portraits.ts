import type { SKRSContext2D } from '@napi-rs/canvas';
import { seededRandom } from '../random';
import type { Size } from '../ratios';
import { createEasel, type Easel, fillDown, pick, relief, vertical } from './canvas';
import { drawPerson } from './figures/drawings/people';
import { drawPortrait } from './figures/drawings/portrait';
import { figures } from './figures/figures';
import { finishes } from './finishes';
import { type Hour, mix, palettes } from './palettes';
import { animalsIn, lookOf } from './shots';
import { isWhole, placeFigure } from './subjects';

const LOOK_SHEET = { width: 832, height: 468 };

const backdropHours: Hour[] = ['dawn', 'day', 'spring', 'autumn', 'frost', 'cream', 'dusk', 'violet'];

function backdrop(seed: string, size: Size): Easel {
  const random = seededRandom(`backdrop ${seed}`);
  const palette = palettes[pick({ random }, backdropHours)];
  const easel = createEasel(size, { ...palette, from: [random() < 0.5 ? 0.15 : 0.85, 0.15] }, random);
  const { ctx, top, bottom } = easel;
  const ground = pick(easel, [palette.sky[1], palette.second, palette.far]);
  fillDown(easel, vertical(top, bottom, mix(ground, palette.light, 0.25), mix(ground, palette.mid, 0.25)));
  ctx.glow(palette.light, easel.palette.from[0], 0.2, 0.8, 0.4);
  return easel;
}

export function paintAvatar(seed: string, edge: number): SKRSContext2D {
  const easel = backdrop(seed, { width: edge, height: edge });
  const turn = pick(easel, [-0.6, -0.3, 0.3, 0.6]);
  const expression = { turn, closed: easel.random() < 0.2, smile: 0.4 + easel.random() * 0.6 };
  relief(easel, { volume: 0.26 }, (layer) =>
    layer.at(0.5 - turn * 0.04, 0.47, 0.27, () => drawPortrait(layer, lookOf(seed), expression)),
  );
  finishes.plain(easel);
  return easel.ctx;
}

/** A character in three views: a person's face between the whole figure from the front and from behind. */
export function paintLookSheet(seed: string): SKRSContext2D {
  const easel = backdrop(seed, LOOK_SHEET);
  const [animal] = animalsIn([seed]).filter(isWhole);
  if (animal) {
    const { size, stands } = figures[animal.name];
    // Whoever flies always takes the middle.
    const places = stands === 'air' ? [0.5] : [-0.1, 0.5, 1.1];
    for (const x of places) {
      const height = (x === 0.5 ? 0.8 : 0.4) / Math.max(1, size);
      placeFigure(easel, animal, { x, y: 0.9, height }, 0, 1);
    }
    finishes.plain(easel);
    return easel.ctx;
  }
  const look = lookOf(seed);
  relief(easel, { volume: 0.2 }, (layer) => {
    layer.at(-0.12, 0.94, 0.86, () => drawPerson(layer, look, 'stand'));
    layer.at(1.12, 0.94, 0.86, () => drawPerson(layer, look, 'stand', true));
    layer.at(0.5, 0.46, 0.235, () => drawPortrait(layer, look, { turn: 0.3, closed: false, smile: 0.5 }));
  });
  finishes.plain(easel);
  return easel.ctx;
}
