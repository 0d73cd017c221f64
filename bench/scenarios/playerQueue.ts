import type { Scenario } from '../scenario';

const QUEUE_NAME = '五百首';
const QUEUE_LENGTH = 500;
const SOUND_BUDGET_MS = 300;
const SCROLL_STEP_PX = 900;
const LISTENED_SECONDS = 3;
const SHOWS_CLOCK = '.gmp-panel-progress-row';
const CHART = '/api/music-charts/placement/music/overall_tracks';

interface ChartItem {
  title: string;
  cover_image_url: string;
  audio_url: string;
}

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

/** Counts the elements outside `clock` that render again during playback. Runs in the page. */
async function countRenders([clock, seconds]: readonly [string, number]): Promise<number> {
  const slider = document.querySelector(`${clock} [role="slider"]`)!;
  async function playOn(): Promise<void> {
    const until = Number(slider.ariaValueNow) + seconds;
    while (Number(slider.ariaValueNow) < until) await new Promise((resolve) => setTimeout(resolve, 100));
  }
  // React keeps an element's props on its DOM node, and creates new ones whenever the component renders.
  const propsOf = (node: Element) =>
    Object.entries(node).find(([key]) => key.startsWith('__reactProps'))?.[1];

  // Requests that follow the start, such as the song's details, are answered within the first seconds.
  await playOn();
  const before = [...document.querySelectorAll('body *')].map((node) => ({ node, props: propsOf(node) }));
  await playOn();
  const rendered = before.filter(({ node, props }) => propsOf(node) !== props);
  const outside = rendered.filter(({ node }) => !node.closest(clock));
  if (rendered.length === outside.length) throw new Error('not even the clock was seen to render');
  return outside.length;
}

/** Opens and scrolls a queue of 500 songs, then plays a song of the chart. */
export default {
  async path(world, account) {
    const { items } = await world.callAs<{ items: ChartItem[] }>(account, 'GET', CHART);
    // The local services generate a song when it is first requested, which shouldn't count as the phone's
    // waiting time.
    for (const { audio_url } of items) {
      const { pathname, search } = new URL(audio_url, world.origin);
      await (await fetch(world.origin + pathname + search, { headers: world.headers })).arrayBuffer();
    }
    const tracks = Array.from({ length: QUEUE_LENGTH }, (_, index) => ({
      id: `song-${index}`,
      title: `${items[index % items.length]!.title} ${index}`,
      // The player requests no details for a song whose cover is known.
      coverImage: items[index % items.length]!.cover_image_url,
      coverThumbnail: null,
    }));
    await world.callAs(account, 'POST', '/api/role/player-queues/sync', {
      queues: [{ id: crypto.randomUUID(), name: QUEUE_NAME, tracks, last_played_index: 0 }],
    });
    return '/archive';
  },

  async interact(page) {
    await page.tap('.gmp-dot-hit');
    await page.tap('.gmp-bar [aria-label="变形为列表"]');
    await page.getByRole('button', { name: QUEUE_NAME }).tap();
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

  async animate(page, report) {
    await page.tap('.gmp-panel button:has-text("热门30")');
    const sound = page.evaluate(timeNextSound);
    await page.tap('.gmp-list-rowwrap button');
    report({ name: 'tap to sound', value: await sound, unit: 'ms', budget: SOUND_BUDGET_MS });
    const renders = await page.evaluate(countRenders, [SHOWS_CLOCK, LISTENED_SECONDS] as const);
    report({ name: 'elements besides the clock that render during playback', value: renders, budget: 0 });
  },
} satisfies Scenario;
