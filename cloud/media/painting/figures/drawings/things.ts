import { type Context, fade, radial, sided, vertical } from '../../canvas';
import { mix, type Palette } from '../../palettes';

type Random = () => number;

/** Things are 1 high and stand at the origin. */

export function drawUmbrella(ctx: Context, { accent: colour }: Palette): void {
  ctx.line('#5a3a2a', 0.02, [0, -0.82, 0, -0.1, 0.03, -0.02, 0.07, -0.05]);
  ctx.beginPath();
  ctx.moveTo(-0.5, -0.56);
  ctx.bezierCurveTo(-0.46, -0.85, -0.2, -0.98, 0, -0.98);
  ctx.bezierCurveTo(0.2, -0.98, 0.46, -0.85, 0.5, -0.56);
  for (const x of [0.33, 0.17, 0, -0.17, -0.33, -0.5]) ctx.quadraticCurveTo(x + 0.085, -0.63, x, -0.56);
  ctx.fillStyle = vertical(-1, -0.55, mix(colour, '#ffffff', 0.15), mix(colour, '#15121c', 0.12));
  ctx.fill();
  for (const x of [-0.33, -0.17, 0, 0.17, 0.33])
    ctx.line(fade('#15121c', 0.22), 0.006, [0, -0.98, x * 0.8, -0.83, x, -0.56]);
  ctx.limb('#5a3a2a', 0.02, 0.008, [0, -0.98, 0, -1.05]);
}

export function drawLantern(ctx: Context, { accent: colour }: Palette): void {
  ctx.line('#5a3a2a', 0.012, [0, -1.25, 0, -0.8]);
  ctx.oval(radial(0, -0.5, 0.42, '#fff0b8', mix(colour, '#ffc766', 0.45), colour), 0, -0.5, 0.36, 0.29);
  for (const rib of [0.12, 0.24]) {
    ctx.strokeStyle = fade('#7a2a1c', 0.35);
    ctx.lineWidth = 0.008;
    ctx.beginPath();
    ctx.ellipse(0, -0.5, rib, 0.29, 0, 0, 7);
    ctx.stroke();
  }
  for (const y of [-0.82, -0.25]) ctx.box('#e9b04c', -0.14, y, 0.28, 0.06, 0.015);
  for (let thread = -3; thread <= 3; thread++)
    ctx.line('#e9b04c', 0.01, [thread * 0.018, -0.19, thread * 0.024, 0]);
}

export function drawMug(ctx: Context, { second: colour }: Palette): void {
  ctx.strokeStyle = mix(colour, '#15121c', 0.12);
  ctx.lineWidth = 0.06;
  ctx.beginPath();
  ctx.ellipse(0.3, -0.33, 0.13, 0.16, 0, 0, 7);
  ctx.stroke();
  ctx.blob(
    vertical(-0.6, 0, mix(colour, '#ffffff', 0.25), colour),
    [-0.32, -0.6, 0.32, -0.6, 0.32, -0.3, 0.24, -0.03, -0.24, -0.03, -0.32, -0.3],
  );
  ctx.oval(mix(colour, '#ffffff', 0.4), 0, -0.6, 0.325, 0.075);
  ctx.oval('#6b3f2a', 0, -0.595, 0.285, 0.056);
  ctx.oval('#c99468', -0.03, -0.59, 0.14, 0.024);
  for (const [x, height] of [
    [-0.1, 0.36],
    [0.06, 0.46],
  ] as const)
    ctx.line('rgba(255, 255, 255, 0.4)', 0.026, [
      [x, -0.7],
      [x + 0.06, -0.7 - height * 0.35],
      [x - 0.05, -0.7 - height * 0.7],
      [x + 0.02, -0.7 - height],
    ]);
}

