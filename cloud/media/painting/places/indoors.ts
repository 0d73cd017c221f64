import { across, between, type Easel, fade, fillDown, type Point, pick, relief, vertical } from '../canvas';
import { leaf } from '../figures/drawings/things';
import { mix } from '../palettes';
import { clouds, type Place, ridge, sky } from './place';

function pot(easel: Easel, x: number, y: number, size: number): void {
  const { palette, random } = easel;
  relief(easel, { rim: 0.35 }, (layer) => {
    for (let stem = 0; stem < 11; stem++) {
      const turn = -Math.PI / 2 + (stem - 5) * 0.24 + (random() - 0.5) * 0.15;
      const length = size * (0.6 + random() * 0.5);
      const tip: Point = [x + Math.cos(turn) * length * 0.6, y - size * 0.35 + Math.sin(turn) * length * 0.8];
      layer.line('#4f7657', size * 0.016, [
        [x, y - size * 0.3],
        [x + (tip[0] - x) * 0.35, tip[1] * 0.5 + (y - size * 0.3) * 0.5],
        tip,
      ]);
      leaf(
        layer,
        mix('#5f8a5f', palette.mid, random() * 0.5),
        tip[0] - Math.cos(turn) * size * 0.1,
        tip[1] - Math.sin(turn) * size * 0.1,
        size * 0.42,
        turn + (stem - 5) * 0.1,
      );
    }
    layer.blob(mix(palette.accent, palette.mid, 0.25), [
      [x - size * 0.2, y - size * 0.38],
      [x + size * 0.2, y - size * 0.38],
      [x + size * 0.15, y],
      [x - size * 0.15, y],
    ]);
  });
}

/** A tall window, its light on the floor, plants and a rug. */
export const room: Place = (easel) => {
  const { ctx, palette, left, right, top, bottom, random } = easel;
  const wall = palette.isDark ? mix(palette.mid, palette.near, 0.3) : mix('#efe4d2', palette.sky[1], 0.35);
  const floor = 0.8;
  const isLeft = random() < 0.5;
  const [x, width, y, height] = [isLeft ? 0.08 : 0.42, 0.5, 0.1, 0.56];
  ctx.save();
  ctx.beginPath();
  ctx.rect(x, y, width, height);
  ctx.clip();
  sky(easel, 0.6, [isLeft ? x + 0.15 : x + width - 0.15, y + 0.12]);
  clouds(easel, 0.12, 0.4, 4, 0.8);
  ridge(easel, mix(palette.far, palette.sky[2], 0.25), 0.5, 0.06, 0.5);
  ridge(easel, palette.mid, 0.58, 0.03, 0.2);
  easel.paintOutside?.();
  ctx.restore();
  ctx.beginPath();
  ctx.rect(left, top, right - left, floor - top);
  ctx.rect(x, y, width, height);
  ctx.fillStyle = vertical(top, floor, mix(wall, palette.near, 0.12), wall);
  ctx.fill('evenodd');
  const frame = mix('#fffaf0', palette.mid, palette.isDark ? 0.55 : 0.08);
  for (const bar of [x - 0.012, x + width / 2 - 0.006, x + width])
    ctx.box(frame, bar, y - 0.012, 0.013, height + 0.024);
  for (const bar of [y - 0.012, y + height * 0.36, y + height])
    ctx.box(frame, x - 0.012, bar, width + 0.025, 0.013);
  ctx.box(frame, x - 0.04, y + height + 0.01, width + 0.08, 0.02, 0.004);
  const curtain = mix(palette.accent, '#fffaf0', palette.isDark ? 0.1 : 0.5);
  relief(easel, { rim: 0.2, volume: 0.25 }, (layer) => {
    for (const side of [0, 1]) {
      for (let fold = 0; fold < 5; fold++) {
        const from = side ? x + width + 0.03 - fold * 0.024 : x - 0.05 + fold * 0.024;
        layer.limb(mix(curtain, palette.near, (fold % 2) * 0.14), 0.03, 0.036, [
          [from, y - 0.03],
          [from + (side ? -0.008 : 0.008), 0.42],
          [from, floor - 0.02],
        ]);
      }
    }
    layer.box(palette.near, x - 0.09, y - 0.045, width + 0.18, 0.01, 0.005);
  });
  const wood = mix('#b98a5c', palette.mid, palette.isDark ? 0.6 : 0.25);
  fillDown(easel, vertical(floor, bottom, wood, mix(wood, palette.near, 0.35)), floor);
  for (let board = 0; board < 14; board++)
    ctx.line(fade(palette.near, 0.18), 0.002, [
      [0.5 + (board - 7) * 0.13, floor],
      [0.5 + (board - 7) * 0.24, bottom],
    ]);
  ctx.box(mix(frame, wall, 0.3), left, floor - 0.014, right - left, 0.016);
  const slant = isLeft ? 0.16 : -0.16;
  ctx.save();
  ctx.globalCompositeOperation = 'screen';
  for (const pane of [0, 1])
    ctx.polygon(fade(palette.light, palette.isDark ? 0.22 : 0.4), [
      [x + 0.02 + pane * width * 0.5 + slant * 0.3, floor + 0.02],
      [x - 0.02 + (pane + 1) * width * 0.5 + slant * 0.3, floor + 0.02],
      [x + (pane + 1) * width * 0.5 + slant, floor + 0.15],
      [x + 0.04 + pane * width * 0.5 + slant, floor + 0.15],
    ]);
  ctx.restore();
  const wallX = isLeft ? 0.8 : 0.2;
  for (const [dx, dy, size] of [
    [-0.06, 0.18, 0.13],
    [0.06, 0.24, 0.1],
  ] as const) {
    ctx.box(mix(palette.near, wood, 0.4), wallX + dx - size / 2, dy, size, size * 1.25);
    ctx.box('#fbf6ea', wallX + dx - size / 2 + 0.008, dy + 0.008, size - 0.016, size * 1.25 - 0.016);
    ctx.oval(
      pick(easel, [palette.accent, palette.second, palette.mid]),
      wallX + dx,
      dy + size * 0.62,
      size * 0.22,
      size * 0.27,
    );
  }
  pot(easel, isLeft ? 0.9 : 0.1, 0.89, between(easel, 0.28, 0.36));
  if (palette.isDark) ctx.glow(palette.accent, wallX, 0.5, 0.4, 0.35);
  return { x: isLeft ? 0.42 : 0.58, y: 0.95, height: 0.58 };
};

