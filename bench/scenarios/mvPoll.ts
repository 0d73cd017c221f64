/*
 * Checks that three polls with nothing new leave the storyboard cards as they were. `path` saves a
 * draft with a pending storyboard added, and `interact` compares the cards' props objects from
 * before and after the polls.
 */
import { mvProjectWithStoryboards } from '../../testing/mvStoryboards';
import type { Scenario } from '../scenario';

const STORYBOARD_COUNT = 24;
const SONG_SECONDS = 240;
const POLLS = 3;

/** React sets new props on a card's element whenever the card renders. Runs in the page. */
const renderedProps = (): unknown[] =>
  [...document.querySelectorAll('.mv-shot-card')].map(
    (card) => Object.entries(card).find(([key]) => key.startsWith('__reactProps'))![1],
  );

/** One more storyboard waits for an image that never arrives, so every poll returns the same project. */
export default {
  async path(world, account) {
    const production = await mvProjectWithStoryboards(world, account, { songSeconds: SONG_SECONDS });
    const waiting = { id: 'waiting', title: '尾声', final_text: '雨停了。', image_status: 'pending' };
    await production.saveDraft({ storyboards: [...production.draft.storyboards, waiting] });
    return `/ai-mv-video?project=${production.projectId}`;
  },
  content: '.mv-shot-card',
  scriptBudgetKb: 160,
  async interact(page, report) {
    // The pattern ends at the project's id, so responses from paths below the project, or with a
    // query, don't count as polls.
    const nextPoll = () => page.waitForResponse(/\/projects\/[\w-]+$/);
    await page.waitForFunction(
      (count) => document.querySelectorAll('.mv-shot-card img').length >= count,
      STORYBOARD_COUNT,
    );
    // This poll passes before the first snapshot, so it isn't one of the three measured.
    await nextPoll();
    await page.evaluate(() => Object.assign(benchProbe, { longestTaskMs: 0 }));
    // A handle leaves the props objects in the page. Copies sent to Node and back would lose the
    // identity that `includes` compares.
    const before = await page.evaluateHandle(renderedProps);
    for (let poll = 0; poll < POLLS; poll++) await nextPoll();
    const after = await page.evaluateHandle(renderedProps);
    // If one card of 25 has a new props object, the value is 1. A card that is added counts too,
    // while one that disappears doesn't.
    const value = await after.evaluate(
      (now, then) => now.filter((props) => !then.includes(props)).length,
      before,
    );
    report({ name: 'cards rendered again by unchanged polls', value, budget: 0 });
    await Promise.all([before.dispose(), after.dispose()]);
  },
} satisfies Scenario;
