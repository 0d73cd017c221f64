import { across, between, type Easel, fade, fillDown, type Point, relief, sided, vertical } from '../canvas';
import { mix } from '../palettes';
import { clouds, crown, mist, type Place, pine, reflect, ridge, sky, sun } from './place';

/** Mountain ranges that fade into the haze; the figure stands on the nearest one. */
export const mountains: Place = (easel) => {
  const { ctx, palette, random } = easel;
  sky(easel);
  sun(easel, 0.07);
  clouds(easel, 0.05, 0.4, 4, 0.5);
  for (const [level, height, share] of [
    [0.56, 0.12, 0],
    [0.66, 0.1, 0.35],
    [0.76, 0.08, 0.7],
  ] as const) {
    const colour = mix(palette.far, palette.mid, share);
    ridge(
      easel,
      vertical(level - height * 1.5, level + 0.15, colour, mix(colour, palette.sky[2], 0.45)),
      level,
      height,
      0.75,
    );
    mist(easel, level + 0.12, 0.12, 0.5);
  }
  const near = ridge(
    easel,
    vertical(0.82, 1.1, mix(palette.mid, palette.near, 0.55), palette.near),
    0.87,
    0.05,
    0.1,
  );
  const side = random() < 0.5 ? 0 : 1;
  for (let tree = 0; tree < 9; tree++) {
    const x = side ? between(easel, 0.68, easel.right) : between(easel, easel.left, 0.32);
    pine(ctx, mix(palette.near, palette.mid, random() * 0.3), x, near(x) + 0.02, between(easel, 0.12, 0.3));
  }
  const x = side ? 0.36 : 0.64;
  return { x, y: near(x) + 0.01, height: 0.24 };
};

const glitter = ({ ctx, palette, random }: Easel, horizon: number, bottom: number) => {
  const [x] = palette.from;
  for (let index = 0; index < 90; index++) {
    const depth = random() ** 1.5;
    const y = horizon + 0.004 + depth * (bottom - horizon);
    const spread = 0.02 + depth * 0.16;
    const width = 0.006 + depth * 0.05 * random();
    ctx.oval(
      fade(palette.light, 0.75 - depth * 0.5),
      x + (random() - 0.5) * 2 * spread,
      y,
      width,
      0.0012 + depth * 0.003,
    );
  }
};

/** Open water under a low sun, and a beach. */
export const sea: Place = (easel) => {
  const { ctx, palette, left, right, bottom, random } = easel;
  const horizon = between(easel, 0.5, 0.56);
  sky(easel, horizon);
  sun(easel, 0.085, Math.min(palette.from[1] + 0.06, horizon - 0.05));
  clouds(easel, 0.06, horizon - 0.06, 6, 0.6);
  const water = vertical(
    horizon,
    0.95,
    mix(palette.sky[2], palette.far, 0.45),
    palette.mid,
    mix(palette.mid, palette.near, 0.6),
  );
  fillDown(easel, water, horizon);
  glitter(easel, horizon, 0.9);
  for (let wave = 0; wave < 3; wave++) {
    const y = 0.77 + wave * 0.045;
    const points = Array.from(
      { length: 12 },
      (_, index): Point => [
        left - 0.05 + ((right - left + 0.1) * index) / 11,
        y + Math.sin(index * 1.7 + wave * 2) * 0.008,
      ],
    );
    ctx.line(fade(palette.light, 0.25 + wave * 0.2), 0.003 + wave * 0.002, points);
  }
  const sand = mix(palette.second, palette.mid, palette.isDark ? 0.65 : 0.3);
  const shore = Array.from(
    { length: 9 },
    (_, index): Point => [
      left - 0.1 + ((right - left + 0.2) * index) / 8,
      0.9 + Math.sin(index * 1.3 + random()) * 0.014,
    ],
  );
  ctx.blob(fade(palette.light, 0.6), [
    ...shore.map(([x, y]): Point => [x, y - 0.012]),
    [right + 0.2, bottom + 0.2],
    [left - 0.2, bottom + 0.2],
  ]);
  ctx.blob(vertical(0.88, 1.05, sand, mix(sand, palette.near, 0.5)), [
    ...shore,
    [right + 0.2, bottom + 0.2],
    [left - 0.2, bottom + 0.2],
  ]);
  return { x: palette.from[0] > 0.5 ? 0.36 : 0.64, y: 0.94, height: 0.42 };
};

