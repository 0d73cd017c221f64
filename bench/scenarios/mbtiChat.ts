import type { Page } from 'playwright-core';
import { MBTI_RESULT } from '../../journeys/tour/content/profile';
import { afterCrystalStart } from '../crystal';
import type { Scenario } from '../scenario';

/** Watches the next answer, from its empty bubble until it is complete. Runs in the page. */
async function watchAnswer() {
  const streaming = () => document.querySelector('.role-bubble.is-streaming');
  while (!streaming()) await new Promise(requestAnimationFrame);
  const bubble = streaming()!;
  // The frame that shows the question is part of the tap, not of the answer.
  await new Promise((resolve) => setTimeout(resolve));

  const seen = { longTasks: 0, changesElsewhere: 0 };
  const tasks = new PerformanceObserver((list) => (seen.longTasks += list.getEntries().length));
  const changes = new MutationObserver((records) => {
    if (streaming()) seen.changesElsewhere += records.filter(({ target }) => !bubble.contains(target)).length;
  });
  tasks.observe({ type: 'longtask' });
  changes.observe(document.body, { subtree: true, childList: true, attributes: true, characterData: true });
  while (streaming()) await new Promise((resolve) => setTimeout(resolve, 200));
  tasks.disconnect();
  changes.disconnect();
  return seen;
}

async function ask(page: Page, question: string) {
  await page.fill('.role-composer textarea', question);
  const [seen] = await Promise.all([
    page.evaluate(watchAnswer),
    page.tap('.role-composer [aria-label="发送"]'),
  ]);
  return seen;
}

/** Streams an answer of 5,000 characters under the result screen, and a short one below it. */
export default {
  covers: ['/mbti-chat'],
  async path(world, account) {
    await world.updateProfile(account, MBTI_RESULT);
    return '/mbti-chat';
  },

  content: '.analysis-guide',

  async interact(page, report) {
    await afterCrystalStart(page);
    const long = await ask(page, '我适合怎样的工作？ #long');
    const short = await ask(page, '我是怎样的人？');
    report({ name: 'tasks over 50 ms in the long answer', value: long.longTasks, budget: 0 });
    report({
      name: 'changes outside the streaming bubble',
      value: long.changesElsewhere + short.changesElsewhere,
      budget: 0,
    });
  },
} satisfies Scenario;
