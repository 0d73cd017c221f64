/*
 * Tests the song sheet and the playlist sheet in a real browser against a test server, with a new
 * account for each test. Sheets are rendered under a memory router and a player whose queue
 * methods are spies, so tests can check the page that a sheet leads to, what it asks of the player
 * and what it shows. Server failures are produced by faults added to the world.
 */
import { librarySongs } from '@testing/player';
import { signInAsNewAccount, world } from '@testing/world';
import type { ReactNode } from 'react';
import { createRoot } from 'react-dom/client';
import { MemoryRouter, useLocation } from 'react-router';
import { beforeEach, describe, expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import '@/app/styles/tokens.css';
import '@/app/styles/dialogs.css';
import { prepareSongCover, readCoverSubject } from '@/services/media/coverHandOff';
import { fetchChartPlacement } from '@/services/music/musicCharts';
import { getUserScopedItem, setUserScopedItem } from '@/services/music/musicPageKeys';
import { createPlaylist, getPublishedPlaylist, type PlaylistSummary } from '@/services/music/playlists';
import { inertMusicPlayer, MusicPlayerControlsContext } from '@/state/playerControls';
import { type SongDetail, songDetailFromTrack } from '../model/songDetail';
import { PlaylistDetailSheet } from './PlaylistDetailSheet/PlaylistDetailSheet';
import { formatFavoriteCount } from './PlaylistDetailSheet/playlistSource';
import { SongDetailSheet, type SongDetailSheetProps } from './SongDetailSheet/SongDetailSheet';

/**
 * With a string, the whole accessible name must match, so "喜欢" doesn't find "取消喜欢". A regular
 * expression may match a part of it.
 */
const button = (name: string | RegExp) => page.getByRole('button', { name, exact: true });
const onClose = () => {};

/**
 * Makes the router's location readable in the page, since a memory router leaves the browser's
 * address alone.
 */
function CurrentPath() {
  const { pathname, search } = useLocation();
  return <span data-testid="path">{pathname + search}</span>;
}

/**
 * Renders a sheet and returns the player that it uses. The playPlaylist spy still calls the inert
 * version, while the three queue spies return undefined, which the code that awaits them accepts.
 */
function show(sheet: ReactNode) {
  const player = {
    ...inertMusicPlayer,
    playPlaylist: vi.fn(inertMusicPlayer.playPlaylist),
    upsertQueue: vi.fn(),
    removeQueue: vi.fn(),
    refreshPlaylistQueue: vi.fn(),
  };
  const container = document.body.appendChild(document.createElement('main'));
  const root = createRoot(container);
  root.render(
    <MemoryRouter>
      <MusicPlayerControlsContext value={player}>{sheet}</MusicPlayerControlsContext>
      <CurrentPath />
    </MemoryRouter>,
  );
  // Otherwise this sheet would still be on the page in the next test, whose queries would find its
  // buttons.
  onTestFinished(() => root.unmount());
  return player;
}

beforeEach(async () => {
  // A fault that a test didn't use up must not hit the requests of the next one.
  await world.clearFaults();
  await signInAsNewAccount();
});

describe('the song sheet', () => {
  // Saved but without a cover, so the cover button reads "创作封面" unless a test passes an image.
  const ownSong: SongDetail = { id: 'own', title: '夜航', audioUrl: '', durationMs: 0, isSaved: true };
  // The props come last, so a test can also replace isOwner or onClose.
  const showSong = (song: Partial<SongDetail>, props: Partial<SongDetailSheetProps> = {}) =>
    show(<SongDetailSheet open isOwner song={{ ...ownSong, ...song }} onClose={onClose} {...props} />);

  // Each row holds changes to the song, the sheet's props and the expected buttons. The third and
  // fourth differ in that an unpublished song loses its publish button, while a published one
  // keeps it disabled. The last is empty because the sheet leaves out the whole row for such a
  // song.
  test.each([
    [{ isSaved: false }, { onSave() {} }, ['创作封面', '保存入库']],
    [{ isSaved: false }, { onSave() {}, saving: true }, ['创作封面', '入库中... (disabled)']],
    [{ publishDisabled: true }, { onPublish() {} }, ['创作封面']],
    [{ publishDisabled: true }, { published: true }, ['创作封面', '已发布 (disabled)']],
    [{ autoSavedFromLibrary: true }, { onPublish() {} }, []],
  ])('offers the owner of %o the right buttons', async (song, props, expected) => {
    showSong(song, props);
    // The query after this reads the page once and doesn't retry, so the sheet must be there
    // first.
    await expect.element(page.getByRole('dialog')).toBeInTheDocument();
    const buttons = [...document.querySelectorAll<HTMLButtonElement>('.sd-owner-row button')];
    expect(buttons.map((it) => it.textContent + (it.disabled ? ' (disabled)' : ''))).toEqual(expected);
  });

  test('adds the song to a playlist, once', async () => {
    const { id } = await createPlaylist({ name: '夜路' });
    const player = showSong(songDetailFromTrack((await librarySongs())[0]));
    // Toasts disappear by themselves, so they are recorded as they appear.
    const toasts = new Set<string>();
    // Changes to the page while no toast is shown add an empty string, which doesn't disturb the
    // checks below.
    const observer = new MutationObserver(() =>
      toasts.add(document.querySelector('.sd-toast')?.textContent ?? ''),
    );
    observer.observe(document.body, { childList: true, subtree: true });

    await button('加入歌单').click();
    // The name includes the song count. Finding "1 首" on the second visit shows that the song was
    // added and that the list was fetched again.
    await button('夜路 0 首').click();
    await expect.poll(() => toasts).toContain('已加入「夜路」');
    expect(player.refreshPlaylistQueue).toHaveBeenCalledWith(id);
    await button('加入歌单').click();
    // The server refuses the duplicate, and the sheet turns its error into the message expected
    // below.
    await button('夜路 1 首').click();
    await expect.poll(() => toasts).toContain('歌曲已在歌单中');
    observer.disconnect();
  });

  test("copies the style into the music page's form and keeps its prompt", async () => {
    // Holds one field that the style must leave alone and one that it must replace.
    setUserScopedItem('vm_params', JSON.stringify({ prompt: '海边', selectedGenres: ['genre_rock'] }));
    const onBeforeNavigate = vi.fn();
    // The style source is spread over the song, so its "Jazz" wins over "Pop" and ends up as
    // genre_jazz.
    showSong({ genre: 'Pop', styleSource: { genre: 'Jazz' } }, { onBeforeNavigate });
    await button('用此风格创作').click();
    await expect.element(page.getByTestId('path')).toHaveTextContent('/vesaro-music');
    expect(JSON.parse(getUserScopedItem('vm_params')!)).toMatchObject({
      prompt: '海边',
      selectedGenres: ['genre_jazz'],
    });
    expect(onBeforeNavigate).toHaveBeenCalledOnce();
  });

  test("hands the song to the cover studio, and leaves another song's studio its own", async () => {
    const other = { lyrics: '海', genre: 'Rock', moods: ['calm'] };
    // Prepared first, so that the second song's hand-off would have the chance to overwrite it.
    const otherStudio = prepareSongCover({ id: 'other', title: '海边', isSaved: true, ...other });
    // Ten moods, the first blank: the blank one is dropped and the nine letters are cut to eight,
    // "a" to "h". The "[Verse]" line disappears from the lyrics.
    showSong({ title: '夜路', moods: [' ', ...'abcdefghi'], lyrics: '[Verse]\n夜色' });
    await button('创作封面').click();
    await button(/新建封面/).click();
    const studio = '/cover-studio?type=song&id=own&saved=1';
    await expect.element(page.getByTestId('path')).toHaveTextContent(studio);
    // The genre is an empty string because the song has none.
    const subject = { name: '夜路', lyrics: '夜色', genre: '', moods: [...'abcdefgh'] };
    expect(readCoverSubject(studio)).toEqual(subject);
    expect(readCoverSubject(otherStudio)).toEqual({ name: '海边', ...other });
  });

  test('publishes with a tidied introduction, and keeps it when that is refused', async () => {
    // Only the first call rejects; later ones return undefined, which counts as success.
    const onPublish = vi.fn().mockRejectedValueOnce(new Error('介绍包含敏感词'));
    // The cover is required here, since without one the button shows a tip instead of the
    // introduction dialog.
    showSong({}, { onPublish, coverImage: `${world.origin}/media/covers/sea-1.png` });
    await button('发布作品').click();
    await page.getByRole('textbox').fill(' 写给\n\n夜晚 ');
    await button('确认发布').click();
    await expect.element(page.getByRole('alert')).toHaveTextContent('介绍包含敏感词');
    // Pressed without filling in the text again, so the second call can only carry the
    // introduction that was kept.
    await button('确认发布').click();
    await expect.element(page.getByRole('textbox')).not.toBeInTheDocument();
    expect(onPublish.mock.calls).toEqual([['写给 夜晚'], ['写给 夜晚']]);
  });
});

describe('the playlist sheet', () => {
  // Takes the first playlist of the featured chart, in the form in which the sheet receives a
  // published playlist.
  async function featured() {
    const chart = await fetchChartPlacement('music', 'featured_playlists');
    return { kind: 'published', summary: chart!.items[0] as unknown as PlaylistSummary } as const;
  }

  test("plays all songs, and keeps the player's favourite queue in sync", async () => {
    const source = await featured();
    const { id, songs } = await getPublishedPlaylist(source.summary.id);
    // Compares only the library ids, in order, so the other fields of a track can change without
    // breaking the test.
    const tracks = songs.map((song) => expect.objectContaining({ libraryId: song.music_id }));
    const player = show(<PlaylistDetailSheet source={source} onClose={onClose} />);
    await button(/一键播放/).click();
    expect(player.playPlaylist).toHaveBeenCalledWith(expect.objectContaining({ id, tracks }), 0);

    // The request arrives and only its answer is lost: the next press must not remove the favourite again.
    const favorite = { method: 'POST', path: `/api/playlist-library/${id}/favorite` };
    // The server carries out the request, but the sheet sees a failure and keeps its "收藏/推荐"
    // label.
    await world.addFault({ ...favorite, cut: 'answer', times: 1 });
    await button(/收藏\/推荐/).click();
    // Asks for a favourite once more. Had the request flipped the stored state, this press would
    // have removed it, and the "已收藏" button below would not appear.
    await button(/收藏\/推荐/).click();
    await button(/已收藏/).click();
    // Polled because the queue is removed only after the server's answer.
    await expect.poll(() => player.removeQueue).toHaveBeenCalledWith(id);
    expect(player.upsertQueue).toHaveBeenCalledWith(
      expect.objectContaining({ id, kind: 'favorite', tracks }),
    );
  });

  test('fills a heart at once, and empties it again when the like fails', async () => {
    // A placeholder until the like is requested; from then on, calling it settles that request.
    let answer = (_saved: boolean) => {};
    const showToast = vi.fn();
    const likes = {
      likedIds: new Set<string>(),
      // Stays pending until the test answers, so the filled heart can be checked before the result
      // is known.
      onToggleLike: () =>
        new Promise<boolean>((resolve) => {
          answer = resolve;
        }),
    };
    show(
      <PlaylistDetailSheet source={await featured()} onClose={onClose} showToast={showToast} {...likes} />,
    );
    await button('喜欢').first().click();
    await expect.element(button('取消喜欢')).toBeInTheDocument();
    // Resolving to false counts as a failure, just as a rejection does.
    answer(false);
    await expect.element(button('取消喜欢')).not.toBeInTheDocument();
    expect(showToast).toHaveBeenCalledWith('操作失败');
  });

  test('renders only the visible ones of thousands of songs, and moves with the Tab key', async () => {
    const source = await featured();
    // The numbers start at 1, so the last song is "歌 3000".
    const songs = Array.from({ length: 3000 }, (_, index) => ({
      music_id: `s${index + 1}`,
      title: `歌 ${index + 1}`,
      audio_url: 'https://audio.invalid/1',
    }));
    const body = { ok: true, data: { ...source.summary, songs } };
    // Replaces the server's answer with the long list, so no such playlist has to exist.
    await world.addFault({
      method: 'GET',
      path: `/api/playlist-library/${source.summary.id}`,
      status: 200,
      body,
    });
    show(<PlaylistDetailSheet source={source} onClose={onClose} />);
    // The space after the number keeps "歌 1" from also matching "歌 10" or "歌 11".
    const row = (number: number) => button(new RegExp(`歌 ${number} `));
    await expect.element(row(1)).toBeInTheDocument();
    // The limit leaves room for rows rendered just outside the visible part.
    expect(document.querySelectorAll('.playlist-song').length).toBeLessThan(40);

    row(1).element().focus();
    const buttonsPerRow = 3;
    // With three tab stops in a row, 60 presses lead from the first button of row 1 to the first
    // button of row 21.
    for (let presses = 0; presses < 20 * buttonsPerRow; presses++) await userEvent.tab();
    expect(document.activeElement).toBe(row(21).element());

    // The browser clamps the value to the largest possible offset, so this jumps to the end of the
    // list.
    document.querySelector('.music-detail-drawer-content')!.scrollTop = 1e6;
    // A ratio of 1 requires the last row to be visible in full, not cut off at the edge.
    await expect.element(row(3000)).toBeInViewport({ ratio: 1 });
  });

  test('says why the songs are missing', async () => {
    const source = await featured();
    // The detail text in the answer is what the alert must show.
    await world.addFault({
      method: 'GET',
      path: '/api/playlist-library/',
      status: 404,
      body: { detail: '已下架' },
    });
    show(<PlaylistDetailSheet source={source} onClose={onClose} />);
    await expect.element(page.getByRole('alert')).toHaveTextContent('已下架');
    await expect.element(button(/一键播放/)).toBeDisabled();
  });

  test('shortens large counts', () => {
    // Thousands are rounded to whole numbers, so 1500 gives "2k". 999,999 is below a million and
    // so stays in thousands as "1000k", while millions keep one decimal.
    expect([999, 1500, 999_999, 2_345_678].map(formatFavoriteCount)).toEqual(['999', '2k', '1000k', '2.3M']);
  });
});
