/*
 * Exercises the memo editor in a real browser with microphone, WebGL and video export: diary and
 * voice memos, the particle canvas, image groups and drafts. The helpers open a small phone with
 * the init scripts from `./media`, draw an image in the page, circle it with the mouse and save
 * under a title. The first two journeys also leave the editor without a page load and compare
 * `heldResources()` before and after, so a microphone, WebGL context or object URL that is kept
 * shows up. A second phone with the same account then proves what was stored.
 */
import type { Page, Response } from 'playwright-core';
import { expect, it } from 'vitest';
import { tuneUrl } from '../cloud/media/urls';
import { recordEnoughBeforeStopping, watchResources } from './media';
import { newWorld, openPhone, type PhoneOptions, press } from './phone';

/** Software WebGL renders on the CPU, which all tests share. */
const STEP_TIMEOUT_MS = 90_000;
/**
 * At 360 by 640 and a scale of 1, a full frame has 230,400 pixels.
 */
const SMALL_SCREEN = { viewport: { width: 360, height: 640 }, deviceScaleFactor: 1 };
/** Longer than the export takes, even if it starts late. */
const TUNE_S = 20;

async function openSmallPhone(options: PhoneOptions) {
  const phone = await openPhone({ ...SMALL_SCREEN, ...options });
  phone.page.setDefaultTimeout(STEP_TIMEOUT_MS);
  // Init scripts take effect in documents loaded after they are added, so both must be in place
  // before the caller opens a path.
  await phone.page.addInitScript(recordEnoughBeforeStopping);
  await phone.page.addInitScript(watchResources);
  return phone;
}

async function openEditor(options: PhoneOptions = {}) {
  const world = newWorld();
  const account = await world.createAccount();
  const phone = await openSmallPhone({ world, account, ...options });
  await phone.open('/memo/diary');
  await phone.page.getByRole('dialog', { name: 'DOZI 日记首次指引' }).waitFor();
  return { ...phone, account };
}

/** A narrow image makes few particles, which software WebGL can draw. */
async function stripFile(page: Page) {
  const png = await page.evaluate(() => {
    const canvas = Object.assign(document.createElement('canvas'), { width: 300, height: 20 });
    // Draws the image in the page, and the part of the data URL after the comma is its base64
    // content. The size matters to `addStrip`, whose mouse offsets fit 300 by 20 pixels.
    Object.assign(canvas.getContext('2d')!, { fillStyle: 'orange' }).fillRect(0, 0, 300, 20);
    return canvas.toDataURL().split(',')[1]!;
  });
  return { name: 'strip.png', mimeType: 'image/png', buffer: Buffer.from(png, 'base64') };
}

async function chooseStrip(page: Page): Promise<void> {
  await page
    .locator('input[type=file]')
    .first()
    .setInputFiles(await stripFile(page));
  await page.locator('.lasso-surface').waitFor();
}

async function addStrip(page: Page): Promise<void> {
  await chooseStrip(page);
  // Draws a triangle from (5, 2) over (295, 2) to (150, 18), measured from the surface's corner.
  // Releasing the button ends the outline, and only then can it be applied.
  const { x, y } = (await page.locator('.lasso-surface').boundingBox())!;
  await page.mouse.move(x + 5, y + 2);
  await page.mouse.down();
  await page.mouse.move(x + 295, y + 2);
  await page.mouse.move(x + 150, y + 18);
  await page.mouse.up();
  await press(page, '应用圈选');
  // The count must begin with a digit from 1 to 9, so `1,234 · 粒子` matches but `0 · 粒子` does not.
  await page.getByText(/^[1-9][\d,]* · 粒子/).waitFor();
}

async function saveAs(page: Page, title: string): Promise<void> {
  // The wait begins before the title is sent, because a quick response would otherwise be missed.
  // It is awaited only after Enter.
  const uploaded = page.waitForResponse(/creative-vault\/memo/);
  await page.getByPlaceholder('输入标题…').fill(title);
  await page.keyboard.press('Enter');
  expect((await uploaded).ok()).toBe(true);
}

/**
 * Leaves for a page without a particle stage, and without a page load, which would release everything anyway.
 */
