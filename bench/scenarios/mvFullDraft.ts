import { mvProjectWithStoryboards } from '../../testing/mvStoryboards';
import { reportSaveTasks } from '../mvSave';
import type { Scenario } from '../scenario';

/** Long enough for 24 storyboards. */
const SONG_SECONDS = 240;
const LAST_STORYBOARD = 23;
const TAP_INSET_PX = 18;

export default {
  async path(world, account) {
    const { projectId } = await mvProjectWithStoryboards(world, account, { songSeconds: SONG_SECONDS });
    return `/ai-mv-video?project=${projectId}`;
  },
  content: '.mv-shot-card',
  scriptBudgetKb: 160,
  /** One small change, which makes the app build the whole draft, store it on the device and save it. */
  async interact(page, report) {
    await page.locator('.mv-shot-card img').nth(LAST_STORYBOARD).waitFor({ state: 'attached' });
    // A locator would search the whole page, which is a long task in itself.
    const { x, y } = await page.evaluate(() => {
      const choice = document.querySelector('.mv-shot-card-choice')!;
      choice.scrollIntoView({ block: 'center' });
      return choice.getBoundingClientRect().toJSON();
    });
    await reportSaveTasks(page, report, () => page.touchscreen.tap(x + TAP_INSET_PX, y + TAP_INSET_PX));
  },
} satisfies Scenario;
