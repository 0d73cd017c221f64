/*
 * Types a brief of 60 characters into the last text area of the song form. At 50 ms a key this
 * takes about three seconds, and `reportSaveTasks` runs it as the action to report on.
 */
import { startMvProduction } from '../../testing/mvProduction';
import { reportSaveTasks } from '../mvSave';
import type { Scenario } from '../scenario';

const BRIEF = 'Two old friends meet again on the last bus of a rainy night.';
const KEY_INTERVAL_MS = 50;

export default {
  async path(world, account) {
    const { projectId } = await startMvProduction(world, account, { songSeconds: 240 });
    return `/ai-mv-video?project=${projectId}`;
  },
  content: '.mv-waveform',
  scriptBudgetKb: 160,
  async interact(page, report) {
    await page.locator('.mv-waveform-play:enabled').waitFor();
    // The keyboard types into whatever has the focus, so this comes first.
    await page.locator('.mv-song-form textarea').last().focus();
    await reportSaveTasks(page, report, () => page.keyboard.type(BRIEF, { delay: KEY_INTERVAL_MS }));
  },
} satisfies Scenario;
