import { readFile } from 'node:fs/promises';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import { pathOf, press } from './phone';
import { signedInPhone } from './signedInPhone';

const RECORD = '/api/role/music-journey/beat-sync';
const AUDIO = '/api/role/music-journey/beat-catcher-demo/snail-champion.mp3';

/** Plays from the home screen to the result, with a song of one line. */
async function playOneLine(page: Page): Promise<void> {
  for (const name of ['开始游戏', '开始', '捕捉']) await press(page, name);
  await page.goBack();
  for (const name of ['继续游戏', '进棚精修 ▸', '开始', '彩排预览']) await press(page, name);
  await page.goBack();
  // The first tap only restarts the song.
  for (const name of ['击打', '击打', '击打', '击打', '已确认', '完成', '开始']) await press(page, name);
}

test('times the lyrics of an own track from a GB18030 file, and downloads the LRC', async () => {
  const { page, open, sent, crashes } = await signedInPhone();
  await open('/beat-catcher');
  await page.getByText('8句 · 2段落').first().waitFor();
  await press(page, '填写歌词');
  const buffer = Buffer.concat([Buffer.from('[00:09.00]'), Buffer.from([0xb8, 0xe8])]);
  await page
    .getByRole('dialog')
    .locator('input[type=file]')
    .setInputFiles({ name: 'a.lrc', mimeType: 'text/plain', buffer });
  await press(page, '保存');
  // A song that is tried in between doesn't cost the typed lyrics.
  await page.getByRole('button', { name: /蜗牛赛跑冠军/ }).click();
  await page.locator('input[accept*=".mp3"]').setInputFiles('cloud/media/practiceTrack/snail-champion.mp3');
  await playOneLine(page);

  const [download] = await Promise.all([page.waitForEvent('download'), press(page, '下载 .lrc')]);
  expect(download.suggestedFilename()).toBe('snail-champion.lrc');
  expect(await readFile(await download.path(), 'utf8')).toMatch(
    /^\[ti:snail-champion]\n.+\n\[00:\d\d\.\d\d]歌$/,
  );
  expect(pathOf(page)).toBe('/beat-catcher');
  expect(await sent()).not.toContain(`POST ${RECORD}`);
  expect(crashes).toEqual([]);
});

test('saves the LRC through the phone’s shell', async () => {
  const shell = { 'VesaroFileSave.save': { gives: { saved: true, location: 'Download' } } };
  const { page, open, crashes } = await signedInPhone({ shell });
  await page.route('**/snail-champion.txt', (route) => route.fulfill({ body: '啦' }));
  await open('/beat-catcher');
  await playOneLine(page);
  await press(page, '下载 .lrc');

  const saves = () => page.evaluate(() => phoneShell.calls('VesaroFileSave.save'));
  await expect.poll(saves).toMatchObject([{ fileName: '蜗牛赛跑冠军.lrc', collection: 'downloads' }]);
  const [saved] = await saves();
  expect(Buffer.from(String(saved!.base64), 'base64').toString()).toMatch(/^\[ti:蜗牛赛跑冠军]\n.+\n.+啦$/);
  expect(crashes).toEqual([]);
});

test('calls a platform song complete only once the server has its timing', async () => {
  const { page, open } = await signedInPhone();
  // Mocked, because a real record would change a library song that other tests read.
  const song = { id: 'short', title: '短歌', lyrics: '啦', audio_url: AUDIO };
  const newer = { ...song, id: 'long', title: '长歌' };
  await page.route('**/api/music-library/list?*', (route) => route.fulfill({ json: { data: [newer] } }));
  await page.route('**/api/music-library/short', (route) => route.fulfill({ json: { data: song } }));
  const records: unknown[] = [];
  await page.route(`**${RECORD}`, (route) => {
    records.push(route.request().postDataJSON());
    return route.fulfill({ status: records.length === 1 ? 500 : 200, json: { applied: true } });
  });
  await open('/beat-catcher?song_id=short&from=journey');
  await press(page, '我知道了');
  await page.getByRole('button', { name: /短歌/, pressed: true }).waitFor();
  await playOneLine(page);
  await page.getByText('LRC 预览').waitFor();

  for (let visit = 0; visit < 2; visit++) {
    for (const name of ['返回精修', '完成', '开始']) await press(page, name);
    await page.getByRole('heading', { name: '任务完成' }).waitFor();
  }
  expect(records).toHaveLength(2);
  expect(records[1]).toMatchObject({
    song_id: 'short',
    song_title: '短歌',
    line_count: 1,
    source: 'journey',
  });
});
