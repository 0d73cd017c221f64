import type { Scenario } from '../scenario';

/** Tells whether the points of a catch are there when the next frame is painted. Runs in the page. */
async function showsInNextFrame(button: HTMLElement): Promise<boolean> {
  button.click();
  await new Promise((resolve) => requestAnimationFrame(resolve));
  return document.querySelector('.beat-points') !== null;
}

/** Catches the first line of the practice track. */
export default {
  path: '/beat-catcher',
  content: '.beat-track',

  async interact(page) {
    for (const name of ['开始游戏', '开始']) await page.getByRole('button', { name, exact: true }).click();
    const isShown = await page.locator('.beat-catch:enabled').evaluate(showsInNextFrame);
    console.info(`a catch shows in the next frame: ${isShown ? 'yes' : '!no'}`);
  },
} satisfies Scenario;
