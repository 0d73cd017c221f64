import { readFileSync } from 'node:fs';
import { GlobalFonts } from '@napi-rs/canvas';

const packages = new URL('../../../node_modules/', import.meta.url);

const files = {
  Headline: '@fontsource/zcool-xiaowei/files/zcool-xiaowei-chinese-simplified-400-normal.woff2',
  Title: '@fontsource-variable/playfair-display/files/playfair-display-latin-wght-normal.woff2',
  Text: '@fontsource-variable/dm-sans/files/dm-sans-latin-wght-normal.woff2',
  Mono: '@fontsource-variable/jetbrains-mono/files/jetbrains-mono-latin-wght-normal.woff2',
};

const SYSTEM_SERIFS = '"Noto Serif CJK SC", "Source Han Serif SC", "Songti SC", "SimSun"';

/** The headline font renders this character as a filled square. */
const brokenInHeadline = /回/;

export const isChinese = (text: string) => /[\u3040-\u30ff\u3400-\u9fff]/.test(text);

/** A font's name for `ctx.font`. Loading fonts takes a moment, so only images with text do. */
export function loadedFont(name: keyof typeof files): string {
  if (!GlobalFonts.has(name)) GlobalFonts.register(readFileSync(new URL(files[name], packages)), name);
  return name;
}

/** The font families for `ctx.font` that suit a text. */
export function fontOf(text: string): string {
  const name = loadedFont(isChinese(text) ? 'Headline' : 'Title');
  return brokenInHeadline.test(text) ? `${SYSTEM_SERIFS}, ${name}` : `${name}, ${SYSTEM_SERIFS}`;
}