/** Noodles with an egg, greens and two sticks. */
export function drawNoodles(ctx: Context, { accent: colour }: Palette): void {
  for (const tilt of [0, 0.07]) ctx.limb('#8f4a2e', 0.022, 0.03, [0.1 + tilt, -0.45, 0.62 + tilt, -0.98]);
  ctx.blob(
    vertical(-0.5, 0, mix(colour, '#ffffff', 0.12), mix(colour, '#15121c', 0.25)),
    [-0.62, -0.46, 0.62, -0.46, 0.52, -0.2, 0.24, -0.02, -0.24, -0.02, -0.52, -0.2],
  );
  for (let dash = 0; dash < 9; dash++)
    ctx.line(fade('#fff6e6', 0.6), 0.014, [-0.5 + dash * 0.118, -0.36, -0.46 + dash * 0.118, -0.32]);
  ctx.oval(mix(colour, '#ffffff', 0.3), 0, -0.47, 0.625, 0.15);
  ctx.oval('#d9924f', 0, -0.465, 0.57, 0.125);
  for (let noodle = 0; noodle < 9; noodle++)
    ctx.line(noodle % 2 ? '#f6dfa4' : '#ecc97f', 0.022, [
      [-0.42 + noodle * 0.05, -0.5 + (noodle % 3) * 0.03],
      [-0.2 + noodle * 0.05, -0.43 - (noodle % 2) * 0.05],
      [0.02 + noodle * 0.045, -0.46],
    ]);
  ctx.oval('#fffaf0', 0.3, -0.5, 0.14, 0.075);
  ctx.oval('#f0a53c', 0.31, -0.5, 0.075, 0.042);
  for (const x of [-0.36, -0.28, -0.2]) ctx.oval('#6f9c57', x, -0.5 + x * 0.05, 0.05, 0.02, 0.5);
  for (const x of [-0.2, 0.05, 0.25])
    ctx.line('rgba(255, 255, 255, 0.35)', 0.026, [
      [x, -0.62],
      [x + 0.05, -0.76],
      [x - 0.04, -0.88],
      [x + 0.03, -1.0],
    ]);
}

export function drawCake(ctx: Context, { accent: colour }: Palette): void {
  ctx.oval('#e3dcd3', 0, -0.03, 0.56, 0.07);
  ctx.oval('#fffaf2', 0, -0.05, 0.56, 0.07);
  ctx.box('#e9c48c', -0.4, -0.46, 0.8, 0.42, 0.05);
  for (const y of [-0.32, -0.18]) ctx.box('#fffaf2', -0.4, y, 0.8, 0.045);
  ctx.oval('#e9c48c', 0, -0.06, 0.4, 0.05);
  ctx.blob(
    colour,
    [
      -0.42, -0.5, 0, -0.55, 0.42, -0.5, 0.42, -0.36, 0.34, -0.28, 0.26, -0.38, 0.14, -0.26, 0.03, -0.38,
      -0.1, -0.24, -0.21, -0.38, -0.32, -0.3, -0.42, -0.38,
    ],
  );
  ctx.oval(mix(colour, '#ffffff', 0.25), 0, -0.5, 0.41, 0.07);
  for (const [x, tone] of [
    [-0.24, '#5d8a82'],
    [-0.08, '#e9b04c'],
    [0.08, '#d9634a'],
    [0.24, '#7c6aa6'],
  ] as const) {
    ctx.box(tone, x - 0.014, -0.72, 0.028, 0.22, 0.006);
    ctx.blob('#ffe08a', [x, -0.84, x + 0.025, -0.77, x, -0.73, x - 0.025, -0.77]);
  }
}

/** Oranges, a pear and grapes in a shallow bowl. */
export function drawFruit(ctx: Context, { second: colour }: Palette): void {
  const ball = (tone: string, x: number, y: number, size: number) =>
    ctx.oval(
      radial(
        x - size * 0.35,
        y - size * 0.4,
        size * 1.5,
        mix(tone, '#ffffff', 0.45),
        tone,
        mix(tone, '#3a1620', 0.4),
      ),
      x,
      y,
      size,
    );
  ctx.blob('#b5b45c', [0.12, -0.86, 0.2, -0.7, 0.32, -0.5, 0.28, -0.3, 0, -0.3, -0.04, -0.52, 0.05, -0.7]);
  ctx.blob(fade('#f0eb9c', 0.5), [0.07, -0.76, 0.1, -0.6, 0.06, -0.42, 0.01, -0.5]);
  ctx.limb('#5a3a2a', 0.014, 0.018, [0.12, -0.85, 0.16, -0.95]);
  ball('#e98a3c', -0.24, -0.5, 0.2);
  ball('#d9553f', 0.4, -0.44, 0.17);
  for (let grape = 0; grape < 12; grape++)
    ball(
      '#6d4a86',
      -0.56 + (grape % 4) * 0.08 + Math.floor(grape / 4) * 0.035,
      -0.45 + Math.floor(grape / 4) * 0.075,
      0.055,
    );
  ctx.blob('#6f9c57', [-0.26, -0.69, -0.16, -0.8, -0.02, -0.78, -0.12, -0.68]);
  ctx.blob(
    vertical(-0.36, 0, mix(colour, '#ffffff', 0.3), mix(colour, '#15121c', 0.15)),
    [
      -0.68, -0.36, 0, -0.31, 0.68, -0.36, 0.5, -0.12, 0.2, -0.04, 0.18, 0, -0.18, 0, -0.2, -0.04, -0.5,
      -0.12,
    ],
  );
}

