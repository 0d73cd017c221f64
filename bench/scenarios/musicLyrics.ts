import type { Scenario } from '../scenario';

const MAX_LYRICS_LENGTH = 3500;
const LINE = '街角的风翻开没写完的信\n';
const TYPED = 'And the tide keeps every letter that we never sent';

/** Types at the end of lyrics of the maximum length. */
export default {
  path: '/vesaro-music',
  content: '.vm-panel',
  async interact(page, report) {
    await page.getByRole('tab', { name: '专业模式' }).tap();
    await page.getByRole('tab', { name: '自定义输入' }).tap();
    const lyrics = page.getByRole('textbox', { name: '歌词' });
    await lyrics.fill(''.padEnd(MAX_LYRICS_LENGTH - TYPED.length, LINE));
    // Measure only the typing, not rendering the form and pasting into it.
    await page.evaluate(async () => {
      await new Promise((resolve) => requestIdleCallback(resolve));
      benchProbe.longestTaskMs = 0;
    });
    await lyrics.pressSequentially(TYPED);
    const longestTaskMs = await page.evaluate(() => benchProbe.longestTaskMs);
    report({ name: 'no task over 50 ms while typing', value: longestTaskMs === 0 });
  },
} satisfies Scenario;
