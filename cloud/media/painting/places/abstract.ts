import {
  across,
  between,
  fade,
  fillDown,
  type Point,
  pick,
  radial,
  relief,
  somewhere,
  vertical,
} from '../canvas';
import { drawBloom, leaf } from '../figures/drawings/things';
import { mix } from '../palettes';
import type { Place } from './place';

const nowhere = { x: 0.5, y: 0.86, height: 0 };

/** A planet that fills half of the sky, and its moons. */
export const space: Place = (easel) => {
  const { ctx, palette, top, bottom, random } = easel;
  const deep = mix(palette.near, '#05060f', 0.45);
  fillDown(
    easel,
    vertical(top, bottom, deep, mix(deep, palette.mid, 0.5), mix(palette.mid, palette.sky[1], 0.35)),
  );
  for (let cloud = 0; cloud < 6; cloud++)
    ctx.glow(
      pick(easel, [palette.accent, palette.second, palette.sky[1]]),
      across(easel),
      random() * 0.8,
      0.2 + random() * 0.3,
      0.22,
    );
  for (let star = 0; star < 260; star++) {
    const size = 0.0007 + random() ** 6 * 0.004;
    ctx.oval(fade(palette.light, 0.3 + random() * 0.7), ...somewhere(easel), size);
  }
  easel.paintSights?.(0.2, 0.2);
  const isNear = random() < 0.5;
  const [x, y, size] = isNear
    ? [between(easel, 0.2, 0.8), 1.32, 0.72]
    : [between(easel, 0.6, 0.74), 0.34, between(easel, 0.15, 0.22)];
  const body = pick(easel, [palette.accent, palette.second, mix(palette.sky[2], palette.accent, 0.3)]);
  const ring = (from: number, to: number) => {
    for (let band = 0; band < 9; band++) {
      ctx.strokeStyle = fade(mix(palette.light, body, 0.3), 0.2 + ((band * 7) % 5) * 0.13);
      ctx.lineWidth = size * 0.045;
      ctx.beginPath();
      ctx.ellipse(x, y, size * (1.35 + band * 0.055), size * (0.3 + band * 0.014), -0.35, from, to);
      ctx.stroke();
    }
  };
  if (!isNear) ring(Math.PI, Math.PI * 2);
  ctx.glow(body, x, y, size * 1.45, 0.55);
  ctx.oval(body, x, y, size);
  ctx.save();
  ctx.clip();
  for (let band = 0; band < 11; band++) {
    const level = y - size + (band * size * 2) / 11;
    ctx.blob(fade(mix(body, band % 2 ? palette.light : palette.near, 0.4), 0.45), [
      [x - size * 1.2, level],
      [x - size * 0.3, level + size * 0.06 * Math.sin(band * 2)],
      [x + size * 0.4, level - size * 0.05],
      [x + size * 1.2, level],
      [x + size * 1.2, level + size * 0.07],
      [x, level + size * 0.1],
      [x - size * 1.2, level + size * 0.08],
    ]);
  }
  ctx.oval(
    radial(
      x - size * 0.45,
      y - size * 0.55,
      size * 1.9,
      fade(palette.light, 0.45),
      fade(deep, 0.05),
      fade(deep, 0.9),
    ),
    x,
    y,
    size * 1.02,
  );
  ctx.restore();
  if (!isNear) ring(0, Math.PI);
  const moon = isNear ? [between(easel, 0.2, 0.8), 0.2, 0.045] : [0.2, 0.62, 0.03];
  ctx.oval(
    radial(
      moon[0]! - 0.02,
      moon[1]! - 0.02,
      moon[2]! * 2,
      palette.light,
      mix(palette.mid, palette.light, 0.3),
      deep,
    ),
    moon[0]!,
    moon[1]!,
    moon[2]!,
  );
  return isNear ? { x: 0.5, y: 0.66, height: 0.42 } : { x: 0.34, y: 0.84, height: 0.44 };
};

/** Long folds of light. */
export const waves: Place = (easel) => {
  const { ctx, palette, left, right, top, bottom, random } = easel;
  fillDown(easel, vertical(top, bottom, ...palette.sky));
  const colours = [palette.sky[2], palette.accent, palette.second, palette.far, palette.mid, palette.near];
  const turn = between(easel, -0.5, 0.5);
  ctx.at(
    0.5,
    0.5,
    1,
    () => {
      for (let fold = 0; fold < 13; fold++) {
        const level = -0.85 + fold * 0.135;
        const phase = random() * 1.2 + fold * 0.5;
        const points = Array.from({ length: 12 }, (_, index): Point => {
          const x = (left - 0.5) * 1.8 + ((right - left) * 1.8 * index) / 11;
          return [x, level + Math.sin(x * 3.4 + phase) * 0.09 + Math.sin(x * 7.1 + phase * 2) * 0.025];
        });
        const colour = colours[(fold * 5 + Math.floor(random() * 2)) % colours.length]!;
        ctx.blob(
          vertical(
            level - 0.1,
            level + 0.26,
            mix(colour, palette.light, 0.42),
            colour,
            mix(colour, palette.near, 0.35),
          ),
          [...points, [3, 2.5], [-3, 2.5]],
        );
      }
    },
    turn,
  );
  return nowhere;
};

