import type { Scenario } from '../scenario';

const QUEUE_NAME = '五百首';
const QUEUE_LENGTH = 500;
const SOUND_BUDGET_MS = 300;
const SCROLL_STEP_PX = 900;
const CHART = '/api/music-charts/placement/music/overall_tracks';

/** Resolves to the time from the next tap to the audio element's "playing". Runs in the page. */
const timeNextSound = () =>
  new Promise<number>((resolve) => {
    let tappedAt = 0;
    document.addEventListener('pointerup', (event) => (tappedAt = event.timeStamp), { capture: true });
    const { play } = HTMLMediaElement.prototype;
    HTMLMediaElement.prototype.play = function () {
      this.addEventListener('playing', () => resolve(performance.now() - tappedAt), { once: true });
      return play.call(this);
    };
  });

/** Opens and scrolls a queue of 500 songs, and prints the time from a tap on a song to its sound. */
export default {
  async path(world, account) {
    const { items } = await world.callAs<{ items: { title: string; cover_image_url: string }[] }>(
      account,
      'GET',
      CHART,
    );
    const tracks = Array.from({ length: QUEUE_LENGTH }, (_, index) => ({
      id: `song-${index}`,
      title: `${items[index % items.length]!.title} ${index}`,
      // With its cover known, a song asks for no details.
      coverImage: items[index % items.length]!.cover_image_url,
      coverThumbnail: null,
    }));
    await world.callAs(account, 'POST', '/api/role/player-queues/sync', {
      queues: [{ id: crypto.randomUUID(), name: QUEUE_NAME, tracks, last_played_index: 0 }],
    });
    return '/archive';
  },

  // The reload below fetches the whole app again; the page has its own row for its script.
  scriptBudgetKb: Number.POSITIVE_INFINITY,

  async interact(page) {
    // Stored queues are listed only at the start, whose own tasks don't count here.
    await page.reload();
    await page.tap('.gmp-dot-hit');
    await page.tap('.gmp-bar [aria-label="变形为列表"]');
    const tab = page.getByRole('button', { name: QUEUE_NAME });
    await tab.waitFor();
    await page.evaluate(() => {
      benchProbe.longestTaskMs = 0;
    });
    await tab.tap();
    await page.waitForFunction(
      (length) => document.querySelector('.gmp-list-scroll')!.scrollHeight > length * 30,
      QUEUE_LENGTH,
    );
    await page.evaluate(async (step) => {
      const list = document.querySelector('.gmp-list-scroll')!;
      for (let top = 0; top < list.scrollHeight; top += step) {
        list.scrollTop = top;
        await new Promise((resolve) => requestAnimationFrame(resolve));
      }
    }, SCROLL_STEP_PX);
  },

  async animate(page) {
    await page.tap('.gmp-panel button:has-text("热门30")');
    const sound = page.evaluate(timeNextSound);
    await page.tap('.gmp-list-rowwrap button');
    const elapsedMs = Math.round(await sound);
    console.info(`tap to sound: ${elapsedMs > SOUND_BUDGET_MS ? '!' : ''}${elapsedMs} ms`);
  },
} satisfies Scenario;
