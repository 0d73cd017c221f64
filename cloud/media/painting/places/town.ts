import {
  across,
  between,
  type Context,
  type Easel,
  fade,
  fillDown,
  type Point,
  pick,
  relief,
  vertical,
} from '../canvas';
import { drawLantern } from '../figures/drawings/things';
import { drawTrain } from '../figures/drawings/vehicles';
import { fontOf } from '../fonts';
import { mix } from '../palettes';
import { clouds, mist, type Place, reflect, ridge, sky, sun } from './place';

/** Houses from edge to edge with some of their windows lit. */
function skyline(
  { ctx, palette, left, right, bottom, random }: Easel,
  colour: string,
  level: number,
  width: number,
  lit: number,
): void {
  for (let x = left - random() * width; x < right; ) {
    const [wide, top] = [width * (0.7 + random() * 0.8), level - random() * width * 2.2];
    ctx.box(
      vertical(top, top + 0.4, colour, mix(colour, palette.sky[2], 0.28)),
      x,
      top,
      wide + 0.002,
      bottom - top,
    );
    if (random() < 0.3) ctx.line(colour, 0.003, [x + wide / 2, top, x + wide / 2, top - width * 0.6]);
    if (random() < 0.25) ctx.box(colour, x + wide * 0.2, top - width * 0.14, wide * 0.35, width * 0.2);
    const [gapX, gapY] = [width * 0.17, width * 0.2];
    for (let column = x + gapX * 0.6; column < x + wide - gapX * 0.7; column += gapX) {
      for (let row = top + gapY * 0.7; row < level + 0.3; row += gapY) {
        if (random() > lit) continue;
        ctx.box(
          random() < 0.8 ? fade(palette.light, 0.55 + random() * 0.4) : palette.accent,
          column,
          row,
          gapX * 0.5,
          gapY * 0.48,
        );
      }
    }
    x += wide;
  }
}

/** A roof above the town, with washing, a railing and the whole sky. */
export const rooftop: Place = (easel) => {
  const { palette, left, right, bottom, random } = easel;
  const lit = palette.isDark ? 0.5 : 0.16;
  sky(easel);
  if (random() < 0.5) sun(easel, between(easel, 0.05, 0.13));
  else clouds(easel, 0.05, 0.5, 6, 0.7);
  skyline(easel, mix(palette.far, palette.sky[2], 0.35), 0.66, 0.09, lit * 0.5);
  mist(easel, 0.74, 0.2, 0.5);
  skyline(easel, mix(palette.far, palette.mid, 0.6), 0.8, 0.13, lit);
  mist(easel, 0.86, 0.14, 0.35);
  fillDown(easel, vertical(0.85, bottom, mix(palette.mid, palette.near, 0.55), palette.near), 0.86);
  const tank = random() < 0.5 ? left + 0.1 : right - 0.1;
  relief(easel, { rim: 0.4 }, (layer) => {
    for (const leg of [-0.07, 0.07])
      layer.limb(palette.near, 0.014, 0.014, [tank + leg, 0.9, tank + leg * 0.9, 0.7]);
    layer.box(mix(palette.mid, palette.accent, 0.2), tank - 0.09, 0.52, 0.18, 0.2, 0.01);
    layer.polygon(mix(palette.near, palette.accent, 0.15), [tank - 0.1, 0.53, tank, 0.46, tank + 0.1, 0.53]);
    layer.box(palette.near, left, 0.79, right - left, 0.012);
    for (let post = left; post < right; post += 0.045) layer.box(palette.near, post, 0.79, 0.005, 0.08);
  });
  return { x: tank < 0.5 ? 0.62 : 0.38, y: 0.95, height: 0.5 };
};

const signs = ['茶', '花', '麵', '書', '酒', '夜', '音', '湯'];

