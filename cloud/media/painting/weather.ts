import { across, type Easel, fade, somewhere } from './canvas';
import { mix } from './palettes';

type Weather = (easel: Easel) => void;

const rain: Weather = (easel) => {
  const { ctx, palette, left, right, top, bottom, random } = easel;
  for (let drop = 0; drop < 260; drop++) {
    const near = random() ** 3;
    const [x, y, length] = [
      left + random() * (right - left + 0.2),
      top + random() * (bottom - top),
      0.025 + near * 0.08,
    ];
    ctx.line(fade(palette.light, 0.16 + near * 0.4), 0.0012 + near * 0.0022, [
      [x, y],
      [x - length * 0.22, y + length],
    ]);
  }
  for (let ring = 0; ring < 26; ring++) {
    const y = 0.86 + random() * (bottom - 0.86);
    ctx.strokeStyle = fade(palette.light, 0.4);
    ctx.lineWidth = 0.0016;
    ctx.beginPath();
    ctx.ellipse(across(easel), y, 0.01 + random() * 0.018, 0.003 + random() * 0.003, 0, 0, 7);
    ctx.stroke();
  }
};

const snow: Weather = (easel) => {
  const { ctx, random } = easel;
  for (let flake = 0; flake < 240; flake++) {
    const near = random() ** 5;
    ctx.oval(`rgba(255, 255, 255, ${0.85 - near * 0.3})`, ...somewhere(easel), 0.0018 + near * 0.014);
  }
};

/** Things that fall and turn: petals in spring, leaves in autumn. */
const falling =
  (colourOf: (easel: Easel) => string, size: number): Weather =>
  (easel) => {
    const { ctx, random } = easel;
    for (let piece = 0; piece < 60; piece++) {
      const near = 0.35 + random() ** 4 * 1.7;
      ctx.at(
        ...somewhere(easel),
        size * near,
        () => {
          ctx.blob(fade(colourOf(easel), 0.92), [-1, 0, -0.2, -0.45 * random() - 0.15, 1, -0.1, 0.1, 0.4]);
        },
        random() * 6,
      );
    }
  };

const fireflies: Weather = (easel) => {
  const { ctx, palette, random } = easel;
  for (let fly = 0; fly < 34; fly++) {
    const [x, y] = [across(easel), 0.4 + random() * 0.6];
    ctx.glow('#ffe08a', x, y, 0.02 + random() * 0.02, 0.8);
    ctx.oval(mix('#fff6c9', palette.light, 0.3), x, y, 0.0028);
  }
};

export const weathers = {
  rain,
  snow,
  petals: falling(({ random }) => (random() < 0.5 ? '#f6c4cc' : '#fbe6e4'), 0.013),
  leaves: falling(({ palette, random }) => mix(palette.accent, '#f0b04f', random()), 0.018),
  fireflies,
};

export type WeatherName = keyof typeof weathers;
