/*
 * Checks the personality test from its start to the stored profile, both embedded in the app as an
 * iframe and opened as a page of its own. The embedded test hands its result to the app by
 * `postMessage`; a result that can't be stored yet waits in `localStorage`, where `pendingResult`
 * reads it. Many tests therefore skip the questions and post `RESULT` from the frame, with faults
 * that fail or hold the profile write. Two further tests cover the birth chart in the soul
 * archive, which is computed on a visit and kept.
 */
import type { Frame, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { openPhone, pathOf, press } from './phone';
import { PROFILES, signedInPhone } from './signedInPhone';

const CALCULATE = '/api/bazi/calculate';
/**
 * A complete result, with a type and four dimensions. Tests break it by emptying `dimensions` or
 * by sending the type alone, and both variants must be refused.
 */
const RESULT = {
  mbtiType: 'ISTP',
  dimensions: ['I/E', 'S/N', 'T/F', 'P/J'].map((dimension) => ({
    dimension,
    highPercent: 70,
    lowPercent: 30,
  })),
};

/**
 * Returns a real `Frame`, because a `FrameLocator` can wait for content but can't run scripts in
 * it. Waiting for the intro first means that the child frame exists and has loaded. Call it again
 * whenever the test is reopened, since the earlier frame is gone by then.
 */
async function testFrame(page: Page): Promise<Frame> {
  await page.frameLocator('iframe').locator('.intro').waitFor();
  return page.mainFrame().childFrames()[0]!;
}

/** In a single task, so that the page's pause after an answer can't end in between. */
const answerAllNeutrally = (target: Page | Frame, count: number) =>
  target.evaluate((count) => {
    for (let index = 0; index < count; index++) {
      // One round is one question, so `count` must be the number still open: 76 for the whole
      // short test, 75 if the first was answered by a tap.
      for (const key of ['3', 'ArrowRight']) document.dispatchEvent(new KeyboardEvent('keydown', { key }));
    }
  }, count);

/**
 * Calls `parent.postMessage` inside the frame, so that the app sees the frame as the message's
 * source, as it does with a real result.
 */
const postFrom = (frame: Frame, message: object) =>
  frame.evaluate((message) => parent.postMessage(message, location.origin), message);

const pendingResult = (page: Page) =>
  page.evaluate(() => {
    // The key is matched by its beginning, so callers need not know the rest of it. They get the
    // stored text unparsed, or null when nothing is waiting.
    const key = Object.keys(localStorage).find((key) => key.startsWith('pending_mbti_result'));
    return key ? localStorage.getItem(key) : null;
  });

/** Its styles are fetched before it, the modules that it needs with it. */
async function untilModuleLoaded(page: Page, name: string): Promise<void> {
  // Finds the module's URL in the resource timings by its name and the dash after it. Importing
  // that URL again gives the same module instance and resolves once it and its imports have run.
  // The empty `then` keeps `evaluate` from having to return the module itself.
  const loaded = await page.waitForFunction(
    (name) =>
      performance.getEntriesByType('resource').find((entry) => entry.name.includes(`/${name}-`))?.name,
    name,
  );
  // As text: the test runner would rewrite an import in a function.
  await page.evaluate(`import('${await loaded.jsonValue()}').then(() => {})`);
}

test('a test that was left and resumed ends on the result screen and in the profile', async () => {
  const { page, open, crashes } = await signedInPhone({ lang: 'en' });
  await open('/mbti-test');
  let frame = await testFrame(page);
  await frame.getByRole('button', { name: 'Start Test' }).tap();
  await frame.getByRole('button', { name: 'Neutral' }).tap();
  // Question 2 shows that the first answer was taken; going back earlier might leave nothing to
  // resume.
  await frame.getByText('QUESTION 2 / 76').waitFor();
  await frame.getByRole('button', { name: 'Back' }).tap();

  await press(page, 'Take Free MBTI Test');
  frame = await testFrame(page);
  const start = frame.getByRole('button', { name: 'Start Test' });
  const resume = frame.getByRole('button', { name: 'Resume' });
  // Waits for the screen's entry animation.
  await start.tap({ trial: true });
  const startBox = await start.boundingBox();
  await start.tap();
  await frame.getByRole('button', { name: 'Start over' }).waitFor();
  const message = 'a second tap must not delete the answers';
  // Resume must appear exactly where Start Test was, so that a double tap lands on it and not on
  // Start over.
  await expect.poll(() => resume.boundingBox(), { message }).toEqual(startBox);
  // By mouse, because a finger's second tap counts only after a moment.
  await resume.click();
  await answerAllNeutrally(frame, 75);
  await frame.getByRole('button', { name: 'Finish' }).tap();
  await expect.poll(() => pathOf(page)).toBe('/mbti-result');
  await page.getByText('Connection Catalyst').waitFor();
  expect(await pendingResult(page)).toBeNull();

  await open('/mbti/result.html');
  // Neutral answers throughout come out as ENFJ. This page is loaded separately, so it shows the
  // stored result and not the app's memory.
  await page.getByText('ENFJ').waitFor();
  expect(crashes).toEqual([]);
});

test('an incomplete result is refused; one that could not be saved waits in the soul archive', async () => {
  const { page, open, world } = await signedInPhone();
  await open('/mbti-test');
  const frame = await testFrame(page);
  // Posted by the page to itself, so the source is not the test frame and the message must be
  // ignored. If it were obeyed, the test would close and the next message would come from a frame
  // that is gone.
  await page.evaluate(() => postMessage({ type: 'MBTI_BACK' }, location.origin));
  await postFrom(frame, { type: 'MBTI_TEST_RESULT', data: { ...RESULT, dimensions: [] } });
  await page.getByRole('alert').getByText('MBTI 测试结果不完整').waitFor();
  expect(await pendingResult(page)).toBeNull();

  // Both methods of writing the profile fail, so the result can't get through by either. It must
  // still be shown, and be kept on the phone.
  for (const method of ['PATCH', 'POST']) await world.addFault({ method, path: PROFILES, status: 500 });
  await postFrom(frame, { type: 'MBTI_TEST_RESULT', data: RESULT });
  await page.getByText('冷静解构者').waitFor();
  expect(await pendingResult(page)).toContain('ISTP');

  await world.clearFaults();
  // Returning to the soul archive is what sends the waiting result. The reload after it proves
  // that the type now comes from the profile.
  await press(page, '返回');
  await expect.poll(() => pendingResult(page)).toBeNull();
  await page.reload();
  await page.getByText('鉴赏家 · Virtuoso').waitFor();
});

test('going back with a result saves it, or shows in the soul archive why not', async () => {
  const { page, open, world } = await signedInPhone();
  await open('/mbti-test');
  await postFrom(await testFrame(page), { type: 'MBTI_BACK_WITH_RESULT', data: { mbtiType: 'ISTP' } });
  await page.locator('.soul-section').getByText('MBTI 结果保存失败，请返回后重试').waitFor();

  await press(page, '免费测试 16 型人格');
  const frame = await testFrame(page);
  // A held call stays unanswered until `letGo`, which leaves time to see the result together with
  // the note that it is only kept locally.
  await world.addFault({ method: 'PATCH', path: PROFILES, held: true });
  await postFrom(frame, { type: 'MBTI_BACK_WITH_RESULT', data: RESULT });
  await page.getByText('鉴赏家 · Virtuoso').waitFor();
  await page.getByText('MBTI 结果已暂存').waitFor();
  await world.letGo();
  await page.getByText('MBTI 结果已暂存').waitFor({ state: 'detached' });
  expect(await pendingResult(page)).toBeNull();
});

test("an invited friend takes the test in the sender's language", async () => {
  const { page, open } = await signedInPhone({
    lang: 'en',
    profile: { mbti_type: RESULT.mbtiType, mbti_dimensions: RESULT.dimensions },
    permissions: ['clipboard-read', 'clipboard-write'],
  });
  await open('/mbti-result');
  await press(page, 'Invite Friends to Test Free');
  await page.getByText('Test link copied').waitFor();
  // The link is read from the clipboard, hence the two permissions above. It opens the test as a
  // page of its own, so the keys go to `page` and not to a frame.
  await page.goto(await page.evaluate(() => navigator.clipboard.readText()));
  await press(page, 'Start Test');
  await answerAllNeutrally(page, 76);
  await press(page, 'Finish');
  await press(page, 'Retake Test');
  await page.getByRole('button', { name: 'Start Test' }).waitFor();
});

test('opened directly, the test leads to the result page, and that to the earlier test page', async () => {
  // No account is passed here, so at the end the result is expected to be waiting in
  // `localStorage`.
  const { page, open, crashes } = await openPhone();
  await open('/mbti/test.html?forceTheme=void');
  await press(page, '190题');
  await press(page, '免费测试');
  await answerAllNeutrally(page, 190);
  await press(page, '完成');
  await page.waitForURL('**/mbti/result.html?*');
  // Neutral answers to the 190 questions leave dimensions tied at 50 to 50, and the page has to
  // name those.
  await page.getByText('E/I（50% vs 50%）、N/S').waitFor();
  await press(page, '深渊');

  await press(page, '重新测试');
  await press(page, '免费测试');
  await page.getByText('很容易交到朋友').waitFor();
  await answerAllNeutrally(page, 76);
  await press(page, '完成');
  await page.getByText('关系推动者').waitFor();
  expect(pathOf(page)).toBe('/mbti/test简繁英V3.html');
  expect(await pendingResult(page)).toContain('ENFJ');
  expect(crashes).toEqual([]);
});

test('the soul archive computes a missing chart once a visit, and keeps it', async () => {
  const { page, open, world, sent } = await signedInPhone({
    profile: { birth_year: 1990, birth_month: 4, birth_day: 21, birth_hour: 0, birth_calendar: 'lunar' },
  });
  // The first answer reports success but carries no chart, and the fault is then used up. The page
  // has to show the gap instead of taking the answer for a result.
  await world.addFault({ path: CALCULATE, status: 200, body: { success: true }, times: 1 });
  await open('/soul-archive');
  await page.getByText('该账号存在历史档案缺口').waitFor();
  await page.getByText('金牛座').waitFor();

  for (let visit = 0; visit < 2; visit++) {
    await page.reload();
    // Day 21 of lunar month 4 in 1990 is 15 May, which falls in the month 辛巳; read as the solar
    // date 21 April it would give 庚辰. The last pair, 丙子, shows that `birth_hour: 0` counts as
    // midnight and not as a missing hour.
    await page.getByText('BAZI：庚午 辛巳 庚辰 丙子').waitFor();
  }
  // Three visits make two calls: the one that was answered without a chart, and the one on the
  // first reload. The second reload must use the stored chart.
  expect((await sent()).filter((call) => call.endsWith(CALCULATE))).toHaveLength(2);
});

test('a late chart is never shown with newer birth data', async () => {
  const birth = { birth_year: 1990, birth_month: 6, birth_day: 15, birth_calendar: 'solar' };
  const { page, open, world, account, sent } = await signedInPhone({ profile: birth });
  await world.addFault({ path: CALCULATE, held: true });
  await open('/soul-archive');
  // The calculation for 1990 must be under way before the year changes, or there would be no late
  // answer to test.
  await expect.poll(sent).toContain(`POST ${CALCULATE}`);
  await world.updateProfile(account, { birth_year: 1992 });
  await world.letGo();
  // Waits for at least two profile writes before reloading, because an earlier reload could
  // interrupt the page while it deals with the late chart.
  await expect
    .poll(async () => (await sent()).filter((call) => call.startsWith('PATCH /rest/v1/user_profiles')).length)
    .toBeGreaterThan(1);
  await world.clearFaults();
  await page.reload();
  // 壬申 is the year 1992. A chart left over from 1990 would begin with 庚午.
  await page.getByText('BAZI：壬申').waitFor();
});

test('a retest that cannot be saved is shown and saved later', async () => {
  const profile = { mbti_type: 'ENTP', mbti_dimensions: RESULT.dimensions };
  const { page, open, world } = await signedInPhone({ profile });
  await open('/mbti-test');
  const frame = await testFrame(page);
  await world.addFault({ method: 'PATCH', path: PROFILES, held: true });
  await postFrom(frame, { type: 'MBTI_TEST_RESULT', data: RESULT });
  await page.getByText('冷静解构者').waitFor();
  await page.getByText('这次的结果暂存在本机').waitFor();
  await world.letGo();
  await expect.poll(() => pendingResult(page)).toBeNull();
  await page.getByText('这次的结果暂存在本机').waitFor({ state: 'detached' });
});

test('a first test that is finished offline shows its result, and that it is kept', async () => {
  const { page, open } = await signedInPhone();
  await open('/mbti-test');
  const frame = await testFrame(page);
  // Offline, the result page's code could no longer be fetched, so it has to be in the browser
  // before the connection is cut.
  await untilModuleLoaded(page, 'MbtiResultPage');
  await page.context().setOffline(true);
  await postFrom(frame, { type: 'MBTI_TEST_RESULT', data: RESULT });
  await page.getByText('冷静解构者').waitFor();
  await page.getByText('这次的结果暂存在本机').waitFor();
});

// `stays` is the type that was finished last. If this phone is first, its waiting ISTP is older
// than the INFJ from elsewhere and must give way; if the other phone is first, ISTP must replace
// INFJ.
test.each([
  { first: 'this phone', stays: 'INFJ' },
  { first: 'another phone', stays: RESULT.mbtiType },
])('of two tests, $first finishing first, the later result stays', async ({ first, stays }) => {
  const earlier = { mbti_type: 'ENTP', mbti_dimensions: RESULT.dimensions };
  const { page, open, world, account } = await signedInPhone({ profile: earlier });
  const finishElsewhere = () => world.updateProfile(account, { ...earlier, mbti_type: 'INFJ' });
  await open('/mbti-test');
  const frame = await testFrame(page);
  if (first === 'another phone') await finishElsewhere();
  await world.addFault({ method: 'PATCH', path: PROFILES, status: 500 });
  await postFrom(frame, { type: 'MBTI_TEST_RESULT', data: RESULT });
  await page.getByText('这次的结果暂存在本机').waitFor();
  await world.clearFaults();
  if (first === 'this phone') await finishElsewhere();
  // Sends the event that a browser fires when the connection returns, which makes the page try
  // again without having been offline.
  await page.evaluate(() => dispatchEvent(new Event('online')));
  // Holds in both cases, whether the waiting result was stored or dropped, so the type is checked
  // separately after a reload.
  await expect.poll(() => pendingResult(page)).toBeNull();
  await page.reload();
  await page.getByText(stays, { exact: true }).first().waitFor();
});

test("a result of the test's own page does not replace a newer one from another device", async () => {
  const { page, open, world, account } = await signedInPhone();
  await open('/mbti/test.html');
  await press(page, '免费测试');
  await answerAllNeutrally(page, 76);
  await press(page, '完成');
  await page.waitForURL('**/mbti/result.html?*');
  // The waiting result carries the time of the test, without which it could not be told apart from
  // a newer one. The profile is changed only after this, so INFJ is the later result.
  await expect.poll(() => pendingResult(page)).toContain('mbti_tested_at');

  await world.updateProfile(account, { mbti_type: 'INFJ', mbti_dimensions: RESULT.dimensions });
  await open('/soul-archive');
  await page.getByText('INFJ').first().waitFor();
  await expect.poll(() => pendingResult(page)).toBeNull();
});

test("the test's own page says that its result can't be kept", async () => {
  const { page, open } = await signedInPhone();
  await open('/mbti/test.html');
  await page.evaluate(() => {
    // Makes each later `setItem` throw as a full storage does. A page load would restore the
    // original, so the test has to go on within the same page.
    Storage.prototype.setItem = () => {
      throw new DOMException('full', 'QuotaExceededError');
    };
  });
  await press(page, '免费测试');
  await answerAllNeutrally(page, 76);
  await press(page, '完成');
  await page.getByText('这次的结果无法存入账号').waitFor();
});

test('while the test loads, and when it cannot, there is a way back and a retry', async () => {
  const { page, open, world } = await signedInPhone();
  // The clock is replaced before the page opens, so that the page's timers follow it and ten
  // seconds can pass at once.
  await page.clock.install();
  await world.addFault({ path: '/mbti/test.html', held: true });
  await open('/mbti-test');
  await page.getByText('正在打开测试').waitFor();
  await page.clock.runFor(10_000);
  await page.getByText('测试没能打开').waitFor();
  await world.clearFaults();
  await press(page, '重试');
  await testFrame(page);
  // The loading screen's own way back must disappear once the test itself is there.
  await page.getByRole('button', { name: '返回' }).waitFor({ state: 'detached' });
});