type Bloom = 'rose' | 'daisy' | 'tulip' | 'sunflower' | 'lotus';

export function drawBloom(
  ctx: Context,
  kind: Bloom,
  colour: string,
  x: number,
  y: number,
  size: number,
  turn = 0,
): void {
  ctx.at(
    x,
    y,
    size,
    () => {
      const petals = (count: number, reach: number, width: number, tone: string, offset = 0) => {
        for (let petal = 0; petal < count; petal++) {
          ctx.at(
            0,
            0,
            1,
            () =>
              ctx.blob(vertical(-reach, 0, mix(tone, '#ffffff', 0.22), tone, mix(tone, '#3a1620', 0.25)), [
                [0, 0],
                [width, -reach * 0.55],
                [width * 0.55, -reach * 0.95],
                [0, -reach],
                [-width * 0.55, -reach * 0.95],
                [-width, -reach * 0.55],
              ]),
            ((petal + offset) / count) * Math.PI * 2,
          );
        }
      };
      if (kind === 'daisy') {
        petals(13, 1, 0.19, '#fbf6ea');
        ctx.oval(radial(-0.08, -0.1, 0.4, '#ffd975', '#e0962f'), 0, 0, 0.3);
      }
      if (kind === 'sunflower') {
        petals(16, 1.05, 0.2, '#e9a02f', 0.5);
        petals(16, 0.92, 0.18, '#f6c14a');
        ctx.oval(radial(0, 0, 0.55, '#3a241c', '#6b4128', '#8f5a2f'), 0, 0, 0.5);
        for (let seed = 0; seed < 60; seed++)
          ctx.oval(
            '#2a1814',
            Math.cos(seed * 2.4) * Math.sqrt(seed) * 0.06,
            Math.sin(seed * 2.4) * Math.sqrt(seed) * 0.06,
            0.022,
          );
      }
      if (kind === 'rose') {
        petals(5, 1, 0.6, colour);
        petals(5, 0.74, 0.46, mix(colour, '#ffffff', 0.1), 0.5);
        petals(4, 0.5, 0.32, mix(colour, '#3a1620', 0.08), 0.2);
        petals(3, 0.3, 0.2, mix(colour, '#3a1620', 0.25), 0.6);
      }
      if (kind === 'tulip') {
        for (const [lean, tone] of [
          [-0.36, 0.12],
          [0.36, 0.2],
          [0, 0],
        ] as const) {
          ctx.blob(vertical(-1, 0.4, mix(colour, '#ffffff', 0.25), mix(colour, '#3a1620', tone)), [
            [lean * 1.35, -0.85],
            [lean + 0.34, -0.3],
            [lean * 0.5 + 0.22, 0.3],
            [0, 0.42],
            [lean * 0.5 - 0.22, 0.3],
            [lean - 0.34, -0.3],
          ]);
        }
      }
      if (kind === 'lotus') {
        for (const lean of [-1.25, 1.25, -0.85, 0.85, -0.42, 0.42, 0]) {
          ctx.at(
            0,
            0.2,
            1,
            () =>
              ctx.blob(
                vertical(-1.05, 0, mix(colour, '#c9476a', 0.25), mix(colour, '#ffffff', 0.55)),
                [0, -1.08, 0.24, -0.62, 0.16, -0.08, 0, 0, -0.16, -0.08, -0.24, -0.62],
              ),
            lean,
          );
        }
      }
    },
    turn,
  );
}