function shop(easel: Easel, x: number, width: number, floor: number): void {
  const { ctx, palette, random } = easel;
  const height = width * 0.8;
  const wall = mix(pick(easel, [palette.mid, palette.far, palette.near]), palette.accent, random() * 0.22);
  const storeys = random() * 0.22;
  const rise = floor - height - (easel.paintSights ? 0.16 : 0.2 + storeys);
  ctx.box(
    vertical(rise, floor, mix(wall, palette.sky[1], 0.15), mix(wall, palette.near, 0.25)),
    x,
    rise,
    width,
    floor - rise,
  );
  ctx.box(mix(wall, palette.near, 0.5), x - 0.005, rise - 0.008, width + 0.01, 0.018);
  const isLit = palette.isDark || random() < 0.4;
  const count = Math.max(2, Math.round(width / 0.09));
  for (let row = rise + 0.045; row < floor - height - 0.05; row += 0.105) {
    for (let window = 0; window < count; window++) {
      const [left, size] = [x + ((window + 0.5) * width) / count - 0.022, 0.044];
      const pane =
        isLit && random() < 0.5 ? mix(palette.light, palette.accent, 0.15) : mix(wall, palette.near, 0.55);
      ctx.box(mix(wall, palette.near, 0.6), left - 0.004, row - 0.004, size + 0.008, 0.07);
      ctx.box(pane, left, row, size, 0.062);
      ctx.box(mix(wall, palette.near, 0.6), left + size / 2 - 0.0015, row, 0.003, 0.062);
      if (random() < 0.3)
        for (let pot = 0; pot < 4; pot++)
          ctx.oval(mix('#6f9c57', palette.mid, 0.35), left + 0.006 + pot * 0.011, row + 0.063, 0.009, 0.011);
    }
  }
  const front = floor - height;
  const inside = mix(palette.light, palette.accent, 0.22);
  ctx.box(
    vertical(front, floor, inside, mix(inside, palette.accent, 0.35)),
    x + 0.02,
    front + 0.04,
    width - 0.04,
    height - 0.04,
  );
  for (let shelf = 0; shelf < 3; shelf++) {
    const y = front + 0.1 + shelf * height * 0.24;
    ctx.box(fade(palette.near, 0.35), x + 0.03, y, width * 0.5, 0.004);
    for (let item = 0; item < 8; item++)
      ctx.box(
        fade(pick(easel, [palette.near, palette.accent, palette.second, palette.mid]), 0.5),
        x + 0.035 + item * width * 0.058,
        y - 0.024 - random() * 0.012,
        width * 0.04,
        0.03,
      );
  }
  const door = x + width * 0.62;
  ctx.box(mix(palette.near, wall, 0.3), door, front + 0.05, width * 0.26, height - 0.05);
  ctx.box(mix(inside, palette.light, 0.4), door + 0.008, front + 0.06, width * 0.26 - 0.016, height * 0.6);
  const awning = pick(easel, [palette.accent, palette.second, mix(palette.accent, palette.near, 0.3)]);
  const stripes = 9;
  for (let stripe = 0; stripe < stripes; stripe++) {
    const [from, step] = [x + 0.005 + (stripe * (width - 0.01)) / stripes, (width - 0.01) / stripes];
    ctx.fillStyle = stripe % 2 ? mix(awning, '#fffaf0', 0.7) : awning;
    ctx.beginPath();
    ctx.moveTo(from, front + 0.015);
    ctx.lineTo(from + step, front + 0.015);
    ctx.lineTo(from + step, front + 0.07);
    ctx.arc(from + step / 2, front + 0.07, step / 2, 0, Math.PI);
    ctx.fill();
  }
  if (random() < 0.75) {
    const [signX, signY] = [x + width - 0.02, front - 0.13];
    const tone = pick(easel, [palette.accent, palette.light, palette.second]);
    if (palette.isDark) ctx.glow(tone, signX, signY + 0.05, 0.16, 0.5);
    ctx.box(tone, signX - 0.024, signY, 0.048, 0.11, 0.006);
    ctx.fillStyle = mix(palette.near, tone, 0.1);
    ctx.font = `0.036px ${fontOf(signs[0]!)}`;
    ctx.textAlign = 'center';
    ctx.fillText(pick(easel, signs), signX, signY + 0.042);
    ctx.fillText(pick(easel, signs), signX, signY + 0.09);
  }
}

