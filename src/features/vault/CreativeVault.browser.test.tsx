/*
 * Tests the vault in a real browser against the test world, with a new account and a filled vault
 * for each test. Host supplies the contexts and the open state, and openVault mounts it and
 * arranges the cleanup. The tests steer the answers through faults, which can refuse, replace or
 * hold a request. Changes from another device are made with direct calls, so the page has to find
 * out about them by itself.
 */
import { signInAsNewAccount, world } from '@testing/world';
import { useContext, useState } from 'react';
import { createRoot } from 'react-dom/client';
import { MemoryRouter } from 'react-router';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import type { DiaryEntry } from '@/services/memo/model/diaryEntry';
import { addSongsToPlaylist, createPlaylist } from '@/services/music/playlists';
import { deleteVaultMusic, listVaultMusic } from '@/services/vault/musicVault';
import { AuthContext, type AuthUser } from '@/state/auth';
import { inertMusicPlayer, MusicPlayerControlsContext } from '@/state/playerControls';
import '@/app/styles/tokens.css';
import '@/app/styles/base.css';
import '@/app/styles/controls.css';
import '@/app/styles/dialogs.css';
import { CreativeVault, type CreativeVaultProps } from './CreativeVault';

/**
 * The tests find the memo's card by its date, its viewer by the title and its open text by the
 * body.
 */
const ENTRIES: DiaryEntry[] = [
  { id: crypto.randomUUID(), title: '海边', text: '风很大', legacyDate: '某天' },
];

/**
 * Stands for entries that have loaded without an error, so the vault's own requests are the only
 * ones that matter here.
 */
const READ = { loading: false, error: null, reload: async () => {} };

/**
 * Keeps the open state, so that onClose really removes the dialog. The given props come last and
 * can replace any default except the user and the contexts.
 */
function Host({ user, ...props }: Partial<CreativeVaultProps> & { user: AuthUser }) {
  const [isOpen, setOpen] = useState(true);
  return (
    <AuthContext value={{ ...useContext(AuthContext), user }}>
      <MusicPlayerControlsContext value={inertMusicPlayer}>
        <CreativeVault
          isOpen={isOpen}
          onClose={() => setOpen(false)}
          entries={ENTRIES}
          entriesLoad={READ}
          {...props}
        />
      </MusicPlayerControlsContext>
    </AuthContext>
  );
}

/**
 * The account is signed in and filled before the first render, so the vault's first requests
 * already find the data. The returned leave removes the page but keeps the root, which the cleanup
 * still unmounts.
 */
async function openVault(props: Partial<CreativeVaultProps>) {
  const account = await signInAsNewAccount();
  await world.fillVault(account);
  const root = createRoot(document.body.appendChild(document.createElement('main')));
  // Unmounted first, so the page is gone before the faults are lifted.
  onTestFinished(async () => {
    root.unmount();
    await world.clearFaults();
  });
  root.render(
    <MemoryRouter>
      <Host user={{ id: account.session.user.id } as AuthUser} {...props} />
    </MemoryRouter>,
  );
  return { account, leave: () => root.render(null) };
}

/**
 * Locators are looked up at each use, so they can be shared by all tests and before anything is
 * drawn.
 */
const vault = page.getByRole('dialog', { name: '创作仓库' });
const memoText = page.getByText('风很大');
const button = (name: string | RegExp) => page.getByRole('button', { name });

test('back and Escape close the open memo first, and the next back closes the vault', async () => {
  await openVault({ initialExpand: 'diary' });
  // Each way of leaving gets a newly opened memo. The vault must still be visible afterwards,
  // which shows that only the top layer has closed.
  for (const leave of [() => history.back(), () => userEvent.keyboard('{Escape}')]) {
    await button(/某天/).click();
    // The viewer gets the focus when it becomes the top layer, a moment after it is drawn.
    await expect.element(page.getByRole('dialog', { name: '海边' })).toHaveFocus();
    await leave();
    await expect.element(memoText).not.toBeInTheDocument();
    await expect.element(vault).toHaveAttribute('data-visible', 'true');
  }
  // With no memo open, the same step now reaches the vault.
  history.back();
  await expect.element(vault).not.toBeInTheDocument();
});

