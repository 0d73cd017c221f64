import type { Scenario } from '../scenario';

/** Turns the wheel by one row in each frame, until the page is left. Runs in the page. */
async function keepTurning(wheel: Element): Promise<void> {
  const rows = wheel.children;
  for (let frame = 0; wheel.isConnected; frame++) {
    wheel.scrollTop = (frame % rows.length) * rows[0]!.clientHeight;
    await new Promise(requestAnimationFrame);
  }
}

/** Script time per frame while the year wheel turns in front of the starfield. */
export default {
  covers: ['/profile'],
  path: '/profile?from=edit',
  content: '.wheel-picker',

  async animate(page) {
    const yearWheel = page.getByRole('spinbutton').first();
    await yearWheel.waitFor();
    yearWheel.evaluate(keepTurning).catch(() => {});
  },
} satisfies Scenario;
