import { readFileSync } from 'node:fs';
import { GlobalFonts } from '@napi-rs/canvas';

const packages = new URL('../../../node_modules/', import.meta.url);

/** Chinese and Latin letters; what it lacks comes from the system's fonts. */
const files = {
  Headline: '@fontsource/zcool-xiaowei/files/zcool-xiaowei-chinese-simplified-400-normal.woff2',
  Title: '@fontsource-variable/playfair-display/files/playfair-display-latin-wght-normal.woff2',
};

export type FontName = keyof typeof files;

/** The name for `ctx.font`. Fonts take a moment to read, so only pictures with letters do. */
export function font(name: FontName): string {
  if (!GlobalFonts.has(name)) GlobalFonts.register(readFileSync(new URL(files[name], packages)), name);
  return `${name}, "Noto Serif CJK SC", serif`;
}
