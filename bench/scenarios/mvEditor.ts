import { mvProjectWithClips } from '../../testing/mvStoryboards';
import type { Scenario } from '../scenario';

const SUBTITLE_COUNT = 60;
const LINE_SECONDS = 3;

const songLyrics = Array.from({ length: SUBTITLE_COUNT }, (_, line) => {
  const seconds = line * LINE_SECONDS;
  return `[${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}]雨把站牌洗得发亮 ${line + 1}`;
}).join('\n');

export default {
  async path(world, account) {
    const options = { songSeconds: SUBTITLE_COUNT * LINE_SECONDS, draft: { songLyrics } };
    const { projectId, branchId } = await mvProjectWithClips(world, account, options);
    return `/ai-mv-video/editor/${projectId}?branch=${branchId}`;
  },
  content: '.mv-editor-clip',
  scriptBudgetKb: 160,
  async interact(page) {
    const { x, y, width } = (await page.locator('.mv-editor-viewport').boundingBox())!;
    await page.mouse.move(x + width - 10, y + 10);
    await page.mouse.down();
    await page.mouse.move(x + 40, y + 10, { steps: 40 });
    await page.mouse.up();
  },
  animate: (page) => page.locator('.mv-editor-play').click(),
} satisfies Scenario;