async function expectLeavingReleases(page: Page, held: ReturnType<typeof heldResources>): Promise<void> {
  // Checks first that the page really holds the expected resources; zeros afterwards would prove
  // nothing if it had never opened them.
  expect(await page.evaluate(() => heldResources())).toEqual(held);
  await page.evaluate(() => {
    // `pushState` fires no `popstate`, so the event is sent by hand to tell the app that the path
    // has changed.
    history.pushState(null, '', '/archive');
    dispatchEvent(new PopStateEvent('popstate'));
  });
  await expect
    .poll(() => page.evaluate(() => heldResources()), { timeout: STEP_TIMEOUT_MS })
    .toEqual({ microphones: 0, webGlContexts: 0, objectUrls: 0 });
}

/**
 * Runs in the page through `evaluate`, so it can't use names from this module. Every fourth value
 * is alpha and is skipped, as an opaque pixel's 255 would win everywhere: (10, 70, 20, 255) gives
 * 70.
 */
async function brightestValue(image: HTMLImageElement): Promise<number> {
  await image.decode();
  const context = new OffscreenCanvas(image.naturalWidth, image.naturalHeight).getContext('2d')!;
  context.drawImage(image, 0, 0);
  const { data } = context.getImageData(0, 0, image.naturalWidth, image.naturalHeight);
  return data.reduce((most, value, index) => (index % 4 === 3 ? most : Math.max(most, value)), 0);
}

it('a diary and a voice memo reach a second phone, and so does the canvas', async () => {
  const { page, world, account, crashes } = await openEditor();
  // Going back discards the image.
  await chooseStrip(page);
  await page.goBack();
  await page.locator('.lasso-surface').waitFor({ state: 'detached' });
  await addStrip(page);
  await page.getByRole('button', { name: '关闭调节面板' }).click({ position: { x: 100, y: 100 } });

  await press(page, '切换到留声模式');
  await press(page, '开始录音');
  // The app's own dialog comes first. The browser's permission is granted while it is open, so
  // that continuing leads straight to recording.
  await page.getByRole('dialog', { name: '允许使用麦克风' }).waitFor();
  await page.context().grantPermissions(['microphone']);
  await press(page, '继续授权');
  await press(page, '停止并保存');
  await page.getByPlaceholder('输入标题…').waitFor();
  // The recording has no title yet, so it must survive the reload and ask for one again.
  await page.reload();
  await saveAs(page, '浪声');

  await press(page, '切换到日记模式');
  await press(page, '输入文字');
  await page.getByLabel('日记编辑模块').fill('去了海边,风很大');
  await press(page, 'AI整理');
  await press(page, '保存日记');
  await saveAs(page, '海边');

  await press(page, '切换到留声模式');
  await press(page, '开始录音');
  await page.getByRole('button', { name: '停止并保存' }).waitFor();
  // Going back during a recording must stop it and ask for a title, not leave the editor. This one
  // is discarded, so a single voice memo remains.
  await page.goBack();
  await page.getByPlaceholder('输入标题…').waitFor();
  await press(page, '取消');
  await press(page, '放弃');
  await press(page, '开始录音');
  // Two minutes can't pass within the 90-second limit, so this is the time left, and it shows that
  // the recording is running.
  await page.getByText(/^2:\d\d$/).waitFor();
  await expectLeavingReleases(page, { microphones: 1, webGlContexts: 1, objectUrls: 0 });
  await page.close();

  const second = await openSmallPhone({ world, account });
  // The saved canvas is so late that it counts as empty, and arrives while the user is picking an image.
  await world.addFault({ path: '/rest/v1/vault_canvas_images', held: true });
  await second.open('/memo/voice');
  const picking = second.page.waitForEvent('filechooser');
  await second.page.locator('.memo-upload-card').click();
  const picker = await picking;
  // Released while the file picker is open: the stored canvas must appear, and the picker must
  // still accept a file afterwards.
  await world.letGo();
  await second.page.getByText(/^[1-9][\d,]* · 粒子/).waitFor();
  await picker.setFiles(await stripFile(second.page));
  await second.page.locator('.lasso-surface').waitFor();
  await second.page.goBack();
  await second.page.locator('.lasso-surface').waitFor({ state: 'detached' });
  await press(second.page, '创作仓库');
  await second.page.getByText('DOZI时匣').first().click();
  const voice = second.page.getByRole('button', { name: '浪声' });
  // A picture that is black or nearly so stays at 60 or below, so this shows that something
  // visible was drawn for the voice memo.
  expect(await voice.locator('img').evaluate(brightestValue)).toBeGreaterThan(60);
  await second.page.getByRole('button', { name: '海边' }).click();
  // The text was typed with a half-width comma and no full stop. Finding the tidied form here
  // shows that the AI's version was saved.
  await second.page.getByText('去了海边，风很大。').last().waitFor();
  expect([...crashes, ...second.crashes]).toEqual([]);
});

