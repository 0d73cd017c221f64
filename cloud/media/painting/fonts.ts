import { readFileSync } from 'node:fs';
import { GlobalFonts } from '@napi-rs/canvas';

const packages = new URL('../../../node_modules/', import.meta.url);

const files = {
  Headline: '@fontsource/zcool-xiaowei/files/zcool-xiaowei-chinese-simplified-400-normal.woff2',
  Title: '@fontsource-variable/playfair-display/files/playfair-display-latin-wght-normal.woff2',
};

const SYSTEM_SERIFS = '"Noto Serif CJK SC", "Source Han Serif SC", "Songti SC", "SimSun"';

/** The headline font renders this character as a filled square. */
const brokenInHeadline = /回/;

export const isChinese = (text: string) => /[\u3040-\u30ff\u3400-\u9fff]/.test(text);

/**
 * The font families for `ctx.font` that suit a text. Loading fonts takes a moment, so only images with text
 * do.
 */
export function fontOf(text: string): string {
  const name = isChinese(text) ? 'Headline' : 'Title';
  if (!GlobalFonts.has(name)) GlobalFonts.register(readFileSync(new URL(files[name], packages)), name);
  return brokenInHeadline.test(text) ? `${SYSTEM_SERIFS}, ${name}` : `${name}, ${SYSTEM_SERIFS}`;
}
