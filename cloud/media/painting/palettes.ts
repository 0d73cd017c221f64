/** The colours of one kind of light. Everything in an image is mixed from them. */
export interface Palette {
  /** From the top of the sky to the horizon. */
  sky: [string, string, string];
  light: string;
  /** The land from far to near. */
  far: string;
  mid: string;
  near: string;
  /** The colour of the eye-catcher, and its calmer companion. */
  accent: string;
  second: string;
  /** Of an animal or of a thing that has its own colours, if the words name it. */
  fur?: string;
  /** Where the light comes from, in the unit square. */
  from: [number, number];
  isDark: boolean;
}

/** Three colours of the sky, the light, three of the land, two accents. */
const colours = {
  dawn: '#8fb0cf #e9cfc9 #fbe3c4 #fff3d9 #a7b4c8 #6d8098 #32445c #e2714f #f3c9a5',
  day: '#5f9fc9 #a9d3e2 #eaf3e2 #fffaea #a3c9bf #5f9686 #264f4c #ef8a4c #f6d27c',
  dusk: '#2d2a5c #a9527a #f8b27c #ffe0a3 #84507c #4c3062 #211a3c #ffc766 #e8657a',
  night: '#0a1233 #1b3160 #45689a #ffe8b4 #2c4470 #1a2b52 #0a1330 #f4a95c #7fb6d9',
  overcast: '#5a6b80 #8b9dab #c3ced0 #ffe9c2 #8c9bab #53677b #27364a #e9b04c #d4694f',
  frost: '#9fb6cd #cfdde7 #f2f1ee #ffffff #c3d1de #8ba2b9 #3c5168 #d4553f #e9b872',
  spring: '#b9d5dc #f3dfe0 #fbeee2 #fffaf0 #c5d3bf #8aa78b #45614f #e88a9a #f5c9c6',
  autumn: '#d9c19a #f0cf9c #f9e6c2 #fff2cf #cf9a68 #95573a #45282a #cf452c #eab04a',
  neon: '#130c33 #3c1a66 #a83a86 #8ff0ff #43277a #281751 #100a28 #ff5f8f #58e0e6',
  aurora: '#051a2b #0e4858 #4da393 #dcffe6 #1f5c66 #123c4c #061a27 #f6c873 #8fe0c0',
  violet: '#191140 #5a3d94 #d49ac6 #fbe6ff #5b4590 #392a6b #170f36 #ffb37c #a6b8ff',
  cream: '#e9dfcd #f2eadb #f8f2e6 #fffaf0 #d8cab2 #a99a86 #4a453f #c8553d #5d8a82',
};

export type Hour = keyof typeof colours;

/** Where the light comes from. */
const lights: Record<Hour, [x: number, y: number]> = {
  dawn: [0.74, 0.42],
  day: [0.22, 0.14],
  dusk: [0.3, 0.5],
  night: [0.7, 0.2],
  overcast: [0.34, 0.2],
  frost: [0.7, 0.24],
  spring: [0.26, 0.2],
  autumn: [0.7, 0.28],
  neon: [0.66, 0.3],
  aurora: [0.4, 0.2],
  violet: [0.62, 0.26],
  cream: [0.2, 0.2],
};

const darkHours: Hour[] = ['night', 'neon', 'aurora', 'violet'];

type Colours = [string, string, string, string, string, string, string, string, string];

function paletteAt(hour: Hour): Palette {
  const [top, middle, horizon, light, far, mid, near, accent, second] = colours[hour].split(' ') as Colours;
  const isDark = darkHours.includes(hour);
  return { sky: [top, middle, horizon], light, far, mid, near, accent, second, from: lights[hour], isDark };
}

export const hours = Object.keys(colours) as Hour[];

export const palettes = Object.fromEntries(hours.map((hour) => [hour, paletteAt(hour)])) as Record<
  Hour,
  Palette
>;

const channels = (colour: string) =>
  [1, 3, 5].map((start) => Number.parseInt(colour.slice(start, start + 2), 16));

export function mix(from: string, to: string, share: number): string {
  const [start, end] = [channels(from), channels(to)];
  return `#${start
    .map((value, index) =>
      Math.round(value + (end[index]! - value) * share)
        .toString(16)
        .padStart(2, '0'),
    )
    .join('')}`;
}
