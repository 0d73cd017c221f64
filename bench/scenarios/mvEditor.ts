/*
 * Scrubs through a three-minute project with 60 subtitles, then leaves it at rest and plays it.
 * `interact` divides the script time of a drag by the frames that passed meanwhile; `animate`
 * counts WebGL draws before it starts playback, and video elements after.
 */
import { setTimeout as delay } from 'node:timers/promises';
import { mvProjectWithClips } from '../../testing/mvStoryboards';
import type { Scenario } from '../scenario';

const SUBTITLE_COUNT = 60;
const LINE_SECONDS = 3;
const REST_MS = 1500;

const songLyrics = Array.from({ length: SUBTITLE_COUNT }, (_, line) => {
  // Index 21 gives 63 seconds and so `[1:03]`; without the padding it would read `[1:3]`.
  const seconds = line * LINE_SECONDS;
  return `[${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}]雨把站牌洗得发亮 ${line + 1}`;
}).join('\n');

/** Runs in the page. */
async function countDraws(durationMs: number): Promise<number> {
  const { prototype } = WebGL2RenderingContext;
  const { drawElements } = prototype;
  let draws = 0;
  // Replacing the method on the prototype also catches contexts that exist already, as they look
  // it up there. Only `drawElements` is counted, not other kinds of draw call.
  prototype.drawElements = function (...args) {
    draws += 1;
    drawElements.apply(this, args);
  };
  await new Promise((resolve) => setTimeout(resolve, durationMs));
  // Without this, later draws would still go through the counter.
  prototype.drawElements = drawElements;
  return draws;
}

export default {
  async path(world, account) {
    const options = { songSeconds: SUBTITLE_COUNT * LINE_SECONDS, draft: { songLyrics } };
    const { projectId, branchId } = await mvProjectWithClips(world, account, options);
    return `/ai-mv-video/editor/${projectId}?branch=${branchId}`;
  },
  content: '.mv-editor-clip',
  scriptBudgetKb: 160,
  async interact(page, report) {
    const { x, y, width } = (await page.locator('.mv-editor-viewport').boundingBox())!;
    const devtools = await page.context().newCDPSession(page);
    await devtools.send('Performance.enable');
    const frames = () => page.evaluate(() => benchProbe.frames);
    const framesBefore = await frames();
    await page.mouse.move(x + width - 10, y + 10);
    await page.mouse.down();
    await page.mouse.move(x + 40, y + 10, { steps: 40 });
    await page.mouse.up();
    // The metrics of a DevTools session start when it is enabled.
    const { metrics } = await devtools.send('Performance.getMetrics');
    const scriptMs = metrics.find(({ name }) => name === 'ScriptDuration')!.value * 1000;
    // For example, 320 ms of script over 40 frames gives 8 ms, half the budget.
    const value = scriptMs / ((await frames()) - framesBefore);
    report({ name: 'script a frame while scrubbing', value, unit: 'ms', budget: 16 });
    await devtools.detach();
  },
  async animate(page, report) {
    await page.locator('.mv-editor-scrub-frame').waitFor({ state: 'detached' });
    // The budget is zero draws, so the page gets time to settle after the scrub frame has gone.
    await delay(REST_MS);
    report({ name: 'draws at rest', value: await page.evaluate(countDraws, REST_MS), budget: 0 });
    await page.locator('.mv-editor-play').click();
    report({ name: 'decoders', value: await page.locator('video').count(), budget: 2 });
  },
} satisfies Scenario;
