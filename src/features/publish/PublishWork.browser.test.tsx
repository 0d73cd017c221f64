/*
 * Renders the publishing dialog for a newly signed-in account and reads the outcome from the page
 * by label and role. The source is handed over as the vault holds it, and one case also replaces a
 * reply of the music list, so that two versions of the same song disagree.
 */
import { signInAsNewAccount, world } from '@testing/world';
import { createRoot } from 'react-dom/client';
import { MemoryRouter } from 'react-router';
import { expect, it, onTestFinished } from 'vitest';
import { page } from 'vitest/browser';
import { inertMusicPlayer, MusicPlayerControlsContext } from '@/state/playerControls';
import PublishWork from './PublishWork';

async function openWith(initialType: 'music' | 'mv', title: string, metadata: object) {
  await signInAsNewAccount();
  const root = createRoot(document.body.appendChild(document.createElement('main')));
  onTestFinished(() => root.unmount());
  const item = { id: 'source', title, metadata: { status: 'saved', ...metadata } };
  root.render(
    <MemoryRouter>
      <MusicPlayerControlsContext value={inertMusicPlayer}>
        <PublishWork mode="modal" initialType={initialType} initialSourceId="source" initialItem={item} />
      </MusicPlayerControlsContext>
    </MemoryRouter>,
  );
}

it.each([
  ['2 · 夜', { project_title: '夜' }, '夜'],
  ['2 · 夜', { project_title: '2 · 夜' }, '2 · 夜'],
  ['3 · 风', {}, '3 · 风'],
])(
  'lists an MV as "%s" and offers its title without the number of the export (%#)',
  async (title, details, offered) => {
    // An MV is accepted only if its asset type fits its category: `final_mv_video` belongs to
    // `mv_works`.
    const asset = { video_url: '/v.webm', vault_category: 'mv_works', mv_asset_type: 'final_mv_video' };
    await openWith('mv', title, { ...asset, ...details });
    await expect.element(page.getByLabelText('作品标题')).toHaveValue(offered);
    await expect.element(page.getByRole('button', { name: title, exact: true })).toBeVisible();
  },
);

it("says why a song of the vault can't be published without looking for it in the lists", async () => {
  // The song needs its `oss_key` here: without one, the dialog drops the given item and waits for
  // the lists. With it, the cover is the first thing found missing.
  await openWith('music', '夜', { audio_url: '/a.wav', oss_key: 'a' });
  await expect.element(page.getByRole('alert')).toHaveTextContent('发布音乐前需要先创作封面');
});

it('offers the title that another device has given the song since the vault was read', async () => {
  const metadata = { audio_url: '/a.wav', oss_key: 'a', cover_image: '/a.png' };
  const items = [{ id: 'source', title: '晨', metadata: { status: 'saved', ...metadata } }];
  // The id must equal that of the initial item, since a listed candidate replaces a known one by
  // type and id.
  await world.addFault({ path: '/api/role/music/list', status: 200, body: { items }, times: 1 });
  await openWith('music', '夜', metadata);
  await expect.element(page.getByLabelText('作品标题')).toHaveValue('晨');
});