/** Small shops under flats, wires across the sky. */
export const street: Place = (easel) => {
  const { ctx, palette, left, right, bottom, random } = easel;
  const floor = 0.84;
  sky(easel);
  clouds(easel, 0.02, 0.3, 3, 0.5);
  skyline(easel, mix(palette.far, palette.sky[2], 0.3), 0.45, 0.12, palette.isDark ? 0.4 : 0.1);
  for (let x = left - random() * 0.2; x < right; ) {
    const width = between(easel, 0.27, 0.4);
    shop(easel, x, width, floor);
    x += width + 0.004;
  }
  for (let wire = 0; wire < 4; wire++)
    ctx.line(fade(palette.near, 0.6), 0.0025, [
      [left, 0.12 + wire * 0.03],
      [0.5, 0.2 + wire * 0.035],
      [right, 0.09 + wire * 0.045],
    ]);
  fillDown(easel, vertical(floor, bottom, mix(palette.mid, palette.near, 0.4), palette.near), floor);
  reflect(easel, floor, 0.42);
  ctx.box(fade(palette.light, 0.25), left, floor, right - left, 0.004);
  const lamp = pick(easel, [0.14, 0.86]);
  relief(easel, { rim: 0.3 }, (layer) =>
    layer.limb(palette.near, 0.018, 0.01, [lamp, 0.9, lamp, 0.5, lamp + (0.5 - lamp) * 0.18, 0.44]),
  );
  ctx.glow(palette.light, lamp + (0.5 - lamp) * 0.18, 0.46, 0.24, 0.75);
  ctx.oval(palette.light, lamp + (0.5 - lamp) * 0.18, 0.455, 0.018, 0.012);
  return { x: lamp < 0.5 ? 0.56 : 0.44, y: 0.94, height: 0.42 };
};

/** One lit shop in the dark. */
export const corner: Place = (easel) => {
  const { ctx, palette, top, bottom, random } = easel;
  const [night, floor] = [mix(palette.near, palette.mid, 0.35), 0.78];
  fillDown(easel, vertical(top, floor, palette.near, night, mix(night, palette.sky[1], 0.35)));
  for (let star = 0; star < 60; star++)
    ctx.oval(fade(palette.light, random() * 0.7), across(easel), top + random() * 0.4, 0.0015);
  easel.paintSights?.(0.82, 0.16);
  skyline(easel, mix(palette.near, palette.mid, 0.55), 0.5, 0.11, 0.14);
  ctx.glow(palette.light, 0.5, 0.6, 0.75, 0.4);
  const [x, width, roof] = [0.12, 0.76, 0.4];
  ctx.box(mix(palette.mid, '#f3ede2', 0.25), x, roof, width, floor - roof);
  for (const [band, tone] of [
    [0, palette.accent],
    [0.026, '#fffaf0'],
    [0.052, palette.second],
  ] as const)
    ctx.box(tone, x - 0.01, roof + band, width + 0.02, 0.027);
  const pane = (from: number, wide: number) => {
    ctx.box(
      vertical(roof + 0.1, floor, '#fffdf2', mix(palette.light, '#fff3c9', 0.5)),
      from,
      roof + 0.1,
      wide,
      floor - roof - 0.1,
    );
    for (let shelf = 0; shelf < 3; shelf++) {
      const y = 0.575 + shelf * 0.07;
      for (let item = 0; item * 0.022 < wide - 0.03; item++)
        ctx.box(
          pick(easel, [palette.accent, palette.second, '#5d8a82', '#e9b04c', '#7c6aa6', '#d98a9b']),
          from + 0.012 + item * 0.022,
          y - 0.018 - random() * 0.02,
          0.017,
          0.04,
        );
      ctx.box('#c9c3bd', from, y + 0.022, wide, 0.007);
    }
  };
  pane(x + 0.02, 0.24);
  pane(x + 0.5, 0.24);
  ctx.box('#fffdf2', x + 0.275, roof + 0.1, 0.21, floor - roof - 0.1);
  for (const frame of [x + 0.27, x + 0.377, x + 0.485])
    ctx.box(mix(palette.near, '#8f93a0', 0.4), frame, roof + 0.1, 0.008, floor - roof - 0.1);
  fillDown(easel, vertical(floor, bottom, mix(palette.near, palette.mid, 0.5), palette.near), floor);
  reflect(easel, floor, 0.5);
  return { x: 0.5, y: 0.9, height: 0.36 };
};

