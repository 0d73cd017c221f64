/*
 * Follows profiles, works and messages between several people and several devices of one person. A
 * second device is either another phone opened for the same account or a direct API call made
 * while the first page still shows older data. Faults added to the world refuse, hold back or cut
 * off chosen requests, and the tests then check that typed text survives and that nothing newer is
 * overwritten silently. Alerts and responses are awaited from before the press that causes them,
 * as they could otherwise be missed.
 */
import type { Page } from 'playwright-core';
import { expect, it } from 'vitest';
import type { CloudWorld, TestAccount } from '../cloud/controls/client';
import { openPhone, press } from './phone';
import { signedInPhone } from './signedInPhone';
import { actorOf } from './tour/content/actor';
import { markWork } from './tour/content/community';
import { addImages } from './tour/content/creations';

const phoneOf = (displayName: string) => signedInPhone({ displayName, reducedMotion: 'reduce' });

/**
 * Fills the vault and publishes one song from it. The result is the id of the vault item, which
 * playlists take, and not the id of the published work.
 */
async function publishSong(world: CloudWorld, account: TestAccount, title: string): Promise<string> {
  await world.fillVault(account);
  type Songs = { items: { id: string; metadata: { status: string; type?: string; library_id?: string } }[] };
  const { items } = await world.callAs<Songs>(account, 'GET', '/api/role/music/list');
  // The vault also holds entries that won't do here, so the first one is taken that is saved and
  // has neither a type nor a library_id.
  const song = items.find(
    ({ metadata }) => metadata.status === 'saved' && !metadata.type && !metadata.library_id,
  );
  await world.callAs(account, 'POST', '/api/role/music/publish', { item_id: song!.id, title });
  return song!.id;
}

/** Accepts the next alert or confirmation, and resolves to its text. */
const nextAlert = (page: Page): Promise<string> =>
  page.waitForEvent('dialog').then(async (dialog) => {
    // Call this before the press that opens the dialog. Without a listener Playwright dismisses
    // dialogs by itself, and with one the page stands still until the dialog is answered.
    await dialog.accept();
    return dialog.message();
  });

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name });