it('flies through an image group and saves a video with sound into the phone', async () => {
  const { page, open, world, crashes } = await openEditor({
    shell: { 'VesaroFileSave.save': { gives: { saved: true } } },
  });
  // The image shows before it is stored, but a group can only contain stored images.
  const isCanvasRow = (response: Response) =>
    response.url().includes('/vault_canvas_images') && response.request().method() === 'POST';
  await Promise.all([page.waitForResponse(isCanvasRow), addStrip(page)]);
  await press(page, '保存图片组');
  await page.getByLabel('图片组名称').fill('夏天');
  await page.getByRole('dialog').getByRole('button', { name: '保存图片组' }).click();
  await page.getByRole('dialog').waitFor({ state: 'detached' });

  await open('/memo/time-travel');
  await page.locator('.travel-stage canvas').waitFor();
  await page.getByLabel('取景比例').selectOption('9:16');
  await page.getByLabel('时长（秒）').fill('3');
  // Takes just the path of the tune's URL and fetches it from this world's own server. With 20
  // seconds of sound, the tune outlasts the 3-second video.
  const tune = await fetch(world.origin + new URL(tuneUrl('memo', TUNE_S)).pathname);
  const buffer = Buffer.from(await tune.arrayBuffer());
  await page.locator('input[type=file]').setInputFiles({ name: 'tune.wav', mimeType: 'audio/wav', buffer });
  await press(page, '导出带声音视频');
  await page.waitForFunction(() => phoneShell.calls('VesaroFileSave.save').length > 0);
  await page.getByText('编辑空间').waitFor();
  await expectLeavingReleases(page, { microphones: 0, webGlContexts: 1, objectUrls: 1 });

  const saved = await page.evaluate(async () => {
    const { fileName, base64 } = phoneShell.calls('VesaroFileSave.save')[0]!;
    const bytes = Uint8Array.from(atob(String(base64)), (byte) => byte.charCodeAt(0));
    const video = Object.assign(document.createElement('video'), {
      src: URL.createObjectURL(new Blob([bytes])),
    });
    await video.play();
    // `decodeAudioData` detaches the buffer that it is given. The blob has its own copy of the
    // bytes, made earlier, so the video is not affected.
    const sound = await new AudioContext().decodeAudioData(bytes.buffer);
    return {
      fileName,
      ratio: video.videoWidth / video.videoHeight,
      isAudible: sound.getChannelData(0).some((sample) => Math.abs(sample) > 0.01),
    };
  });
  // A precision of 1 allows a difference below 0.05, so a ratio between about 0.51 and 0.61 passes
  // for 9 to 16. Rounding the video to whole pixels therefore does no harm.
  expect(saved).toEqual({
    fileName: expect.stringMatching(/^vesaro-time-travel-\d+\.(webm|mp4)$/),
    ratio: expect.closeTo(9 / 16, 1),
    isAudible: true,
  });
  expect(crashes).toEqual([]);
});

it('keeps a diary text until it is saved, and sends a memo that was written offline later', async () => {
  const { page, world } = await openEditor();
  const text = page.getByLabel('日记编辑模块');
  await press(page, '输入文字');
  await text.fill('风很大');
  await press(page, '切换到留声模式');
  await press(page, '切换到日记模式');
  await press(page, '保存日记');
  // Cancelling the title form must not discard the text, which is then expected to be there even
  // after a reload.
  await page.locator('form').getByRole('button', { name: '取消' }).click();
  await page.reload();
  expect(await text.inputValue()).toBe('风很大');

  const memoPath = '/api/creative-vault/memo/';
  await world.addFault({ path: memoPath, cut: true });
  await press(page, '保存日记');
  await page.getByPlaceholder('输入标题…').fill('海边');
  await page.keyboard.press('Enter');
  await page.getByText(/^已保存到本地/).waitFor();
  await world.clearFaults();
  // Listens before the reload, because the memo may be sent while the page is still loading.
  // Failed responses are passed over.
  const sent = page.waitForResponse((response) => response.url().includes(memoPath) && response.ok());
  await page.reload();
  await sent;
  await press(page, '输入文字');
  // Once the memo is saved, its text must not come back as a draft, even though the first attempt
  // was stored just on the phone.
  expect(await text.inputValue()).toBe('');
});