/** Quarter circles, stripes and discs on a grid. */
export const tiles: Place = (easel) => {
  const { ctx, palette, left, right, top, bottom, random } = easel;
  const colours = [palette.accent, palette.second, palette.mid, palette.near, palette.light, palette.sky[1]];
  fillDown(easel, palette.light);
  const size = 0.2;
  for (let x = Math.floor(left / size) * size; x < right; x += size) {
    for (let y = Math.floor(top / size) * size; y < bottom; y += size) {
      const ground = pick(easel, colours);
      const figure = pick(
        easel,
        colours.filter((colour) => colour !== ground),
      );
      const third = pick(
        easel,
        colours.filter((colour) => colour !== figure),
      );
      ctx.box(ground, x, y, size + 0.001, size + 0.001);
      ctx.save();
      ctx.beginPath();
      ctx.rect(x, y, size, size);
      ctx.clip();
      ctx.at(
        x + size / 2,
        y + size / 2,
        size,
        () => {
          const kind = Math.floor(random() * 6);
          if (kind < 2)
            for (const [ring, tone] of [
              [1, figure],
              [0.66, third],
              [0.33, figure],
            ] as const)
              ctx.oval(tone, -0.5, -0.5, ring);
          if (kind === 2)
            for (const [ring, tone] of [
              [0.42, figure],
              [0.2, third],
            ] as const)
              ctx.oval(tone, 0, 0, ring);
          if (kind === 3)
            for (let bar = 0; bar < 4; bar++) ctx.box(figure, -0.5 + bar * 0.25, -0.5, 0.125, 1);
          if (kind === 4) for (const side of [-0.5, 0.5]) ctx.oval(figure, side, 0, 0.5);
          if (kind === 5)
            for (const side of [-0.5, 0])
              ctx.at(side, -0.5, 1, () =>
                ctx.blob(figure, [0, 0, 0.44, 0.12, 0.5, 0.5, 0.5, 1, 0.06, 0.88, 0, 0.5]),
              );
        },
        (Math.floor(random() * 4) * Math.PI) / 2,
      );
      ctx.restore();
    }
  }
  return nowhere;
};

/** Leaves and blossom as on a printed cloth. */
export const botanical: Place = (easel) => {
  const { ctx, palette, left, right, top, bottom, random } = easel;
  const ground = pick(easel, [palette.near, palette.sky[2], mix(palette.mid, palette.near, 0.4)]);
  const isDark = ground !== palette.sky[2];
  fillDown(easel, ground);
  const step = 0.25;
  let row = 0;
  for (let y = top - 0.1; y < bottom + 0.2; y += step * 0.72) {
    row += 1;
    for (let x = left - 0.2 + (row % 2) * step * 0.5; x < right + 0.2; x += step) {
      const turn = random() * Math.PI * 2;
      for (let index = 0; index < 5; index++)
        leaf(
          ctx,
          mix(isDark ? palette.far : palette.mid, index % 2 ? palette.second : palette.mid, 0.4),
          x,
          y,
          0.13 + random() * 0.03,
          turn + index * 1.26,
        );
      drawBloom(
        ctx,
        pick(easel, ['rose', 'daisy', 'tulip', 'lotus']),
        pick(easel, [palette.accent, palette.second, palette.light]),
        x,
        y,
        0.055 + random() * 0.025,
        turn,
      );
      for (let berry = 0; berry < 3; berry++)
        ctx.oval(
          palette.accent,
          x + step / 2 + Math.cos(berry * 2.1 + turn) * 0.016,
          y + 0.01 + Math.sin(berry * 2.1 + turn) * 0.016,
          0.008,
        );
    }
  }
  return nowhere;
};

