import { renderHook } from '@testing/renderHook';
import { signInAsNewAccount, world } from '@testing/world';
import { act } from 'react';
import { expect, test, vi } from 'vitest';
import { listMyPlaylists } from '@/services/music/playlists';
import { useNewPlaylist } from './useNewPlaylist';
import type { VaultPlaylists } from './useVaultPlaylists';

const CREATE = '/api/role/playlist/create';

const vaultPlaylists = () => {
  const mine = { data: [] };
  return { lists: { mine }, setNaming: vi.fn(), setSheetId: vi.fn() };
};
const open = (playlists: ReturnType<typeof vaultPlaylists>) =>
  renderHook(useNewPlaylist, playlists as unknown as VaultPlaylists).result;

test("a playlist whose creation wasn't answered is created only once", async () => {
  await signInAsNewAccount();
  const playlists = vaultPlaylists();
  const result = open(playlists);
  act(() => result.current.setName('夜路'));
  await world.addFault({ path: CREATE, cut: 'answer', times: 1 });
  await world.addFault({ path: '/api/role/playlist/list', cut: true, times: 1 });
  await act(() => result.current.createVaultPlaylist());
  expect(playlists.setSheetId).not.toHaveBeenCalled();

  await act(() => result.current.createVaultPlaylist());
  const created = (await listMyPlaylists()).find(({ name }) => name === '夜路');
  expect(playlists.setSheetId).toHaveBeenCalledExactlyOnceWith(created?.id);
  expect((await listMyPlaylists()).map(({ name }) => name)).toEqual(['喜欢', '夜路']);
});

test('a refused playlist says so, and one that was cancelled meanwhile does not stay', async () => {
  await signInAsNewAccount();
  const playlists = vaultPlaylists();
  const result = open(playlists);
  act(() => result.current.setName('夜路'));
  await world.addFault({ path: CREATE, status: 500, times: 1 });
  await act(() => result.current.createVaultPlaylist());
  expect(result.current.error).toBe('创建歌单失败，请重试');

  await world.addFault({ path: CREATE, held: true });
  let creation: Promise<void>;
  act(() => {
    creation = result.current.createVaultPlaylist();
  });
  act(() => result.current.close());
  await world.letGo();
  await act(() => creation);
  expect(playlists.setSheetId).not.toHaveBeenCalled();
  expect((await listMyPlaylists()).map(({ name }) => name)).toEqual(['喜欢']);
});
