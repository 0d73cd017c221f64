/*
 * Measures the audio lab with songs from a filled vault. `interact` starts a song and drags three
 * sliders, then `animate` switches songs repeatedly and counts the audio contexts still open. The
 * last switch leaves a song playing for the frame sample that follows.
 */
import type { Page } from 'playwright-core';
import type { Scenario } from '../scenario';

const SONGS = ['写给夏天的信', '山谷回声'];
const SOURCE_CHANGES = 20;
const DRAG_STEPS = 30;

async function playSong(page: Page, title: string): Promise<void> {
  await page.getByRole('button', { name: '从音乐仓库选取' }).click();
  await page.getByRole('dialog').getByText(title).click();
  await page.getByRole('region', { name: title }).getByRole('button', { name: '播放' }).click();
}

/**
 * Drags the live sliders during playback; reports the audio contexts that remain after changes of the source.
 */
export default {
  async path(world, account) {
    await world.fillVault(account);
    return '/audio-lab';
  },
  covers: ['/audio-lab'],
  content: '.audio-lab-controls',

  async interact(page, report) {
    // Starts with the second song, so that the first pick in `animate`, which begins at index 0,
    // is already a change.
    await playSong(page, SONGS[1]!);
    // Measure only the sliders, not the decoding of the song.
    await page.evaluate(async () => {
      await new Promise((resolve) => requestIdleCallback(resolve));
      benchProbe.longestTaskMs = 0;
    });
    for (const name of ['变调', '速度', '音量']) {
      const slider = page.getByRole('slider', { name });
      await slider.evaluate((element) => element.scrollIntoView({ block: 'center' }));
      // Read after scrolling, because the mouse needs the slider's position in the viewport.
      const { x, y, width, height } = (await slider.boundingBox())!;
      await page.mouse.move(x + width / 2, y + height / 2);
      await page.mouse.down();
      // Moves from the middle to a quarter of the width: on a slider 200 px wide, from 100 to 50,
      // in 30 mouse moves.
      await page.mouse.move(x + width / 4, y + height / 2, { steps: DRAG_STEPS });
      await page.mouse.up();
    }
    const longestTaskMs = await page.evaluate(() => benchProbe.longestTaskMs);
    report({ name: 'no task over 50 ms while a slider moves', value: longestTaskMs === 0 });
  },

  async animate(page, report) {
    const contexts = await page.evaluateHandle(() => {
      const used = new Set<AudioContext>();
      const { createMediaElementSource } = AudioContext.prototype;
      // A `function` rather than an arrow, since `this` is the context being recorded. The set
      // counts a context once, however many sources it creates.
      AudioContext.prototype.createMediaElementSource = function (media) {
        used.add(this);
        return createMediaElementSource.call(this, media);
      };
      return used;
    });
    for (let change = 0; change < SOURCE_CHANGES; change++)
      await playSong(page, SONGS[change % SONGS.length]!);
    const open = await contexts.evaluate(
      (used) => [...used].filter(({ state }) => state !== 'closed').length,
    );
    // The handle keeps the set, and with it every recorded context, reachable in the page;
    // releasing it keeps them out of the later heap figures.
    await contexts.dispose();
    report({ name: `audio contexts after ${SOURCE_CHANGES} sources`, value: open, budget: 1 });
  },
} satisfies Scenario;
