import { startMvProduction } from '../../testing/mvProduction';
import type { Scenario } from '../scenario';

export default {
  covers: ['/ai-mv-video'],
  async path(world, account) {
    const { projectId } = await startMvProduction(world, account, { songSeconds: 240 });
    return `/ai-mv-video?project=${projectId}`;
  },
  content: '.mv-waveform',
  scriptBudgetKb: 160,
  async interact(page) {
    const brief = page.locator('.mv-song-form textarea').last();
    await brief.pressSequentially('Two old friends meet again on the last bus of a rainy night.');
    await page.waitForResponse((response) => response.request().method() === 'PATCH');
  },
} satisfies Scenario;
