import { OPAQUE_ALPHA, type Raster, type Rgb } from './raster';

const CHANNELS = [0, 1, 2] as const;
const MID_GREY: Rgb = [128, 128, 128];

/** Opaque pixels at even steps through the image: between `limit` and about twice as many of a large one. */
export function samplePixels({ data, width, height }: Raster, limit = 2000): Rgb[] {
  const stride = Math.max(1, Math.floor((width * height) / limit));
  const samples: Rgb[] = [];
  for (let offset = 0; offset < data.length; offset += stride * 4) {
    if (data[offset + 3]! >= OPAQUE_ALPHA)
      samples.push([data[offset]!, data[offset + 1]!, data[offset + 2]!]);
  }
  return samples;
}

/** Colours, with the channel in which they spread most. */
function boxOf(colors: Rgb[]) {
  const spans = CHANNELS.map((channel) => {
    const values = colors.map((color) => color[channel]);
    return Math.max(...values) - Math.min(...values);
  });
  const span = Math.max(...spans);
  return { colors, span, channel: spans.indexOf(span) };
}

function meanColor(colors: Rgb[]): Rgb {
  const mean = (channel: number) =>
    Math.trunc(colors.reduce((sum, color) => sum + color[channel]!, 0) / colors.length);
  return [mean(0), mean(1), mean(2)];
}

/** At most `size` colours: the widest box is halved until there are enough, or none is wider than one colour. */
export function medianCutPalette(samples: Rgb[], size: number): Rgb[] {
  if (samples.length === 0) return [MID_GREY];
  const boxes = [boxOf(samples)];
  while (boxes.length < size) {
    const widest = boxes.reduce((best, box) => (box.span > best.span ? box : best));
    if (widest.span === 0) break;
    const sorted = [...widest.colors].sort((a, b) => a[widest.channel]! - b[widest.channel]!);
    const half = Math.floor(sorted.length / 2);
    boxes.splice(boxes.indexOf(widest), 1, boxOf(sorted.slice(0, half)), boxOf(sorted.slice(half)));
  }
  return boxes.map((box) => meanColor(box.colors));
}

/** On a tie the earlier entry wins. Runs for every cell, so it allocates nothing. */
export function nearestPaletteColor(red: number, green: number, blue: number, palette: Rgb[]): Rgb {
  let nearest = palette[0]!;
  let leastDistance = Number.POSITIVE_INFINITY;
  for (let index = 0; index < palette.length; index++) {
    const color = palette[index]!;
    const dr = red - color[0];
    const dg = green - color[1];
    const db = blue - color[2];
    const distance = dr * dr + dg * dg + db * db;
    if (distance < leastDistance) {
      leastDistance = distance;
      nearest = color;
    }
  }
  return nearest;
}