/** Trunks one behind the other, and shafts of light between them. */
export const forest: Place = (easel) => {
  const { ctx, palette, left, right, top, random } = easel;
  fillDown(easel, vertical(top, 0.9, mix(palette.far, palette.sky[1], 0.4), palette.sky[2], palette.far));
  ctx.glow(palette.light, palette.from[0], 0.35, 0.5, 0.8);
  easel.paintSights?.(0.5, 0.2);
  for (let layer = 0; layer < 4; layer++) {
    const colour = mix(mix(palette.far, palette.sky[2], 0.4), palette.near, layer / 3.3);
    const count = 9 - layer * 2;
    for (let index = 0; index < count; index++) {
      const x = left + ((right - left) * (index + random() * 0.8)) / count;
      if (layer === 3 && x > 0.25 && x < 0.75) continue;
      if (easel.paintSights && Math.abs(x - 0.5) < 0.12) continue;
      const width = 0.012 + layer * 0.016 + random() * 0.012;
      const lean = (random() - 0.5) * 0.06;
      ctx.limb(colour, width * 1.3, width * 0.8, [
        [x, 0.82 + layer * 0.07],
        [x + lean * 0.4, 0.4],
        [x + lean, top - 0.05],
      ]);
      for (let twig = 0; twig < 3; twig++) {
        const y = top + random() * 0.45;
        const reach = (random() < 0.5 ? -1 : 1) * (0.05 + layer * 0.03);
        ctx.limb(colour, width * 0.4, width * 0.1, [
          [x + lean * 0.7, y + 0.05],
          [x + reach * 0.6, y],
          [x + reach, y - 0.05],
        ]);
      }
    }
    mist(easel, 0.8 + layer * 0.05, 0.3, 0.3);
  }
  ctx.save();
  ctx.globalCompositeOperation = 'screen';
  for (let shaft = 0; shaft < 5; shaft++) {
    const x = palette.from[0] + (random() - 0.5) * 0.5;
    const slant = (0.5 - palette.from[0]) * 0.8;
    ctx.fillStyle = vertical(top, 0.95, fade(palette.light, 0.3), fade(palette.light, 0));
    ctx.beginPath();
    ctx.moveTo(x, top);
    ctx.lineTo(x + 0.05, top);
    ctx.lineTo(x + slant + 0.14, 0.95);
    ctx.lineTo(x + slant, 0.95);
    ctx.fill();
  }
  ctx.restore();
  ridge(easel, vertical(0.84, 1.05, mix(palette.mid, palette.near, 0.4), palette.near), 0.88, 0.015, 0);
  return {
    x: 0.5,
    y: 0.92,
    height: 0.4,
    front: () =>
      relief(easel, { blur: 7, rim: 0, air: 0 }, (layer) => {
        for (const side of [left, right]) {
          for (let leaf = 0; leaf < 14; leaf++) {
            const turn = random() * 3;
            layer.oval(
              mix(palette.near, palette.mid, random() * 0.5),
              side + (random() - 0.5) * 0.26,
              top + random() * 0.25,
              0.06,
              0.02,
              turn,
            );
          }
        }
      }),
  };
};

/** A meadow in flower, under tall clouds. */
export const meadow: Place = (easel) => {
  const { ctx, palette, bottom, random } = easel;
  sky(easel, 0.7);
  sun(easel, 0.055);
  clouds(easel, 0.1, 0.55, 7, 0.9);
  ridge(easel, mix(palette.far, palette.sky[2], 0.25), 0.66, 0.03, 0.1);
  ridge(easel, vertical(0.64, 0.9, mix(palette.far, palette.mid, 0.4), palette.mid), 0.72, 0.025, 0);
  const tree = palette.from[0] > 0.5 ? 0.12 : 0.88;
  relief(easel, { rim: 0.3 }, (layer) => {
    layer.limb(palette.near, 0.035, 0.02, [tree, 0.76, tree + 0.01, 0.66, tree, 0.56]);
    crown(easel, layer, mix(palette.mid, palette.second, 0.15), tree, 0.5, 0.16);
  });
  const front = (from: number, size: number, amount: number) => {
    for (let blade = 0; blade < amount; blade++) {
      const share = blade / amount;
      const [x, y] = [across(easel), from + share * (bottom - from + 0.04)];
      const height = size * (0.5 + share + random() * 0.5);
      const tip = x + (random() - 0.35) * height * 0.5;
      ctx.line(
        mix(palette.mid, mix(palette.near, palette.second, random() * 0.35), 0.3 + share * 0.6),
        0.0025 + share * 0.002,
        [x, y, (x + tip) / 2, y - height * 0.6, tip, y - height],
      );
      if (random() < 0.3) {
        const colour = [palette.accent, palette.light, palette.second][Math.floor(random() * 3)]!;
        ctx.oval(colour, tip, y - height, 0.004 + share * 0.008, 0.003 + share * 0.006);
      }
    }
  };
  fillDown(
    easel,
    vertical(0.74, bottom, mix(palette.mid, palette.second, 0.12), mix(palette.mid, palette.near, 0.7)),
    0.76,
  );
  front(0.77, 0.04, 420);
  return {
    x: 1 - tree + (tree > 0.5 ? 0.28 : -0.28),
    y: 0.92,
    height: 0.42,
    front: () => front(0.95, 0.07, 150),
  };
};

