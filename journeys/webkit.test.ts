import { type Engine, EngineLost, openWebKit, type WebKitPage } from '@testing/webkit';
import { expect, test } from 'vitest';
import { hasWebKit } from '../scripts/webkit';
import { newWorld } from './phone';
import { actorOf } from './tour/content/actor';
import { addImages } from './tour/content/creations';

const TITLE = '海岸线以南';
const PASSWORD = 'secret-123';
const ATTEMPTS = 3;

/** Runs in the page: chooses a narrow image, whose few particles software can draw. */
const CHOOSE_IMAGE = `
  const canvas = Object.assign(document.createElement('canvas'), { width: 300, height: 20 });
  Object.assign(canvas.getContext('2d'), { fillStyle: 'orange' }).fillRect(0, 0, 300, 20);
  canvas.toBlob((blob) => {
    const chosen = new DataTransfer();
    chosen.items.add(new File([blob], 'strip.png', { type: blob.type }));
    const input = document.querySelector('input[type=file]');
    input.files = chosen.files;
    input.dispatchEvent(new Event('change', { bubbles: true }));
  });`;

/** What people do most, once each; Chromium has the details. */
async function mainJobs(page: WebKitPage, engine: Engine): Promise<void> {
  const world = newWorld();
  const { port } = new URL(world.origin);
  const open = (path: string) => page.go(`http://${world.name}.localhost:${port}${path}`);
  const untilAccepted = (call: string) =>
    expect
      .poll(async () =>
        (await world.calls()).some(({ path, status }) => path.startsWith(call) && status === 200),
      )
      .toBe(true);
  const finishJob = async (submission: string) => {
    await untilAccepted(submission);
    await world.advanceClock(30_000);
  };

  const email = `iris.${crypto.randomUUID()}@example.com`;
  await open('/auth?lang=zh-CN');
  await page.tap('同意并继续');
  await page.tap('使用密码或邮箱登录、注册');
  await page.tap('注 册');
  await page.fill('DISPLAY NAME', '鸢尾');
  await page.fill('EMAIL', email);
  await page.fill('PASSWORD', PASSWORD);
  await page.fill('CONFIRM PASSWORD', PASSWORD);
  await page.run(`document.querySelector('[type=checkbox]').click()`);
  await page.tap('注册账号');
  await page.waitFor(`document.activeElement.matches('fieldset input')`);
  await page.type((await world.mails(email)).at(-1)!.code);
  await page.tap('验证并完成注册');
  await page.waitFor(`location.pathname === '/discover-v2'`);

  await open('/music-mv');
  await page.tap('播放 ');
  await page.waitFor(`Number(document.querySelector('.gmp-bar-progress')?.ariaValueNow) > 0`);

  await open('/vesaro-music');
  await page.fill('创作方向', '夏夜沿着海岸线开车，想起一位老朋友');
  await page.tap('生成歌词');
  await finishJob('/api/role/music/jobs/lyrics');
  await page.waitFor(
    `[...document.querySelectorAll('textarea')].some(({ value }) => value.includes('[Chorus]'))`,
  );
  await page.fill('歌曲名称', TITLE);
  await page.tap('AI生成音乐');
  await finishJob('/api/role/music/jobs');
  await page.tap(TITLE);
  await page.tap('保存入库');
  await page.sees('发布作品');

  const { imageWorkId } = await addImages(actorOf(world, await world.createAccount()));
  await open(`/image-work/${imageWorkId}`);
  await page.tap('分享');
  await page.tap('复制链接');
  if (engine === 'old') {
    // Unlike the iPhone's, it has no clipboard interface, and can only copy a link that is already there.
    await page.sees('复制失败');
    await page.tap('复制链接');
  }
  await page.sees('链接已复制');

  await open('/memo/diary');
  await page.waitFor(`document.querySelector('input[type=file]')`);
  await page.run(CHOOSE_IMAGE);
  await page.tap('默认裁剪');
  await page.tap('保存图片组');
  await page.fill('图片组名称', '夏天');
  await page.tap('保存图片组');
  await page.tap('输入文字');
  await page.fill('日记编辑模块', '去了海边，风很大');
  await page.tap('保存日记');
  await page.fill('输入标题…', '海边');
  await page.tap('保存');
  await untilAccepted('/api/creative-vault/memo/');

  await open('/mbti/test.html');
  await page.tap('免费测试');
  const edge = (selector: string) => `document.querySelector('${selector}').getBoundingClientRect()`;
  await page.waitFor(`${edge('.question-subtitle')}.bottom <= ${edge('.likert')}.top`);

  await open('/memo/time-travel');
  await page.fill('时长（秒）', '2');
  await page.tap('导出带声音视频');
  // Neither can go further: one has no recorder, and that of the other records nothing.
  await page.sees(engine === 'old' ? '当前设备不支持视频导出' : '导出中');
}

test.skipIf(!hasWebKit()).for<Engine>(['old', 'new'])(
  'somebody with an iPhone does the main jobs (%s engine)',
  async (engine, { skip }) => {
    for (let attempt = 1; attempt <= ATTEMPTS; attempt += 1) {
      let page: WebKitPage | undefined;
      try {
        page = await openWebKit(engine);
        return await mainJobs(page, engine);
      } catch (error) {
        // The engine's own end says nothing about the app, so the journey begins anew.
        if (!(error instanceof EngineLost)) throw error;
      } finally {
        await page?.close();
      }
    }
    skip('The engine ended each time.');
  },
);
