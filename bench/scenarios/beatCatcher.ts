import type { Scenario } from '../scenario';

const PLAYED_FRAMES = 150;
const FRAMES_PER_CATCH = 30;

/** Returns whether the points for a catch show in the next painted frame. Runs in the page. */
async function showsInNextFrame(button: HTMLElement): Promise<boolean> {
  button.click();
  await new Promise((resolve) => requestAnimationFrame(resolve));
  return document.querySelector('.beat-points') !== null;
}

/**
 * The game has no frame loop of its own, so this one catches lines and makes the frames countable. Runs in
 * the page.
 */
function keepCatching(button: HTMLElement, [frames, framesPerCatch]: readonly [number, number]): void {
  function play(frame: number): void {
    if (frame === frames || !button.isConnected) return;
    if (frame % framesPerCatch === 0) button.click();
    requestAnimationFrame(() => play(frame + 1));
  }
  play(1);
}

/** Starts the practice track and catches its first lines. */
export default {
  path: '/beat-catcher',
  content: '.beat-track',

  async interact(page, report) {
    for (const name of ['开始游戏', '开始']) await page.getByRole('button', { name, exact: true }).click();
    const button = page.locator('.beat-catch:enabled');
    await page.locator('.beat-clock', { hasText: /^0?0:0[2-9]/ }).waitFor();
    // Measure only the taps, not the start of the browser's first media session.
    await button.evaluate(() => {
      benchProbe.longestTaskMs = 0;
    });
    const isShown = await button.evaluate(showsInNextFrame);
    await button.tap();
    await page.getByText(/^Combo 2/).waitFor();
    report({ name: 'a catch shows in the next frame', value: isShown });
  },

  animate: (page) =>
    page.locator('.beat-catch').evaluate(keepCatching, [PLAYED_FRAMES, FRAMES_PER_CATCH] as const),
} satisfies Scenario;