/** Cut paper: simple shapes that nearly touch. */
export const cutouts: Place = (easel) => {
  const { ctx, palette, left, right, top, bottom, random } = easel;
  const colours = [palette.accent, palette.second, palette.mid, palette.near, palette.far];
  fillDown(easel, mix(palette.light, '#f3ead9', 0.5));
  for (let column = 0; column < 3; column++) {
    const width = (right - left) / 3;
    for (let row = 0; row < 3; row++) {
      const height = (bottom - top) / 3;
      const [x, y, size] = [
        left + width * (column + 0.5),
        top + height * (row + 0.5),
        Math.min(width, height),
      ];
      ctx.box(
        pick(easel, [...colours, palette.sky[1]]),
        x - width * 0.47,
        y - height * 0.47,
        width * 0.94,
        height * 0.94,
        0.01,
      );
      ctx.at(
        x,
        y,
        size * 0.42,
        () => {
          const colour = pick(easel, [palette.light, '#f3ead9', palette.accent]);
          const lobes = 4 + Math.floor(random() * 5);
          const kind = Math.floor(random() * 3);
          const points = Array.from({ length: lobes * 2 }, (_, index): Point => {
            const angle = (index / (lobes * 2)) * Math.PI * 2;
            const reach = (index % 2 ? 0.34 : 0.95) * (kind ? 1 : 0.8 + random() * 0.4);
            return [Math.cos(angle) * reach, Math.sin(angle) * reach];
          });
          if (kind < 2) ctx.blob(colour, points);
          else {
            ctx.line(colour, 0.12, [0, 0.95, 0.06, 0.2, 0, -0.9]);
            for (let frond = 0; frond < 5; frond++)
              for (const side of [-1, 1])
                ctx.blob(colour, [
                  [0, 0.6 - frond * 0.32],
                  [side * 0.4, 0.3 - frond * 0.32],
                  [side * (0.85 - frond * 0.1), 0.2 - frond * 0.32],
                  [side * 0.5, 0.5 - frond * 0.32],
                ]);
          }
        },
        random() * 6,
      );
    }
  }
  return nowhere;
};

/** Lights of a town, out of focus behind a wet pane. */
export const pane: Place = (easel) => {
  const { ctx, palette, top, bottom, random } = easel;
  const deep = mix(palette.near, palette.mid, 0.4);
  fillDown(easel, vertical(top, bottom, deep, mix(palette.mid, palette.sky[1], 0.4), palette.near));
  for (let light = 0; light < 46; light++) {
    const [x, y, size] = [across(easel), 0.5 + (random() + random() - 1) * 0.55, 0.018 + random() * 0.055];
    const colour = pick(easel, [palette.accent, palette.second, palette.light, palette.sky[2]]);
    ctx.save();
    ctx.globalCompositeOperation = 'screen';
    ctx.oval(radial(x, y, size, fade(colour, 0.35), fade(colour, 0.5), fade(colour, 0.1)), x, y, size);
    ctx.restore();
  }
  for (let drop = 0; drop < 170; drop++) {
    const [x, y, size] = [...somewhere(easel), 0.002 + random() ** 4 * 0.016];
    ctx.oval(
      radial(
        x,
        y + size * 0.4,
        size * 1.4,
        fade(palette.light, 0.75),
        fade(palette.sky[1], 0.35),
        fade(palette.near, 0.6),
      ),
      x,
      y,
      size,
      size * 1.15,
    );
    ctx.oval(fade('#ffffff', 0.8), x - size * 0.3, y - size * 0.4, size * 0.2);
    if (size > 0.009)
      ctx.line(fade(palette.light, 0.16), size * 1.1, [
        [x, y - size],
        [x + 0.004, y - 0.08],
        [x - 0.002, y - 0.1 - random() * 0.25],
      ]);
  }
  return nowhere;
};

/** A few flowers from so near that the rest of the bed is a blur. */
export const blossom: Place = (easel) => {
  const { palette, left, right, top, bottom, random } = easel;
  const ground = palette.isDark ? palette.near : mix(palette.sky[1], palette.far, 0.4);
  fillDown(
    easel,
    vertical(top, bottom, mix(ground, palette.light, 0.3), ground, mix(ground, palette.near, 0.5)),
  );
  easel.ctx.glow(palette.light, ...palette.from, 0.8, 0.5);
  const kind = pick(easel, ['rose', 'daisy', 'lotus', 'tulip', 'sunflower'] as const);
  const colours = [palette.accent, palette.second, mix(palette.accent, palette.light, 0.5)];
  const stem = mix('#5f8a5f', palette.mid, 0.45);
  const bed = (count: number, size: number, blur: number) =>
    relief(easel, { blur, rim: blur ? 0 : 0.4, air: blur ? 0.35 : 0.06 }, (layer) => {
      for (let flower = 0; flower < count; flower++) {
        const x = left + ((right - left) * (flower + 0.3 + random() * 0.4)) / count;
        const y = between(easel, 0.28, 0.62);
        layer.limb(stem, size * 0.09, size * 0.06, [x + 0.06, bottom + 0.1, x + 0.03, 0.8, x, y]);
        for (const side of [-1, 1])
          leaf(layer, stem, x + 0.03, y + size * 2, size * 1.5, side > 0 ? -0.5 : Math.PI + 0.5);
        drawBloom(
          layer,
          kind,
          pick(easel, colours),
          x,
          y,
          size * (0.85 + random() * 0.3),
          (random() - 0.5) * 0.5,
        );
      }
    });
  bed(7, 0.09, 9);
  bed(4, 0.13, 4);
  bed(random() < 0.5 ? 1 : 2, 0.22, 0);
  return nowhere;
};