export function leaf(ctx: Context, colour: string, x: number, y: number, length: number, turn: number): void {
  ctx.at(
    x,
    y,
    length,
    () => {
      ctx.blob(
        vertical(-0.2, 0.2, mix(colour, '#ffffff', 0.16), mix(colour, '#10201c', 0.2)),
        [0, 0, 0.35, -0.17, 0.75, -0.12, 1, 0, 0.7, 0.11, 0.3, 0.13],
      );
      ctx.line(fade('#f3ede2', 0.3), 0.015, [0, 0, 0.5, -0.02, 0.95, 0]);
    },
    turn,
  );
}

/** A loose bunch in a glazed vase. */
export function drawVase(ctx: Context, random: Random, colours: string[], kind?: Bloom): void {
  const kinds: Bloom[] = ['rose', 'daisy', 'tulip'];
  const heads = Array.from({ length: 9 }, (_, index) => {
    const spread = (index - 4) / 4;
    return {
      x: spread * 0.34 + (random() - 0.5) * 0.06,
      y: -0.62 - (1 - spread ** 2) * 0.26 - random() * 0.1,
      kind: kind ?? kinds[Math.floor(random() * 3)]!,
      colour: colours[index % colours.length]!,
    };
  });
  for (const { x, y } of heads)
    ctx.limb('#4f7657', 0.012, 0.009, [x * 0.12, -0.3, x * 0.5, (y - 0.3) / 2, x, y]);
  for (let index = 0; index < 12; index++)
    leaf(
      ctx,
      mix('#5f8a5f', '#2f5648', random()),
      (random() - 0.5) * 0.2,
      -0.42 - random() * 0.24,
      0.17 + random() * 0.06,
      (random() < 0.5 ? Math.PI : 0) + (random() - 0.5) * 1.6,
    );
  for (const { x, y, kind: own, colour } of heads.sort((a, b) => a.y - b.y))
    drawBloom(ctx, own, colour, x, y, 0.085 + random() * 0.035, (random() - 0.5) * 0.8);
  const glaze = mix(colours[0]!, '#3f6f7c', 0.75);
  ctx.blob(
    vertical(-0.4, 0, mix(glaze, '#ffffff', 0.35), glaze, mix(glaze, '#15121c', 0.3)),
    [
      -0.07, -0.4, 0.07, -0.4, 0.075, -0.34, 0.17, -0.2, 0.13, -0.03, 0.08, 0, -0.08, 0, -0.13, -0.03, -0.17,
      -0.2, -0.075, -0.34,
    ],
  );
  ctx.oval(mix(glaze, '#15121c', 0.45), 0, -0.398, 0.068, 0.013);
}

export function drawBook(ctx: Context, { accent: colour }: Palette): void {
  ctx.blob(
    mix(colour, '#15121c', 0.2),
    [-0.72, -0.1, 0, -0.02, 0.72, -0.1, 0.76, -0.02, 0, 0.05, -0.76, -0.02],
  );
  for (const side of [-1, 1]) {
    ctx.blob(
      side < 0 ? '#fffaf0' : '#efe6d6',
      sided(side, [0, -0.08, 0.2, -0.2, 0.66, -0.17, 0.7, -0.05, 0.3, -0.07]),
    );
    for (let line = 0; line < 4; line++)
      ctx.line(fade('#3a3440', 0.35), 0.007, [
        [side * 0.14, -0.165 + line * 0.024],
        [side * 0.58, -0.158 + line * 0.024],
      ]);
  }
}

export function drawCandle(ctx: Context, { accent: colour }: Palette): void {
  ctx.oval(mix(colour, '#15121c', 0.3), 0, -0.02, 0.24, 0.04);
  ctx.box(vertical(-0.6, 0, '#fff0cf', '#e9d3b0'), -0.1, -0.6, 0.2, 0.58, 0.03);
  ctx.oval('#ffe3a3', 0, -0.59, 0.1, 0.022);
  ctx.blob('rgba(255, 214, 120, 0.95)', [0, -0.92, 0.055, -0.74, 0, -0.62, -0.055, -0.74]);
  ctx.blob('#fffbe9', [0, -0.8, 0.025, -0.71, 0, -0.64, -0.025, -0.71]);
}

