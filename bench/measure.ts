import { setTimeout as delay } from 'node:timers/promises';
import { BLANK_PATH } from '../journeys/tour/visit';
import { within } from '../src/lib/async/timeLimit';
import { median } from './median';
import type { Phone } from './phone';
import type { Figure, ReportFigure, Scenario } from './scenario';

export const ROUNDS = 5;

const SAMPLE_MS = 1500;
/** With fewer frames in a sample, the page counts as not animated. */
const MIN_ANIMATED_FRAMES = 3;
const UNMOUNT_MS = 300;
const STEP_TIMEOUT_MS = 180_000;

export type Measurement = Awaited<ReturnType<typeof measurePage>>;

export async function measurePage(phone: Phone, scenario: Scenario) {
  const { page } = phone;
  const path =
    typeof scenario.path === 'string' ? scenario.path : await scenario.path(phone.world, phone.account);
  await phone.startApp();

  async function visit(): Promise<number> {
    const elapsedMs = await page.evaluate(([to, content]) => benchProbe.visit(to, content), [
      path,
      scenario.content,
    ] as const);
    if (elapsedMs === null) throw new Error('shows no content');
    return elapsedMs;
  }
  async function leave(): Promise<void> {
    await page.evaluate((to) => benchProbe.navigate(to), BLANK_PATH);
    await delay(UNMOUNT_MS);
  }

  phone.takeRequests();
  const firstVisitMs = await visit();
  await phone.settle();
  const shownPath = decodeURI(new URL(page.url()).pathname);
  if (shownPath !== path.split('?')[0]) throw new Error(`redirects to ${shownPath}`);

  const figures: Figure[] = [];
  const report: ReportFigure = (figure) => void figures.push(figure);
  const longestTaskMs = await longestTaskOf(phone, () =>
    limited('interact', scenario.interact?.(page, report) ?? phone.scrollDownAndUp()),
  );
  if (scenario.animate) await limited('animate', scenario.animate(page, report));
  const scriptPerFrameMs = await scriptPerFrame(phone);
  const requested = phone.takeRequests();

  // The baseline is taken after a repeated visit, so that caches and compiled code don't count as growth.
  await leave();
  const repeatVisits = [await visit()];
  await leave();
  const before = await phone.memory();
  for (let round = 0; round < ROUNDS; round++) {
    repeatVisits.push(await visit());
    await leave();
  }
  const after = await phone.memory();

  return {
    requested,
    figures,
    firstVisitMs,
    repeatVisitMs: median(repeatVisits),
    longestTaskMs,
    scriptPerFrameMs,
    heapKb: after.heapKb,
    heapGrowthKb: after.heapKb - before.heapKb,
    nodeGrowth: after.nodes - before.nodes,
    listenerGrowth: after.listeners - before.listeners,
  };
}

/** Scenarios run loops inside the page, to which the driver's time limits don't apply. */
const limited = (step: string, work: Promise<void>): Promise<void> =>
  within(STEP_TIMEOUT_MS, work, () => {
    throw new Error(`${step} never ends`);
  });

async function longestTaskOf({ page }: Phone, interact: () => Promise<void>): Promise<number> {
  // The first locator installs the driver's own scripts in the page, in tasks of over 100 ms.
  await page.locator('body').evaluate(async () => {
    await new Promise((resolve) => requestIdleCallback(resolve, { timeout: 1000 }));
    benchProbe.longestTaskMs = 0;
  });
  await interact();
  return page.evaluate(() => benchProbe.longestTaskMs);
}

/** Null when no script runs in the animation frames. */
async function scriptPerFrame({ page, metrics }: Phone): Promise<number | null> {
  const frameCount = () => page.evaluate(() => benchProbe.frames);
  const framesBefore = await frameCount();
  const before = await metrics();
  await delay(SAMPLE_MS);
  const after = await metrics();
  const frames = (await frameCount()) - framesBefore;
  return frames < MIN_ANIMATED_FRAMES ? null : (after.scriptMs - before.scriptMs) / frames;
}