/** A train waits at an open platform. */
export const platform: Place = (easel) => {
  const { ctx, palette, left, right, bottom, random, isDeserted } = easel;
  sky(easel);
  if (random() < 0.4) sun(easel, 0.08);
  clouds(easel, 0.05, 0.4, 4, 0.6);
  ridge(easel, mix(palette.far, palette.sky[2], 0.25), 0.52, 0.06, 0.5);
  skyline(easel, mix(palette.far, palette.mid, 0.4), 0.6, 0.06, palette.isDark ? 0.5 : 0.15);
  for (const pole of [0.02, 0.52, 1.02]) ctx.limb(palette.near, 0.008, 0.006, [pole, 0.8, pole, 0.2]);
  for (const wire of [0.24, 0.29])
    ctx.line(fade(palette.near, 0.8), 0.003, [
      [left, wire],
      [0.27, wire + 0.03],
      [0.52, wire],
      [0.77, wire + 0.03],
      [right, wire],
    ]);
  relief(easel, { rim: 0.3, volume: 0.2 }, (layer) =>
    layer.at(0.5 + (random() - 0.5) * 0.3, 0.84, 0.47, () =>
      drawTrain(layer, palette.accent, palette.light, random, isDeserted),
    ),
  );
  fillDown(
    easel,
    vertical(0.83, bottom, mix(palette.far, palette.mid, 0.6), mix(palette.mid, palette.near, 0.6)),
    0.835,
  );
  ctx.box(mix(palette.accent, palette.light, 0.3), left, 0.862, right - left, 0.014);
  for (let slab = left; slab < right; slab += 0.12)
    ctx.line(fade(palette.near, 0.3), 0.002, [slab, 0.876, slab + (slab - 0.5) * 0.5, bottom]);
  return { x: pick(easel, [0.3, 0.7]), y: 0.95, height: 0.47 };
};

/** Light beams through smoke, and the raised hands of the audience. */
export const stage: Place = (easel) => {
  const { ctx, palette, left, right, top, bottom, random } = easel;
  const dark = mix(palette.near, '#0b0914', 0.4);
  fillDown(easel, vertical(top, 0.85, dark, mix(palette.near, palette.accent, 0.22)));
  ctx.save();
  ctx.globalCompositeOperation = 'screen';
  for (let beam = 0; beam < 7; beam++) {
    const [from, to] = [
      left + ((beam + 0.5) * (right - left)) / 7,
      0.5 + (beam - 3) * 0.09 + (random() - 0.5) * 0.3,
    ];
    const tone = pick(easel, [palette.accent, palette.second, palette.light]);
    ctx.fillStyle = vertical(top, 0.84, fade(tone, 0.6), fade(tone, 0.06));
    ctx.beginPath();
    ctx.moveTo(from - 0.006, top);
    ctx.lineTo(from + 0.006, top);
    ctx.lineTo(to + 0.09, 0.84);
    ctx.lineTo(to - 0.09, 0.84);
    ctx.fill();
  }
  ctx.restore();
  ctx.glow(palette.light, 0.5, 0.75, 0.4, 0.5);
  fillDown(easel, vertical(0.8, bottom, mix(palette.mid, palette.accent, 0.3), dark), 0.82);
  ctx.oval(fade(palette.light, 0.35), 0.5, 0.85, 0.24, 0.025);
  return {
    x: 0.5,
    y: 0.86,
    height: 0.5,
    front: () => {
      if (easel.isDeserted) return;
      const crowd = mix(dark, palette.mid, 0.08);
      for (let person = 0; person < 17; person++) {
        const [x, y] = [
          left + ((right - left) * (person + random() * 0.6)) / 17,
          bottom - 0.03 - random() * 0.045,
        ];
        ctx.oval(crowd, x, y - 0.02, 0.026, 0.032);
        ctx.blob(crowd, [
          [x - 0.055, y + 0.1],
          [x - 0.045, y + 0.03],
          [x, y + 0.005],
          [x + 0.045, y + 0.03],
          [x + 0.055, y + 0.1],
        ]);
        if (random() < 0.45)
          ctx.limb(crowd, 0.026, 0.016, [x + 0.035, y + 0.04, x + 0.055, y - 0.04, x + 0.045, y - 0.1]);
      }
    },
  };
};

