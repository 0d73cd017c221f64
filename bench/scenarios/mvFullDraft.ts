import { mvProjectWithStoryboards } from '../../testing/mvStoryboards';
import type { Scenario } from '../scenario';

/** Long enough for 24 storyboards. */
const SONG_SECONDS = 240;

export default {
  async path(world, account) {
    const { projectId } = await mvProjectWithStoryboards(world, account, { songSeconds: SONG_SECONDS });
    return `/ai-mv-video?project=${projectId}`;
  },
  content: '.mv-shot-card',
  scriptBudgetKb: 160,
  /** One small change, after which the whole draft is built, stored on the device and saved. */
  async interact(page) {
    await page.locator('.mv-shot-card-choice input:enabled').first().click();
    await page.waitForResponse((response) => response.request().method() === 'PATCH');
  },
} satisfies Scenario;
