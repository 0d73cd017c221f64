import { MBTI_RESULT } from '../../journeys/tour/content/profile';
import type { Scenario } from '../scenario';

/** Streams an answer of 5,000 characters under the result screen. */
export default {
  covers: ['/mbti-chat'],
  async path(world, account) {
    await world.updateProfile(account, MBTI_RESULT);
    return '/mbti-chat';
  },

  content: '.analysis-guide',

  async interact(page) {
    await page.getByRole('textbox').fill('我适合怎样的工作？ #long');
    await page.getByRole('button', { name: '发送' }).tap();
    await page.locator('[role=log][aria-busy=false]').waitFor();
  },
} satisfies Scenario;