function bamboo(
  ctx: Context,
  colour: string,
  x: number,
  foot: number,
  top: number,
  random: () => number,
): void {
  const lean = (random() - 0.5) * 0.08;
  const joints = 8;
  for (let joint = 0; joint < joints; joint++) {
    const [from, to] = [joint / joints, (joint + 0.93) / joints];
    const place = (share: number): Point => [x + lean * share, foot + (top - foot) * share];
    ctx.limb(colour, 0.013, 0.012, [place(from), place(to)]);
    if (joint < 3) continue;
    for (let leafIndex = 0; leafIndex < 5; leafIndex++) {
      const [tipX, tipY] = place(to);
      const reach = (random() < 0.5 ? -1 : 1) * (0.05 + random() * 0.05);
      ctx.blob(colour, [
        [tipX, tipY],
        [tipX + reach * 0.5, tipY + 0.004],
        [tipX + reach, tipY + 0.035 + random() * 0.03],
        [tipX + reach * 0.45, tipY + 0.022],
      ]);
    }
  }
}

/** A round gate in a white wall; behind it bamboo and the sky. */
export const garden: Place = (easel) => {
  const { ctx, palette, left, right, top, bottom, random } = easel;
  const wall = mix('#f0ebe0', palette.mid, palette.isDark ? 0.62 : 0.14);
  const [x, y, radius] = [0.5, 0.56, 0.31];
  sky(easel, 0.85, [x + 0.1, y - 0.16]);
  sun(easel, 0.07, 0.4);
  ridge(easel, mix(palette.far, palette.sky[2], 0.3), 0.66, 0.07, 0.6);
  ridge(easel, mix(palette.far, palette.mid, 0.3), 0.76, 0.04, 0.2);
  for (let stem = 0; stem < 5; stem++)
    bamboo(ctx, mix(palette.mid, '#4f7657', 0.35), x - radius + random() * radius * 0.8, 0.9, 0.2, random);
  relief(easel, { rim: 0.25, volume: 0.25 }, (layer) => {
    layer.fillStyle = vertical(top, 0.9, wall, mix(wall, palette.far, 0.3));
    layer.beginPath();
    layer.rect(left, 0.12, right - left, 0.76);
    layer.ellipse(x, y, radius, radius, 0, 0, Math.PI * 2, true);
    layer.fill('evenodd');
    layer.strokeStyle = mix(palette.near, wall, 0.25);
    layer.lineWidth = 0.02;
    layer.beginPath();
    layer.arc(x, y, radius + 0.006, 0, 7);
    layer.stroke();
    const tile = mix(palette.near, palette.mid, 0.25);
    layer.box(tile, left, 0.085, right - left, 0.055);
    for (let row = left; row < right; row += 0.032) {
      layer.oval(mix(tile, palette.far, 0.25), row, 0.14, 0.0135);
      layer.box(mix(tile, palette.far, 0.18), row - 0.007, 0.06, 0.014, 0.075, 0.006);
    }
  });
  fillDown(
    easel,
    vertical(0.85, bottom, mix(palette.far, palette.mid, 0.5), mix(palette.mid, palette.near, 0.5)),
    0.868,
  );
  for (let stone = 0; stone < 6; stone++)
    ctx.oval(
      fade(palette.light, 0.2),
      0.5 + (stone % 2 ? 0.05 : -0.05),
      0.885 + stone * 0.022,
      0.07 + stone * 0.012,
      0.009,
    );
  for (const side of [0.08, 0.92]) {
    relief(easel, { rim: 0.2 }, (layer) => layer.at(side, 0.46, 0.14, () => drawLantern(layer, palette)));
    ctx.glow(palette.accent, side, 0.39, 0.16, palette.isDark ? 0.7 : 0.25);
  }
  return { x: 0.5, y: 0.93, height: 0.36 };
};