/** One old tree on a hill; the season colours it. */
export const tree: Place = (easel) => {
  const { ctx, palette, left, right, random } = easel;
  sky(easel, 0.85);
  if (random() < 0.6) sun(easel, 0.09);
  clouds(easel, 0.3, 0.7, 3, 0.6);
  ridge(easel, mix(palette.far, palette.sky[2], 0.3), 0.76, 0.05, 0.4);
  const side = palette.from[0] > 0.5 ? -1 : 1;
  const top = ridge(
    easel,
    vertical(0.78, 1, mix(palette.mid, palette.second, 0.15), palette.near),
    0.88,
    0.05,
    0,
  );
  const x = 0.5 + side * 0.14;
  const leaves = mix(palette.accent, palette.second, 0.45);
  relief(easel, { rim: 0.3, volume: 0.25 }, (layer) => {
    const bark = mix(palette.near, '#5a3a2a', 0.3);
    layer.limb(bark, 0.085, 0.05, [x - 0.02, top(x) + 0.03, x + 0.012, 0.66, x, 0.5]);
    for (const [reach, height] of [
      [-0.24, 0.32],
      [-0.1, 0.2],
      [0.12, 0.22],
      [0.25, 0.36],
    ] as const) {
      layer.limb(bark, 0.04, 0.012, [x, 0.62, x + reach * 0.4, 0.5, x + reach, height]);
    }
    for (const [dx, y, radius] of [
      [-0.23, 0.36, 0.16],
      [0.23, 0.36, 0.16],
      [0, 0.27, 0.22],
      [-0.1, 0.42, 0.12],
      [0.12, 0.42, 0.13],
    ] as const) {
      crown(easel, layer, leaves, x + dx, y, radius);
    }
  });
  for (let leaf = 0; leaf < 60; leaf++) {
    const at = x + (random() + random() - 1) * 0.4;
    if (at > left && at < right)
      ctx.oval(
        mix(leaves, palette.light, random() * 0.4),
        at,
        top(at) + random() * 0.05,
        0.006,
        0.003,
        random() * 3,
      );
  }
  return { x: x - side * 0.3, y: top(x - side * 0.3) + 0.015, height: 0.3 };
};

/** A lone summit and the lake that mirrors it. */
export const summit: Place = (easel) => {
  const { ctx, palette, random } = easel;
  const shore = 0.66;
  sky(easel, shore);
  if (random() < 0.4) sun(easel, 0.05, 0.16);
  clouds(easel, 0.1, 0.45, 3, 0.6);
  const x = between(easel, 0.4, 0.6);
  const peak = [
    -0.62, 0.5, -0.4, 0.33, -0.26, 0.24, -0.12, 0.08, 0, 0, 0.08, 0.06, 0.2, 0.19, 0.36, 0.3, 0.64, 0.5,
  ];
  ctx.at(x, 0.17, 1, () => {
    ctx.polygon(
      vertical(0, 0.5, mix(palette.far, palette.mid, 0.35), mix(palette.far, palette.sky[2], 0.5)),
      peak,
    );
    const shade = palette.from[0] > 0.5 ? -1 : 1;
    ctx.polygon(
      fade(palette.mid, 0.45),
      sided(
        shade,
        [0, 0, 0.1, 0.09, 0.05, 0.16, 0.14, 0.24, 0.09, 0.33, 0.2, 0.5, 0.64, 0.5, 0.34, 0.3, 0.2, 0.19],
      ),
    );
    ctx.polygon(
      mix(palette.light, palette.sky[2], 0.15),
      [
        -0.12, 0.08, 0, 0, 0.08, 0.06, 0.15, 0.135, 0.1, 0.125, 0.07, 0.17, 0.03, 0.12, -0.02, 0.19, -0.05,
        0.13, -0.1, 0.16, -0.15, 0.12,
      ],
    );
  });
  mist(easel, 0.6, 0.2, 0.6);
  for (let index = 0; index < 46; index++) {
    const at = across(easel);
    pine(
      ctx,
      mix(palette.mid, palette.near, 0.2 + random() * 0.5),
      at,
      shore + 0.004,
      0.05 + random() * 0.07,
    );
  }
  fillDown(easel, mix(palette.far, palette.mid, 0.5), shore);
  reflect(easel, shore, 0.62);
  ridge(easel, palette.near, 0.95, 0.02, 0);
  return { x: x > 0.5 ? 0.3 : 0.7, y: 0.95, height: 0.26 };
};

