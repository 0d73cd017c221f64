/*
 * Types a question into the chat, key by key and without sending it, for an account with a sample
 * chart.
 */
import sampleChart from '../../standalone/bazi/sampleChart.json';
import { afterCrystalStart } from '../crystal';
import type { Scenario } from '../scenario';

export default {
  covers: ['/bazi-chat'],
  async path(world, account) {
    await world.updateProfile(account, { bazi_data: sampleChart });
    return '/bazi-chat';
  },
  content: '.analysis-guide',

  async interact(page) {
    // Must precede the typing, because it resets the longest task.
    await afterCrystalStart(page);
    await page.locator('.role-composer textarea').pressSequentially('今年适合换工作吗？');
  },
} satisfies Scenario;