/** A stone bridge over a canal, willows on both banks. */
export const canal: Place = (easel) => {
  const { ctx, palette, left, right, random } = easel;
  const water = 0.72;
  sky(easel);
  if (random() < 0.5) sun(easel, 0.06);
  clouds(easel, 0.05, 0.35, 3, 0.5);
  for (let x = left - 0.05; x < right; ) {
    const [width, roof] = [between(easel, 0.16, 0.26), between(easel, 0.46, 0.54)];
    const wall = mix('#f0ebe0', palette.mid, palette.isDark ? 0.6 : 0.2);
    ctx.box(vertical(roof, water, wall, mix(wall, palette.mid, 0.35)), x, roof, width, water - roof);
    for (let window = 0; window < 2; window++)
      ctx.box(
        palette.isDark || random() < 0.4 ? mix(palette.light, palette.accent, 0.3) : palette.near,
        x + width * (0.2 + window * 0.36),
        roof + 0.07,
        width * 0.22,
        0.06,
      );
    ctx.blob(palette.near, [
      [x - 0.025, roof + 0.012],
      [x + width * 0.2, roof - 0.035],
      [x + width * 0.5, roof - 0.062],
      [x + width * 0.8, roof - 0.035],
      [x + width + 0.025, roof + 0.012],
      [x + width * 0.5, roof - 0.01],
    ]);
    x += width + 0.01;
  }
  const stone = mix('#cfc8bc', palette.mid, palette.isDark ? 0.6 : 0.3);
  relief(easel, { rim: 0.4 }, (layer) => {
    layer.fillStyle = vertical(0.5, water, stone, mix(stone, palette.near, 0.35));
    layer.beginPath();
    layer.moveTo(0.02, water);
    layer.quadraticCurveTo(0.3, 0.56, 0.5, 0.55);
    layer.quadraticCurveTo(0.7, 0.56, 0.98, water);
    layer.arc(0.5, water, 0.14, 0, Math.PI, true);
    layer.fill();
    layer.line(mix(stone, '#ffffff', 0.25), 0.014, [
      [0.04, water - 0.035],
      [0.28, 0.56],
      [0.5, 0.53],
      [0.72, 0.56],
      [0.96, water - 0.035],
    ]);
  });
  fillDown(easel, mix(palette.far, palette.mid, 0.6), water);
  reflect(easel, water, 0.6);
  for (let ripple = 0; ripple < 40; ripple++)
    ctx.oval(
      fade(palette.light, 0.2),
      across(easel),
      water + 0.02 + random() ** 1.5 * 0.28,
      0.01 + random() * 0.04,
      0.0014,
    );
  return {
    x: 0.5,
    y: 0.55,
    height: 0.2,
    front: () =>
      relief(easel, { rim: 0.3 }, (layer) => {
        const side = palette.from[0] > 0.5 ? left : right;
        const inward = side < 0.5 ? 1 : -1;
        layer.limb(palette.near, 0.05, 0.02, [
          [side, 0.9],
          [side + inward * 0.03, 0.5],
          [side + inward * 0.12, 0.14],
        ]);
        for (let twig = 0; twig < 34; twig++) {
          const [x, from, length] = [
            side + inward * (random() * 0.36 - 0.04),
            0.04 + random() * 0.12,
            0.2 + random() * 0.4,
          ];
          const tone = mix('#7f9c58', palette.mid, 0.3 + random() * 0.4);
          layer.line(tone, 0.002, [x, from, x + 0.012, from + length * 0.5, x + 0.004, from + length]);
          for (let leafIndex = 0; leafIndex < 14; leafIndex++)
            layer.oval(
              tone,
              x + (leafIndex % 2 ? 0.008 : -0.002),
              from + (length * leafIndex) / 14,
              0.009,
              0.0035,
              leafIndex % 2 ? 0.9 : 2.2,
            );
        }
      }),
  };
};
