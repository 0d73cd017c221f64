/*
 * Separates a generated song into stems, opens the mixer with them and paints on its canvas during
 * playback. `createGroup` builds the group through the API and returns the page's path;
 * `playWhenLoaded` starts the sound once the page is ready. `interact` paints with the real mouse,
 * while `animate` dispatches its own pointer events and relies on playback having been started
 * before.
 */
import type { Page } from 'playwright-core';
import type { CloudWorld, TestAccount } from '../../cloud/controls/client';
import type { Scenario } from '../scenario';

const SONG_SECONDS = 240;
const SEPARATION_MS = 10_000;
const LOAD_TIMEOUT_MS = 120_000;
const DRAG_STEPS = 30;
const PAINTED_FRAMES = 600;

/** Paints one brush step in each frame. Runs in the page, so that it continues while frames are sampled. */
function keepPainting(canvas: Element, frames: number): void {
  const { left, top, width, height } = canvas.getBoundingClientRect();
  const point = (type: string, across: number, down: number) =>
    canvas.dispatchEvent(
      new PointerEvent(type, {
        isPrimary: true,
        clientX: left + across * width,
        clientY: top + down * height,
      }),
    );
  function paint(frame: number): void {
    // Painting ends after the given number of frames, or earlier if the canvas leaves the page.
    if (frame === frames || !canvas.isConnected) return;
    // The stroke crosses the canvas once and swings between 0.2 and 0.4 of its height. Frame 300
    // of 600 is halfway across and about 0.2 down.
    point('pointermove', frame / frames, 0.3 + 0.1 * Math.sin(frame / 10));
    requestAnimationFrame(() => paint(frame + 1));
  }
  point('pointerdown', 0, 0.5);
  paint(0);
}

/** Separates a generated song into six stems. Resolves to the mixer's path for their group. */
export async function createGroup(world: CloudWorld, account: TestAccount, title: string, seconds: number) {
  // A call with a body is a POST, and one without is a GET.
  const call = <Reply>(path: string, body?: object) =>
    world.callAs<Reply>(account, body ? 'POST' : 'GET', `/api/audio-lab/mvsep/${path}`, body);
  const song = `${world.origin}/media/tunes/${title}/${seconds}.wav`;
  const { hash } = await call<{ hash: string }>('jobs', { source_url: song, model_key: 'bs_roformer_sw' });
  // Moving the world's clock ten seconds ahead replaces waiting for the separation, so it has to
  // come before the job is asked for its files.
  await world.advanceClock(SEPARATION_MS);
  const { files } = await call<{ files: { url: string }[] }>(`jobs/${hash}`);
  const { group_id } = await call<{ group_id: string }>('import-group', {
    title,
    origin_source_url: song,
    mvsep_hash: hash,
    stems: files.map(({ url }) => ({ source_url: url })),
  });
  return `/stem-mixer?group_id=${group_id}`;
}

export async function playWhenLoaded(page: Page): Promise<void> {
  await page.locator('.mixer-canvas canvas').waitFor();
  // A paragraph that was never rendered also counts as detached, so the canvas is awaited first.
  await page.locator('.mixer-canvas p').waitFor({ state: 'detached', timeout: LOAD_TIMEOUT_MS });
  await page.locator('.mixer-pair .button--primary').click();
}

/** Six stems of four minutes play while an envelope is painted. */
export default {
  path: (world, account) => createGroup(world, account, 'bench', SONG_SECONDS),
  covers: ['/stem-mixer'],
  content: '.mixer-source-buttons',

  async interact(page) {
    await playWhenLoaded(page);
    const canvas = page.locator('.mixer-canvas canvas');
    // Measure only the painting, not the decoding of the stems.
    await canvas.evaluate(async (element) => {
      element.scrollIntoView({ block: 'center' });
      // The timeout limits the wait to about a second if the playing page is never idle.
      await new Promise((resolve) => requestIdleCallback(resolve, { timeout: 1000 }));
      benchProbe.longestTaskMs = 0;
    });
    const { x, y, width, height } = (await canvas.boundingBox())!;
    await page.mouse.move(x + width / 4, y + height / 2);
    await page.mouse.down();
    await page.mouse.move(x + (3 * width) / 4, y + height / 3, { steps: DRAG_STEPS });
    await page.mouse.up();
  },

  // `keepPainting` returns after its first step, so this resolves while the other steps are still
  // to come.
  animate: (page) => page.locator('.mixer-canvas canvas').evaluate(keepPainting, PAINTED_FRAMES),
} satisfies Scenario;
