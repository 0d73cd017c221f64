import { coverSquare } from '../model/cover';

const JPEG_QUALITY = 0.85;
const UNCROPPED_JPEG_QUALITY = 0.8;
/** Keeps the title legible on the vault's card. */
const SHADE = 'rgba(0, 0, 0, 0.18)';

/** The middle of the stage as a JPEG data URL; empty when none can be made. */
export function captureMemoCover(): string {
  const stage = document.querySelector<HTMLCanvasElement>('.memo-diary-page canvas');
  if (!stage) return '';
  try {
    const { x, y, side, output } = coverSquare(stage, window.innerWidth, stage.width / stage.clientWidth);
    const cover = Object.assign(document.createElement('canvas'), { width: output, height: output });
    const context = cover.getContext('2d');
    if (!context) return stage.toDataURL('image/jpeg', UNCROPPED_JPEG_QUALITY);
    context.fillRect(0, 0, output, output);
    context.drawImage(stage, x, y, side, side, 0, 0, output, output);
    context.fillStyle = SHADE;
    context.fillRect(0, 0, output, output);
    return cover.toDataURL('image/jpeg', JPEG_QUALITY);
  } catch {
    return '';
  }
}
