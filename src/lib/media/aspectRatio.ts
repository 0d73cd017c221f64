/**
 * The style value of a ratio such as "16:9", width first; anything else gives that of an upright phone image.
 */
export function cssAspectRatio(ratio: string | null | undefined): string {
  const [, width, height] = /^(\d+(?:\.\d+)?):(\d+(?:\.\d+)?)$/.exec(ratio?.trim() ?? '') ?? [];
  return Number(width) > 0 && Number(height) > 0 ? `${width} / ${height}` : '9 / 16';
}
