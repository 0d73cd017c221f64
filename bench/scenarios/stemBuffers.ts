import type { Page } from 'playwright-core';
import { BLANK_PATH } from '../../journeys/tour/visit';
import type { Scenario } from '../scenario';
import { createGroup, playWhenLoaded } from './stemMixer';

const SONG_SECONDS = 20;
const STEMS = 6;
/** The audio thread releases a stopped voice after a short delay. */
const RELEASE_TIMEOUT_MS = 3000;

/**
 * The number of decoded buffers left after garbage collection, as soon as it is at most `expected`, or at the
 * timeout.
 */
async function countBuffers(page: Page, expected: number): Promise<number> {
  const devtools = await page.context().newCDPSession(page);
  const objectGroup = 'buffers';
  const deadline = Date.now() + RELEASE_TIMEOUT_MS;
  let count: number;
  do {
    const { result } = await devtools.send('Runtime.evaluate', { expression: 'AudioBuffer.prototype' });
    const { objects } = await devtools.send('Runtime.queryObjects', {
      prototypeObjectId: result.objectId!,
      objectGroup,
    });
    const length = await devtools.send('Runtime.callFunctionOn', {
      objectId: objects.objectId,
      functionDeclaration: 'function () { return this.length; }',
    });
    count = length.result.value;
    await devtools.send('Runtime.releaseObjectGroup', { objectGroup });
  } while (count > expected && Date.now() < deadline);
  await devtools.detach();
  return count;
}

/**
 * Plays a group of stems, replaces it by another one and leaves the mixer, and counts the decoded stems in
 * memory.
 */
export default {
  async path(world, account) {
    await createGroup(world, account, 'second', SONG_SECONDS);
    return createGroup(world, account, 'first', SONG_SECONDS);
  },
  content: '.mixer-source-buttons',

  async animate(page, report) {
    await playWhenLoaded(page);
    await page.locator('.mixer-source-buttons button').first().click();
    const replaced = await page.locator('.mixer-strip').first().getAttribute('data-track-id');
    await page.getByRole('dialog').getByText('second').click();
    await page.locator(`[data-track-id="${replaced}"]`).waitFor({ state: 'detached' });
    await playWhenLoaded(page);
    report({
      name: 'buffers after replacing six stems',
      value: await countBuffers(page, STEMS),
      budget: STEMS,
    });

    await page.evaluate((path) => benchProbe.navigate(path), BLANK_PATH);
    await page.locator('.mixer-canvas').waitFor({ state: 'detached' });
    report({ name: 'buffers after leaving', value: await countBuffers(page, 0), budget: 0 });
  },
} satisfies Scenario;