test('a full vault says so, and the song stays temporary', async () => {
  const onMusicUpdated = vi.fn();
  const { leave } = await openVault({ initialExpand: 'music', interceptBack: false, onMusicUpdated });
  const detail = { code: 'MEMBERSHIP_GRID_INSUFFICIENT' };
  // Applies to one request only, so the second save below needs the fault again.
  const refusal = { path: '/api/role/music/save', status: 402, body: { ok: false, detail }, times: 1 };
  await world.addFault(refusal);
  const toasts: string[] = [];
  // Collects the text at each change of the body's direct children, so a toast that has vanished
  // before the next poll still counts.
  const watcher = new MutationObserver(() =>
    toasts.push(document.querySelector('.vault-toast')?.textContent ?? ''),
  );
  watcher.observe(document.body, { childList: true });
  onTestFinished(() => watcher.disconnect());

  const song = page.getByRole('article', { name: '雨停之前' });
  const save = async () => {
    await song.getByRole('button', { name: '更多操作' }).click();
    await page.getByRole('menuitem', { name: '保存入库' }).click();
  };
  await save();
  await expect.poll(() => toasts.join()).toContain('创作仓库容量不足');
  // The mark of a temporary song must still be there, and the parent must not hear of an update.
  await expect.element(song.getByText('24h有效')).toBeVisible();
  expect(onMusicUpdated).not.toHaveBeenCalled();

  // Users who have left the vault must be told as well, because an unsaved song is deleted after a day.
  await world.addFault({ ...refusal, held: true });
  await save();
  // The answer is still held here, so the refusal arrives only after the vault is gone. The
  // message must then appear outside it.
  leave();
  await expect.element(vault).not.toBeInTheDocument();
  await world.letGo();
  await expect.element(page.getByRole('status')).toHaveTextContent('创作仓库容量不足');
});

test("songs and playlists that can't be read don't look missing, and can be retried", async () => {
  const paths = ['/api/role/music/list', '/api/role/playlist/list'];
  // These faults have no limit, so both lists keep failing until they are cleared.
  for (const path of paths) await world.addFault({ path, status: 500 });
  await openVault({ initialExpand: 'music' });
  // One button for the songs and one for the playlists.
  await expect.poll(() => button('重试').elements()).toHaveLength(2);
  expect(page.getByText('暂无音乐作品').query()).toBeNull();
  await world.clearFaults();
  // Each press repairs one list: the first leaves one button, the second none.
  for (let left = 2; left > 0; left--) {
    await button('重试').first().click();
    await expect.poll(() => button('重试').elements()).toHaveLength(left - 1);
  }
  await expect.element(button(/^喜欢/)).toBeVisible();
  await expect.element(page.getByRole('article', { name: '雨停之前' })).toBeVisible();
});

// The song is added and deleted through the services and not through the page, so the card must
// follow changes it didn't start.
test("a playlist's card counts the songs that are added elsewhere or deleted", async () => {
  await openVault({ initialExpand: 'music' });
  const { id } = await createPlaylist({ name: '夜路' });
  const song = (await listVaultMusic()).find(({ title }) => title === '山谷回声')!;
  await addSongsToPlaylist(id, [song.id]);
  await expect.element(button(/夜路\s*1 首/)).toBeVisible();
  await deleteVaultMusic(song.id);
  await expect.element(button(/夜路\s*0 首/)).toBeVisible();
});

