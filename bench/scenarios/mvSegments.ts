/*
 * Drags the first boundary between script segments sideways in 40 moves. `path` generates the
 * scripts and then prepares the branch, so that the page opens with segments to work on.
 */
import { startMvProduction } from '../../testing/mvProduction';
import type { Scenario } from '../scenario';

/** Long enough for 24 segments. */
const SONG_SECONDS = 240;

export default {
  async path(world, account) {
    const production = await startMvProduction(world, account, { songSeconds: SONG_SECONDS });
    await production.generateScripts();
    await production.prepareBranch();
    return `/ai-mv-video?project=${production.projectId}`;
  },
  content: '.mv-script-card',
  scriptBudgetKb: 160,
  async interact(page) {
    const boundary = page.locator('.mv-segment-boundary').first();
    await boundary.scrollIntoViewIfNeeded();
    // The box is relative to the viewport, as mouse positions are, so it is read after scrolling.
    // With a width of 300 px, the drag goes from 60 to 210 px.
    const { x, y, width, height } = (await boundary.boundingBox())!;
    await page.mouse.move(x + width * 0.2, y + height / 2);
    await page.mouse.down();
    await page.mouse.move(x + width * 0.7, y + height / 2, { steps: 40 });
    await page.mouse.up();
  },
} satisfies Scenario;
