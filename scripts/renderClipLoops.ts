// Renders the loops that stand-in clips are made of. They are committed, so only this script needs ffmpeg.
// Usage: npx tsx scripts/renderClipLoops.ts [loop name …]
import { execFileSync } from 'node:child_process';
import { fileURLToPath } from 'node:url';
import {
  clipSizes,
  FRAMES_PER_SECOND,
  LOOP_SECONDS,
  type LoopName,
  loopFile,
  loopNames,
  loopScene,
  type Orientation,
  SOUNDTRACK,
} from '../cloud/media/clips/catalogue';
import { frameScene } from '../cloud/media/scenes';
import { synthesizeTune } from '../cloud/media/tunes';

const KEY_FRAME_SECONDS = 2;
const SOUNDTRACK_SECONDS = 18;

function ffmpeg(input: Uint8Array, options: string, output: URL): void {
  execFileSync('ffmpeg', ['-y', '-loglevel', 'error', ...options.split(/\s+/), fileURLToPath(output)], {
    input,
  });
}

function renderLoop(loop: LoopName, orientation: Orientation): void {
  const { width, height } = clipSizes[orientation];
  const frameCount = LOOP_SECONDS * FRAMES_PER_SECOND;
  const pixels = new Uint8Array(frameCount * width * height * 3);
  for (let frame = 0; frame < frameCount; frame++) {
    const colourAt = frameScene(loopScene(loop, frame / FRAMES_PER_SECOND), { width, height });
    for (let pixel = 0; pixel < width * height; pixel++) {
      pixels.set(colourAt(pixel % width, Math.floor(pixel / width)), (frame * width * height + pixel) * 3);
    }
  }
  ffmpeg(
    pixels,
    `-f rawvideo -pix_fmt rgb24 -s ${width}x${height} -r ${FRAMES_PER_SECOND} -i -
      -c:v libvpx-vp9 -pix_fmt yuv420p -colorspace smpte170m -crf 36 -b:v 0 -cpu-used 2
      -g ${KEY_FRAME_SECONDS * FRAMES_PER_SECOND} -f ivf`,
    loopFile(loop, orientation),
  );
}

function renderSoundtrack(): void {
  const { file, packetMs, packetBytes } = SOUNDTRACK;
  const bitsPerSecond = (packetBytes * 8 * 1000) / packetMs;
  ffmpeg(
    synthesizeTune('soundtrack', SOUNDTRACK_SECONDS),
    `-i - -map 0:a -af volume=0.6,afade=d=0.05,afade=t=out:st=${SOUNDTRACK_SECONDS - 1}:d=1
      -c:a libopus -vbr off -b:a ${bitsPerSecond} -frame_duration ${packetMs} -f data`,
    file,
  );
}

const requested = process.argv.slice(2);
for (const loop of loopNames.filter((name) => requested.length === 0 || requested.includes(name))) {
  for (const orientation of Object.keys(clipSizes) as Orientation[]) renderLoop(loop, orientation);
}
renderSoundtrack();