/** Dunes with sharp crests, one side in the light. */
export const desert: Place = (easel) => {
  const { ctx, palette, left, right, bottom } = easel;
  sky(easel);
  sun(easel, 0.1);
  const sand = mix(palette.accent, palette.sky[2], 0.45);
  for (let dune = 0; dune < 4; dune++) {
    const level = 0.6 + dune * 0.1;
    const lit = mix(sand, mix(palette.near, palette.accent, 0.2), dune * 0.2);
    const peak = between(easel, left + 0.1, right - 0.1);
    const shape: Point[] = [
      [left - 0.2, level + 0.06],
      [peak - 0.35, level + 0.035],
      [peak, level - 0.05 - dune * 0.012],
      [peak + 0.3, level + 0.03],
      [right + 0.2, level + 0.02],
      [right + 0.2, bottom + 0.3],
      [left - 0.2, bottom + 0.3],
    ];
    ctx.blob(vertical(level - 0.06, level + 0.25, mix(lit, palette.light, 0.3), lit), shape);
    ctx.save();
    ctx.clip();
    const away = palette.from[0] > peak ? -1 : 1;
    ctx.blob(vertical(level - 0.06, level + 0.3, fade(palette.near, 0.5), fade(palette.near, 0.1)), [
      [peak, level - 0.06 - dune * 0.012],
      [peak + away * 0.05, level + 0.05],
      [peak - away * 0.02, level + 0.14],
      [peak + away * 0.12, level + 0.3],
      [peak + away * 1.2, level + 0.4],
      [peak + away * 1.2, level - 0.1],
    ]);
    ctx.restore();
  }
  return { x: 0.5, y: 0.93, height: 0.28 };
};

/** Below the surface: light from above, weed and bubbles. */
export const underwater: Place = (easel) => {
  const { ctx, palette, top, bottom, random } = easel;
  const deep = mix(palette.near, '#06283a', 0.5);
  fillDown(
    easel,
    vertical(top, bottom, mix(palette.sky[1], '#7fd0cf', 0.45), mix(palette.mid, '#1f6f86', 0.5), deep),
  );
  ctx.save();
  ctx.globalCompositeOperation = 'screen';
  for (let ray = 0; ray < 9; ray++) {
    const x = across(easel);
    ctx.fillStyle = vertical(top, 0.85, fade(palette.light, 0.28), fade(palette.light, 0));
    ctx.beginPath();
    ctx.moveTo(x, top);
    ctx.lineTo(x + 0.04 + random() * 0.05, top);
    ctx.lineTo(x + 0.25 + (x - 0.5) * 0.5, 0.85);
    ctx.lineTo(x + 0.08 + (x - 0.5) * 0.5, 0.85);
    ctx.fill();
  }
  ctx.restore();
  ridge(easel, mix(deep, palette.mid, 0.35), 0.9, 0.04, 0.2);
  for (let weed = 0; weed < 26; weed++) {
    const x = across(easel);
    const height = 0.08 + random() * 0.2 * (Math.abs(x - 0.5) + 0.3);
    const colour = random() < 0.25 ? mix(palette.accent, deep, 0.35) : mix(deep, palette.mid, random() * 0.5);
    ctx.limb(colour, 0.014, 0.003, [
      [x, 1],
      [x + 0.015, 1 - height * 0.5],
      [x - 0.012, 1 - height],
      [x + 0.01, 0.96 - height * 1.2],
    ]);
  }
  for (let bubble = 0; bubble < 40; bubble++) {
    const size = 0.002 + random() ** 3 * 0.012;
    ctx.strokeStyle = fade(palette.light, 0.5);
    ctx.lineWidth = 0.0015;
    ctx.beginPath();
    ctx.arc(across(easel), random(), size, 0, 7);
    ctx.stroke();
  }
  return { x: 0.5, y: 0.72, height: 0.42 };
};

/** Above the weather: a floor of clouds. */
export const heights: Place = (easel) => {
  const { ctx, palette, left, right, random } = easel;
  sky(easel, 0.8);
  sun(easel, 0.12);
  for (let layer = 0; layer < 5; layer++) {
    const level = 0.6 + layer * 0.1;
    const colour = mix(mix(palette.sky[2], palette.light, 0.5), palette.far, layer * 0.16);
    for (let puff = 0; puff < 16; puff++) {
      const x = left - 0.05 + ((right - left + 0.1) * (puff + random())) / 16;
      const size = 0.05 + random() * 0.06 + layer * 0.012;
      ctx.oval(
        vertical(level - size, level + size, mix(colour, palette.light, 0.7), colour),
        x,
        level + random() * 0.03,
        size * 1.3,
        size,
      );
    }
    ctx.box(colour, left, level + 0.04, right - left, 1);
  }
  return { x: 0.5, y: 0.7, height: 0.3 };
};