export function drawCamera(ctx: Context, { accent }: Palette): void {
  const colour = mix(accent, '#2a2430', 0.4);
  ctx.box('#d6d3cf', -0.46, -0.6, 0.92, 0.18, 0.04);
  ctx.box('#d6d3cf', -0.16, -0.7, 0.32, 0.14, 0.03);
  ctx.box('#9fc3cf', -0.09, -0.67, 0.18, 0.07, 0.01);
  ctx.box(
    vertical(-0.5, 0, mix(colour, '#15121c', 0.35), mix(colour, '#15121c', 0.6)),
    -0.5,
    -0.5,
    1,
    0.5,
    0.05,
  );
  ctx.oval('#8f93a0', 0, -0.27, 0.24);
  ctx.oval('#1b1922', 0, -0.27, 0.21);
  ctx.oval(radial(-0.06, -0.33, 0.24, '#a9c8dd', '#3b4f7a', '#14121c'), 0, -0.27, 0.15);
  ctx.oval('rgba(255, 255, 255, 0.75)', -0.06, -0.34, 0.03, 0.02, 0.6);
  ctx.oval('#d9432f', -0.36, -0.62, 0.05, 0.025);
  ctx.line('#8a5a3c', 0.022, [-0.48, -0.5, -0.66, -0.2, -0.6, 0, -0.2, 0.03]);
}

/** A letter, half open, with a wax seal. */
export function drawLetter(ctx: Context, { accent: colour }: Palette): void {
  ctx.box('#fffaf0', -0.36, -0.86, 0.72, 0.6, 0.01);
  for (let line = 0; line < 5; line++)
    ctx.line(fade('#3a3440', 0.4), 0.01, [
      [-0.28, -0.76 + line * 0.07],
      [line === 4 ? 0 : 0.28, -0.76 + line * 0.07],
    ]);
  ctx.polygon('#d8c9b2', [-0.5, -0.56, 0.5, -0.56, 0.5, 0, -0.5, 0]);
  ctx.box('#fffaf0', -0.36, -0.6, 0.72, 0.34);
  ctx.polygon('#eadfce', [-0.5, -0.56, 0, -0.2, -0.5, 0]);
  ctx.polygon('#eadfce', [0.5, -0.56, 0, -0.2, 0.5, 0]);
  ctx.polygon('#f6eddc', [-0.5, 0, 0, -0.27, 0.5, 0]);
  ctx.oval(colour, 0, -0.2, 0.075);
  ctx.oval(mix(colour, '#ffffff', 0.25), 0, -0.2, 0.045);
}

export function drawStool(ctx: Context, colour: string): void {
  for (const x of [-0.12, 0.1]) ctx.limb('#5a3a2a', 0.026, 0.02, [x * 0.8, -0.24, x, 0]);
  ctx.box(mix(colour, '#15121c', 0.2), -0.15, -0.27, 0.29, 0.05, 0.02);
}

/** A lighthouse on its rock, with its beam over the water. */
export function drawLighthouse(ctx: Context, { accent: colour, light }: Palette): void {
  for (const side of [-1, 1]) {
    const beam = ctx.createLinearGradient(0, 0, side * 1.3, 0);
    beam.addColorStop(0, fade(light, 0.8));
    beam.addColorStop(1, fade(light, 0));
    ctx.polygon(beam as unknown as CanvasGradient, sided(side, [0, -0.87, 1.3, -1.08, 1.3, -0.72, 0, -0.83]));
  }
  ctx.blob('#3a3642', [-0.42, 0.04, -0.3, -0.08, -0.1, -0.13, 0.12, -0.11, 0.34, -0.05, 0.46, 0.04, 0, 0.08]);
  ctx.polygon('#f6efe0', [-0.12, -0.08, -0.07, -0.76, 0.07, -0.76, 0.12, -0.08]);
  for (const level of [0.14, 0.37, 0.6]) {
    const [low, high] = [0.12 - (level - 0.08) * 0.0735, 0.12 - (level + 0.03) * 0.0735];
    ctx.polygon(colour, [-low, -level, -high, -level - 0.11, high, -level - 0.11, low, -level]);
  }
  ctx.box('#3a3642', -0.1, -0.79, 0.2, 0.03, 0.01);
  ctx.box(light, -0.055, -0.91, 0.11, 0.12);
  for (const bar of [-0.055, -0.004, 0.047]) ctx.box('#3a3642', bar, -0.91, 0.008, 0.12);
  ctx.blob(mix(colour, '#15121c', 0.2), [-0.075, -0.905, 0, -1.0, 0.075, -0.905, 0, -0.915]);
  ctx.box('#3a3642', -0.02, -0.17, 0.04, 0.09, 0.015);
}