/** The seat by the window of a moving train. */
export const carriage: Place = (easel) => {
  const { ctx, palette, left, right, top, bottom, random } = easel;
  sky(easel, 0.6);
  clouds(easel, 0.12, 0.42, 5, 0.8);
  ridge(easel, mix(palette.far, palette.sky[2], 0.2), 0.5, 0.07, 0.6);
  ridge(easel, mix(palette.far, palette.mid, 0.5), 0.57, 0.03, 0.2);
  for (let post = 0; post < 26; post++)
    ctx.oval(
      fade(mix(palette.mid, palette.near, 0.5), 0.8),
      across(easel),
      0.61 + random() * 0.04,
      0.05 + random() * 0.08,
      0.012,
    );
  easel.paintOutside?.();
  const wall = mix('#d9cfbd', palette.mid, palette.isDark ? 0.7 : 0.25);
  ctx.fillStyle = vertical(top, bottom, wall, mix(wall, palette.near, 0.45));
  ctx.beginPath();
  ctx.rect(left, top, right - left, bottom - top);
  ctx.roundRect(0.07, 0.08, 0.86, 0.56, 0.06);
  ctx.fill('evenodd');
  ctx.strokeStyle = mix(palette.near, wall, 0.35);
  ctx.lineWidth = 0.018;
  ctx.beginPath();
  ctx.roundRect(0.07, 0.08, 0.86, 0.56, 0.06);
  ctx.stroke();
  ctx.save();
  ctx.globalCompositeOperation = 'screen';
  for (const x of [0.2, 0.32])
    ctx.polygon(fade(palette.light, 0.14), [x, 0.09, x + 0.07, 0.09, x - 0.1, 0.63, x - 0.17, 0.63]);
  ctx.restore();
  relief(easel, { rim: 0.3 }, (layer) => {
    const seat = mix(palette.accent, palette.near, 0.3);
    layer.blob(seat, [0.72, bottom + 0.1, 0.74, 0.62, 0.79, 0.5, 0.92, 0.47, 1.05, 0.5, 1.1, bottom + 0.1]);
    layer.box(mix(seat, '#ffffff', 0.14), 0.8, 0.5, 0.2, 0.1, 0.03);
    layer.box(mix('#b98a5c', palette.mid, 0.3), 0.12, 0.77, 0.34, 0.024, 0.01);
    layer.limb(palette.near, 0.02, 0.02, [0.14, 0.79, 0.14, bottom]);
  });
  return { x: 0.66, y: 1.14, height: 0.86 };
};

/** Bare boards in front of a plain wall, for images of things. */
export const table: Place = (easel) => {
  const { ctx, palette, left, right, top, bottom, random } = easel;
  const wall = palette.isDark
    ? mix(palette.mid, palette.sky[1], 0.4)
    : mix(palette.sky[1], pick(easel, [palette.second, palette.far, palette.sky[2]]), 0.45);
  fillDown(easel, vertical(top, 0.74, mix(wall, palette.near, 0.16), wall));
  ctx.glow(palette.light, palette.from[0], palette.from[1], 0.8, 0.45);
  if (random() < 0.6) {
    ctx.save();
    ctx.globalCompositeOperation = 'screen';
    ctx.filter = 'blur(3px)';
    const slant = palette.from[0] > 0.5 ? -0.22 : 0.22;
    for (const pane of [0, 1])
      for (const row of [0, 1]) {
        const [x, y] = [0.3 + pane * 0.2 + row * slant * 0.5, 0.1 + row * 0.25];
        ctx.polygon(fade(palette.light, 0.32), [
          [x, y],
          [x + 0.18, y + 0.02],
          [x + 0.18 + slant * 0.45, y + 0.24],
          [x + slant * 0.45, y + 0.22],
        ]);
      }
    ctx.restore();
  }
  const top2 = mix(
    pick(easel, ['#c99a6a', '#efe6d6', palette.accent]),
    palette.mid,
    palette.isDark ? 0.55 : 0.22,
  );
  fillDown(easel, vertical(0.7, bottom, top2, mix(top2, palette.near, 0.4)), 0.72);
  ctx.box(fade(palette.light, 0.4), left, 0.72, right - left, 0.004);
  return { x: 0.5, y: 0.86, height: 0.6 };
};