it('brings a visitor’s follow, like and message to the inbox, where they stay read', async () => {
  const owner = await phoneOf('阿岚');
  await publishSong(owner.world, owner.account, '夜航');

  const guest = await phoneOf('小满');
  await guest.open(`/user/${owner.account.profileId}`);
  // Only the first like is refused. The second press must go through, and the count of 1 shows
  // that the refused one left nothing behind.
  await guest.world.addFault({ path: '/api/music-library/*/like', status: 500, times: 1 });
  await button(guest.page, '喜欢 夜航').waitFor();
  const refusal = nextAlert(guest.page);
  await press(guest.page, '喜欢 夜航');
  expect(await refusal).toBe('操作失败');
  await press(guest.page, '喜欢 夜航');
  await button(guest.page, '取消喜欢 夜航').getByText('1').waitFor();
  await press(guest.page, '关注');
  await guest.page.getByText('1 粉丝').waitFor();
  await press(guest.page, '私信');
  await guest.page.getByRole('textbox').fill('你好呀');
  // The page is closed right afterwards, so the test first waits for the answer to the message;
  // closing earlier could abort the request.
  await Promise.all([guest.page.waitForResponse(/send_direct_message/), press(guest.page, '发送')]);

  await guest.page.close();

  const { page } = owner;
  const badge = page.getByRole('img', { name: '有未读消息' });
  await owner.open('/my');
  // The guest left a follow, a like and a message, which makes 3. Once the interactions have been
  // opened, the badge has to go down to 1.
  await badge.getByText('3').waitFor();
  await page.getByRole('tab', { name: '消息' }).click();
  await button(page, /有 2 条新互动消息 · 1 位新粉丝/).click();
  await page.getByText('小满 喜欢了你的作品').waitFor();
  await page.locator('.profile-tabs .underline-tab-badge').getByText('1').waitFor();
  // A double click must open the conversation only once: with two history entries, the single
  // goBack below would end in the conversation again instead of the list.
  await button(page, '继续对话').dblclick();
  await page.waitForURL(/\/dm\//);
  await page.getByText('你好呀').waitFor();
  await page.goBack();
  await button(page, /小满.*你好呀/).waitFor();

  await button(page, /1 位新粉丝/).click();
  await page.getByRole('img', { name: '1 条未读' }).waitFor({ state: 'detached' });
  await press(page, '回关');
  await button(page, '打招呼').waitFor();

  await page.close();
  // A second device of the same account shows whether the read state and the follow were stored,
  // and not merely remembered by the page that was closed.
  const tablet = await openPhone({ world: owner.world, account: owner.account });
  await tablet.open('/my?tab=messages');
  await button(tablet.page, /互关 1 人/).waitFor();
  await button(tablet.page, /没有新的互动消息/).waitFor();
  await tablet.page.getByText('1 作品').waitFor();

  await button(tablet.page, /小满.*你好呀/).click();
  const reply = tablet.page.getByRole('textbox');
  // The reply is written before the guest's account goes, so the open conversation doesn't know of
  // it yet and the refusal comes only on sending.
  await reply.fill('一封长长的回信');
  // Deleting an account takes two calls: the password check hands out a grant, and the submission
  // must present it.
  const { deletion_grant } = await guest.world.callAs<{ deletion_grant: string }>(
    guest.account,
    'POST',
    '/api/account-deletion/verify-password',
    { password: guest.account.password },
  );
  await guest.world.callAs(guest.account, 'POST', '/api/account-deletion/submit', { deletion_grant });
  const undelivered = nextAlert(tablet.page);
  await press(tablet.page, '发送');
  expect(await undelivered).toBe('对方已注销');
  // A refused message stays in the text box, so a long reply isn't lost.
  expect(await reply.inputValue()).toBe('一封长长的回信');
  await tablet.open('/my?tab=messages');
  // The conversation outlives the account: its messages stay readable, under the name for deleted
  // users.
  await button(tablet.page, /已注销用户.*你好呀/).click();
  await tablet.page.getByText('对方已注销').waitFor();
  await tablet.open(`/user/${guest.account.profileId}`);
  await tablet.page.getByRole('heading', { name: '已注销用户' }).waitFor();
  await button(tablet.page, '私信').waitFor({ state: 'detached' });
  expect([...owner.crashes, ...guest.crashes]).toEqual([]);
});

it('opens a collected playlist in front of the interactions screen', async () => {
  const { page, open, world, account } = await phoneOf('阿岚');
  const songId = await publishSong(world, account, '夜航');
  const post = <Reply>(path: string, body: object) =>
    world.callAs<Reply>(account, 'POST', `/api/role/playlist/${path}`, body);
  const { playlist } = await post<{ playlist: { id: string } }>('create', { name: '深夜' });
  // The playlist is filled before it is published, with the vault id that publishSong returned.
  await post(`${playlist.id}/songs`, { vault_item_ids: [songId] });
  await post(`${playlist.id}/publish`, {});
  type Works = { data: { id: string; title: string }[] };
  const { data: works } = await world.callAs<Works>(account, 'GET', '/api/profile-works/mine');
  // A fresh account does the collecting. The owner has two works by now, the song 夜航 and the
  // playlist 深夜, so the target is found by its title.
  await world.callAs(await world.createAccount(), 'POST', '/api/profile-works/interactions', {
    interaction_type: 'collect',
    target_type: 'profile_work',
    target_id: works.find(({ title }) => title === '深夜')?.id,
    enabled: true,
  });

  await open('/my?tab=messages');
  await button(page, /有 1 条新互动消息/).click();
  await button(page, /收藏了你的歌单作品/).click();
  const playAll = page.getByRole('dialog', { name: '深夜' }).getByRole('button', { name: /一键播放/ });
  // A trial click fails if anything covers the button.
  await expect(playAll.click({ trial: true })).resolves.toBeUndefined();
});

it('keeps a work private that another phone has hidden, and shows it so', async () => {
  const { page, open, world, account } = await phoneOf('阿岚');
  await publishSong(world, account, '夜航');
  await open('/my');
  await button(page, '管理作品：夜航').waitFor();
  type Works = { data: { id: string; visibility: string; description: string }[] };
  const works = async () => (await world.callAs<Works>(account, 'GET', '/api/profile-works/mine')).data;
  const [work] = await works();
  const path = `/api/profile-works/${work!.id}/manage`;
  // This is the other phone: the page has already loaded the work as public and isn't told of the
  // change.
  await world.callAs(account, 'PATCH', path, { visibility: 'private' });

  await press(page, '管理作品：夜航');
  await page.getByLabel('作品介绍').fill('写于凌晨');
  await press(page, '保存修改');
  await page.getByText('已保存').waitFor();
  // Saving the description must not send the outdated visibility along in a way that makes the
  // work public again.
  expect(await works()).toMatchObject([{ visibility: 'private', description: '写于凌晨' }]);

  await world.callAs(account, 'PATCH', path, { title: '晨航' });
  await page.reload();
  await press(page, '管理作品：晨航');
  await page.getByLabel('作品标题').fill('夜航（现场版）');
  // This time both sides change the same field: the form holds 夜航（现场版） while the stored title goes
  // from 晨航 to 晚风.
  await world.callAs(account, 'PATCH', path, { title: '晚风' });
  // The page's clock is put a minute ahead and the event imitates a return to the tab. The page
  // then has to read the work again without a reload, which the label with the new title confirms.
  await page.clock.setFixedTime(Date.now() + 60_000);
  await page.evaluate(() => document.dispatchEvent(new Event('visibilitychange')));
  await page.getByLabel('管理作品：晚风').waitFor();
  await press(page, '保存修改');
  // Neither title may win unasked. Choosing the other one puts 晚风 into the field in place of the
  // typed text.
  await press(page, '改用另一份');
  await expect.poll(() => page.getByLabel('作品标题').inputValue()).toBe('晚风');
});

// Three forms have to keep the same rule. They differ in how they are opened and in the names of
// the field and button; only the profile is stored at another path.
it.each([
  { form: 'profile', openers: ['更改个人资料'], field: '个人介绍', submit: '保存' },
  { form: 'work', openers: ['管理作品：夜航'], field: '作品介绍', submit: '保存修改' },
  {
    form: 'player',
    openers: ['播放作品 夜航', '打开歌曲评论', '编辑作品介绍'],
    field: '作品介绍',
    submit: '保存',
  },
])(
  'asks once before a stale $form form replaces the text of another phone',
  async ({ form, openers, field, submit }) => {
    const { page, open, world, account } = await phoneOf('阿岚');
    await publishSong(world, account, '夜航');
    type Works = { data: { id: string; description: string }[] };
    const [work] = (await world.callAs<Works>(account, 'GET', '/api/profile-works/mine')).data;
    const path = form === 'profile' ? '/rest/v1/user_profiles' : `/api/profile-works/${work!.id}`;
    await open('/my');
    for (const opener of openers) await press(page, opener);
    const text = page.getByRole('textbox', { name: field });
    await text.fill('这部手机的介绍');
    // Writes through the API, past the page, as another phone would.
    const saveElsewhere = (words: string) =>
      form === 'profile'
        ? world.updateProfile(account, { bio: words })
        : world.callAs(account, 'PATCH', `${path}/manage`, { description: words });
    await saveElsewhere('另一部手机的介绍');
    // Waits for the given number of PATCH calls to this path, then clears the log so that the next
    // count starts from zero. Each text used here contains 介绍, which sets these calls apart from
    // other writes to the same path.
    const untilSent = async (times: number) => {
      const sent = async () =>
        (await world.calls()).filter(
          (call) =>
            call.method === 'PATCH' &&
            call.path.startsWith(path) &&
            JSON.stringify(call.json).includes('介绍'),
        );
      await expect.poll(async () => (await sent()).length).toBe(times);
      await world.forgetCalls();
    };
    await world.forgetCalls();

    // The question is answered, but the write that follows is refused, so the stored text is still
    // that of the other phone.
    await world.addFault({ method: 'PATCH', path, status: 403, times: 1 });
    await press(page, submit);
    await press(page, '保留本机的');
    await untilSent(1);
    // The choice still holds. The answer is lost, but the stored text is no other phone's.
    await world.addFault({ method: 'PATCH', path, cut: 'answer', times: 2 });
    await press(page, submit);
    // One press leads to two calls, as the page repeats a write whose answer was lost. Both
    // answers are cut, so the page can't know what is stored now.
    await untilSent(2);
    // The page still shows this text, but it may have been replaced.
    await text.fill('另一部手机的介绍');
    await world.addFault({ method: 'PATCH', path, status: 403, times: 1 });
    await press(page, submit);
    await untilSent(1);
    // Another text of the user's own, refused once more: the earlier choice must still cover it,
    // so a single press sends it without a new question.
    await text.fill('这部手机的介绍，还在写');
    await world.addFault({ method: 'PATCH', path, status: 403, times: 1 });
    await press(page, submit);
    await untilSent(1);
    // The user was never asked about this text, so the earlier choice doesn't cover it and the
    // next press must bring the question back.
    await saveElsewhere('又一份介绍');
    await press(page, submit);
    await press(page, '改用另一份');
    await expect.poll(() => text.inputValue()).toBe('又一份介绍');
  },
);

it('edits the profile and manages a work, keeping the form when a write is refused', async () => {
  const { page, open, world, account } = await phoneOf('阿岚');
  await publishSong(world, account, '夜航');
  await open('/my');
  await press(page, '管理作品：夜航');
  await page.getByLabel('作品标题').fill('晨航');
  // The form is reopened before the answer, and then shows what was saved.
  await world.addFault({ path: '/api/profile-works/', held: true });
  // The save is held while the form is closed and opened again. After letGo both the card and the
  // reopened form must show 晨航.
  await press(page, '保存修改');
  await page.keyboard.press('Escape');
  await press(page, '管理作品：夜航');
  await world.letGo();
  await page.locator('.work-card', { hasText: '晨航' }).waitFor();
  expect(await page.getByLabel('作品标题').inputValue()).toBe('晨航');
  await Promise.all([nextAlert(page), press(page, '从个人作品中移除')]);
  // It was the only work, so its removal leads to the invitation to publish one.
  await button(page, '去发布作品').waitFor();

  await press(page, '更改个人资料');
  await page.getByLabel('名称').fill('  岚山 ');
  // A screenshot is a ready PNG that the browser can decode, so no image file has to be kept for
  // the upload.
  const buffer = await button(page, '更换背景').screenshot();
  await page
    .locator('input[type=file]')
    .first()
    .setInputFiles({ name: 'a.png', mimeType: 'image/png', buffer });
  await world.addFault({ method: 'PATCH', path: '/rest/v1/user_profiles', status: 403, times: 1 });
  const refusal = nextAlert(page);
  await press(page, '保存');
  expect(await refusal).toBe('保存失败，请重试');
  // As after a long sleep: the expired token is refreshed first.
  await world.addFault({ method: 'PATCH', path: '/rest/v1/user_profiles', status: 401, times: 1 });
  // The second press needs no new input: name and image must have stayed in the form after the
  // refusal. A successful save loads the page again, hence the wait for that event.
  await Promise.all([page.waitForEvent('load'), press(page, '保存')]);
  await page.getByRole('heading', { name: '岚山' }).waitFor();
  await page.locator('.profile-hero-cover img').waitFor();

  // A random id belongs to no account.
  await open(`/user/${crypto.randomUUID()}`);
  await page.getByText('用户不存在').waitFor();
});

it('doesn’t call a collected image a playlist', async () => {
  const { page, open, world, account } = await phoneOf('阿岚');
  const { imageWorkId } = await addImages(actorOf(world, account));
  const admirer = await world.createAccount({ displayName: '小满' });
  await markWork(actorOf(world, admirer), imageWorkId, 'collect');

  await open('/my?tab=messages');
  await button(page, /有 1 条新互动消息/).click();
  // The words must be those for a work in general; a collected playlist is announced as 歌单作品
  // instead.
  expect(await page.getByText(/小满 收藏了/).textContent()).toContain('收藏了你的作品');
});