// The playlist lies over the vault, so both layers must refresh on one return to the page. One of
// the 4 images is deleted, which leaves 3.
test('on return, the open vault and playlist show what another device has changed', async () => {
  const { account } = await openVault({ initialExpand: 'image' });
  const images = page.getByRole('button', { name: /^图片仓库/ });
  await expect.element(images).toHaveTextContent('4');
  const { id } = await createPlaylist({ name: '夜路' });
  await button(/^音乐仓库/).click();
  await button(/夜路/).click();
  const name = page.getByRole('textbox', { name: '歌单名称' });
  await expect.element(name).toHaveValue('夜路');

  const { items } = await world.callAs<{ items: { id: string }[] }>(
    account,
    'GET',
    '/api/role/image/list?scope=image',
  );
  await world.callAs(account, 'DELETE', `/api/role/image/${items[0]!.id}`);
  await world.callAs(account, 'PATCH', `/api/role/playlist/${id}`, { name: '晨路' });
  // Imitates the return to the page, which is what prompts the refresh.
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.element(name).toHaveValue('晨路');
  await page.getByRole('dialog', { name: '歌单' }).getByRole('button', { name: '关闭' }).click();
  await expect.element(images).toHaveTextContent('3');
});

// No return to the page is simulated here, so the click into the field alone must bring the new
// name.
test('whoever edits the name of an open playlist sees the one that another device has saved', async () => {
  const { account } = await openVault({ initialExpand: 'music' });
  const { id } = await createPlaylist({ name: '夜路' });
  await button(/夜路/).click();
  const name = page.getByRole('textbox', { name: '歌单名称' });
  await expect.element(name).toHaveValue('夜路');
  await world.callAs(account, 'PATCH', `/api/role/playlist/${id}`, { name: '晨路' });
  await name.click();
  await expect.element(name).toHaveValue('晨路');
});

// The message must appear, and the card must also vanish from the list behind the playlist.
test('an open playlist that another device deletes closes with a message', async () => {
  const { account } = await openVault({ initialExpand: 'music' });
  const { id } = await createPlaylist({ name: '夜路' });
  await button(/夜路/).click();
  await expect.element(page.getByRole('textbox', { name: '歌单名称' })).toHaveValue('夜路');
  await world.callAs(account, 'DELETE', `/api/role/playlist/${id}`);
  document.dispatchEvent(new Event('visibilitychange'));
  await expect.element(page.getByText('这个歌单已在别处删除')).toBeVisible();
  await expect.element(button(/夜路/)).not.toBeInTheDocument();
});

// The images are held back while the 8 songs are already shown. Both totals must stay at a dash
// until then, because a sum without the images would look final.
test('nothing is counted before all of it is known', async () => {
  await world.addFault({ path: '/api/role/image/list', held: true });
  await openVault({});
  await expect.element(button(/^音乐仓库\s*8/)).toBeVisible();
  const counts = () => document.querySelector('.vault-summary')!.textContent;
  expect(counts()).toContain('入库-24h-');
  await world.letGo();
  await expect.poll(counts).toMatch(/入库\d+24h\d/);
});

// The fault replaces the list with 100 songs. Fewer than 50 cards may be drawn at first, and the
// rest must follow on scrolling.
test('a long list is drawn as it is scrolled through, to its last song', async () => {
  const items = Array.from({ length: 100 }, (_, index) => ({
    id: `${index}`,
    title: `歌 ${index}`,
    metadata: {},
  }));
  await world.addFault({ path: '/api/role/music/list', status: 200, body: { ok: true, items } });
  await openVault({ initialExpand: 'music', interceptBack: false });
  const cards = () => document.querySelectorAll('.song-card');
  await expect.element(button(/音乐仓库\s*100/)).toBeVisible();
  expect(cards().length).toBeLessThan(50);
  await expect
    .poll(() => {
      // Each poll scrolls to the last card drawn so far, which makes the next ones appear, until
      // all 100 are there.
      [...cards()].at(-1)?.scrollIntoView();
      return cards().length;
    })
    .toBe(100);
  // The last song must also be usable, not merely drawn.
  await page.getByRole('article', { name: '歌 99' }).getByRole('button', { name: '更多操作' }).click();
  await expect.element(page.getByRole('menu')).toBeVisible();
});
