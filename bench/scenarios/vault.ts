import type { Scenario } from '../scenario';

const SONGS = 300;
const SCROLL_STEP_PX = 900;
const SCROLL_TIMEOUT_MS = 120_000;
const OPENINGS = 30;
const BUILD_BUDGET_MS = 300;
/** Memos by title. The sparse one is quick to draw in software WebGL, and is opened many times. */
const MEMO_DENSITIES = { dense: 520, sparse: 20 };

/**
 * Opens each memo and waits for its first frame. The build time runs from sampling the image to the upload.
 * Runs in the page.
 */
async function viewMemos(titles: string[]) {
  let sampledAt = 0;
  const { drawImage } = CanvasRenderingContext2D.prototype;
  CanvasRenderingContext2D.prototype.drawImage = function (...args: unknown[]) {
    sampledAt = performance.now();
    Reflect.apply(drawImage, this, args);
  };

  const { clear, createBuffer } = WebGL2RenderingContext.prototype;
  let builtAt = 0;
  WebGL2RenderingContext.prototype.createBuffer = function () {
    if (builtAt < sampledAt) builtAt = performance.now();
    return createBuffer.call(this);
  };

  const stages: { context: WebGL2RenderingContext; buildMs: number; uploadMs: number }[] = [];
  const cards = [...document.querySelectorAll<HTMLElement>('.vault-memo-card')];
  for (const title of titles) {
    await new Promise<void>((resolve) => {
      WebGL2RenderingContext.prototype.clear = function (mask) {
        WebGL2RenderingContext.prototype.clear = clear;
        stages.push({ context: this, buildMs: builtAt - sampledAt, uploadMs: performance.now() - builtAt });
        clear.call(this, mask);
        resolve();
      };
      cards.find((card) => card.textContent?.includes(title))!.click();
    });
    document.querySelector<HTMLElement>('.memo-viewer-close')!.click();
    while (document.querySelector('.memo-viewer')) await new Promise((resolve) => setTimeout(resolve));
  }
  return {
    buildMs: stages[0]!.buildMs,
    uploadMs: stages[0]!.uploadMs,
    contextsLeft: stages.filter(({ context }) => !context.isContextLost()).length,
  };
}

/**
 * Opens and scrolls 300 songs; reports the build time of a dense particle cloud, and the WebGL contexts that
 * remain after closing.
 */
export default {
  async path(world, account) {
    await world.fillVault(account, SONGS);
    for (const [title, density] of Object.entries(MEMO_DENSITIES)) {
      await world.callAs(account, 'PUT', `/api/creative-vault/memo/${crypto.randomUUID()}`, {
        module: 'voice',
        title,
        metadata: { cover_image: '/assets/memo-001-original.webp', particle_params_snapshot: { density } },
      });
    }
    return '/archive';
  },
  covers: ['/archive'],
  content: '.vault-section-title',

  async interact(page) {
    await page.tap('.vault-section-title:text("音乐仓库")');
    await page.waitForFunction(
      ([count, step]) => {
        document.querySelector('.vault-scroll')!.scrollBy(0, step);
        return document.querySelectorAll('.song-card').length >= count;
      },
      [SONGS, SCROLL_STEP_PX] as const,
      { timeout: SCROLL_TIMEOUT_MS },
    );
  },

  async animate(page, report) {
    const titles = Array.from({ length: OPENINGS }, (_, index) => (index === 0 ? 'dense' : 'sparse'));
    const { buildMs, uploadMs, contextsLeft } = await page.evaluate(viewMemos, titles);
    report({ name: 'cloud of density 520', value: buildMs, unit: 'ms', budget: BUILD_BUDGET_MS });
    report({ name: 'its upload to WebGL', value: uploadMs, unit: 'ms' });
    report({ name: `WebGL contexts left of ${OPENINGS}`, value: contextsLeft, budget: 0 });
  },
} satisfies Scenario;
