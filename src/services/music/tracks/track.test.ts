/*
 * Checks a track's way through the player: brought into form, merged with rows and partial tracks,
 * compared, matched by id, and handed to the native player. Many cases spread a few changes over
 * one shared normalised track, so only the fields they name matter. The clock is frozen around
 * each test, because whether a URL is about to run out depends on the current time.
 */
import { afterEach, beforeEach, expect, it, vi } from 'vitest';
import { toNativeTrack } from '@/player/engine/nativeTrack';
import { findTrackIndex, isSameTrack } from '@/player/model/identity';
import { hasLrcTimeTags, shouldReplaceLyrics } from '@/player/model/lyrics';
import { needsPlaybackResolve, needsTrackDetails, parsePlaybackExpiry } from '@/player/model/playbackNeeds';
import { mergeTracks, mergeTrackWithLibraryRow, tracksDiffer } from './mergeTrack';
import { normalizeTrack } from './normalizeTrack';
import { trackFromChartItem, trackFromFavoriteSong, trackFromPlaylistSong } from './songRows';

/**
 * Date.UTC counts months from 0. The ISO string in the expiry table below names the same instant.
 */
const now = Date.UTC(2026, 0, 2);
beforeEach(() => void vi.useFakeTimers({ now }));
afterEach(() => void vi.useRealTimers());

const track = normalizeTrack({ id: 'a', title: 'A', audioUrl: 'https://a/1.mp3' });

// Zero and missing differ: a skip length of 0 is kept, while '' counts as not stored and gives way
// to 5. Values of the wrong type are dropped instead of converted, so moods of 'calm' become an
// empty list, and an edit count of 2.9 is cut down to 2.
it.each([
  [{ aiFileMarked: true }, { aiSkipTailSeconds: 5 }],
  [{ aiFileMarked: true, aiSkipTailSeconds: 0 }, { aiSkipTailSeconds: 0 }],
  [{ aiFileMarked: true, aiSkipTailSeconds: '' }, { aiSkipTailSeconds: 5 }],
  [{ aiFileMarked: 'yes' }, { aiFileMarked: undefined, aiSkipTailSeconds: undefined }],
  [{ coverThumbnail: null }, { coverThumbnail: null }],
  [{ coverThumbnail: ' ' }, { coverThumbnail: undefined }],
  [{ audioUrls: ['x', ' ', 3] }, { audioUrls: ['x'] }],
  [
    { moods: 'calm', lyrics: 7 },
    { moods: [], lyrics: '' },
  ],
  [
    { bpm: ' 96 BPM ', introEditCount: 2.9 },
    { bpm: '96 BPM', introEditCount: 2 },
  ],
  [
    { bpm: 0, introEditCount: -1 },
    { bpm: undefined, introEditCount: undefined },
  ],
])('brings %j into form', (fields, expected) => {
  expect(normalizeTrack({ ...track, ...fields })).toMatchObject(expected);
});

it('replaces a URL only by one of the same song', () => {
  // Builds a track from the shared one plus `own`, merges a row that offers a second URL, and
  // returns the URL that remains.
  const merged = (row: object, takeAudio = true, own: object = {}) =>
    mergeTrackWithLibraryRow({ ...track, ...own }, { audio_url: 'https://b/2.mp3', ...row }, takeAudio)
      .audioUrl;
  const old = track.audioUrl;
  expect(merged({ id: 'a' })).toBe('https://b/2.mp3');
  expect(merged({ vault_item_id: 'v' }, true, { vaultItemId: 'v' })).toBe('https://b/2.mp3');
  expect(merged({ id: 'other' })).toBe(old);
  // A row without any id doesn't prove that it is the same song, so the track's own URL stays.
  expect(merged({})).toBe(old);
  // With no URL of its own, the track takes the row's even under a different id.
  expect(merged({ id: 'other' }, true, { audioUrl: '' })).toBe('https://b/2.mp3');
  expect(merged({ id: 'a' }, false)).toBe(old);
});

it("prefers the row's value for some fields, and uses the others only where the track has none", () => {
  const merged = mergeTrackWithLibraryRow(
    { ...track, genre: 'Folk', description: 'mine', coverThumbnail: null, lyrics: 'plain' },
    {
      id: 'lib',
      genre: 'Pop',
      moods: ['Epic'],
      duration_ms: 1000,
      description: 'row',
      cover_image_url: 'https://c/big.png',
      profile_work_resolved: true,
      lyrics: '[00:01.00]timed',
    },
  );
  // Genre and description stay because the track has them, while its empty moods count as none and
  // are filled. Timed lyrics displace plain ones. The style source describes the row, so its genre
  // is 'Pop' although the track's stays 'Folk'.
  expect(merged).toMatchObject({
    libraryId: 'lib',
    genre: 'Folk',
    moods: ['Epic'],
    durationMs: 1000,
    description: 'mine',
    coverImage: expect.stringContaining('big.png'),
    coverThumbnail: null,
    shareable: false,
    lyrics: '[00:01.00]timed',
    styleSource: { genre: 'Pop', moods: ['Epic'] },
  });
  // An answer that contains only a URL doesn't mean that the song has no style.
  expect(mergeTrackWithLibraryRow(track, { id: 'a', audio_url: 'x' }).styleSource).toBeUndefined();
});

it('merges a partial track, and tells whether that changed anything', () => {
  const full = mergeTracks(
    track,
    { title: ' ', genre: 'Pop', audioUrl: 'https://a/2.mp3', coverThumbnail: null },
    false,
  );
  // A blank title doesn't overwrite 'A', and the false passed above keeps the old URL. A null
  // thumbnail is a value of its own and is carried over.
  expect(full).toMatchObject({ title: 'A', genre: 'Pop', audioUrl: track.audioUrl, coverThumbnail: null });
  expect(tracksDiffer(track, full)).toBe(true);
  // An undefined field in the second track is no difference, although the first one has a genre.
  expect(tracksDiffer(full, { ...full, genre: undefined })).toBe(false);
  expect(tracksDiffer(full, { ...full, aiSkipTailSeconds: 5 })).toBe(true);
  // Merging in the mark alone also brings the default skip length.
  expect(mergeTracks(full, { aiFileMarked: true }).aiSkipTailSeconds).toBe(5);
});

// Lyrics only move up: from empty to some text, and from plain to timed. Blank text never counts
// as lyrics, and existing timed lyrics aren't exchanged for other timed ones. A time tag may
// follow a space and have a one-digit minute.
it.each([
  ['', '  ', false],
  ['', 'plain', true],
  ['plain', 'other', false],
  ['plain', ' [1:02]timed', true],
  ['[00:01.00]timed', '[00:02.00]other', false],
])('lyrics %j give way to %j: %s', (current, incoming, replaced) => {
  expect(shouldReplaceLyrics(current, incoming)).toBe(replaced);
  // A section heading in square brackets isn't a time tag.
  expect(hasLrcTimeTags('[Verse]\nwords')).toBe(false);
});

// Numbers may be in seconds or milliseconds: 1_700_000_000 is multiplied by 1000, while
// 1_700_000_000_123 is already in milliseconds. 0 is a real expiry, unlike null or unreadable
// text, which give undefined.
it.each([
  [1_700_000_000, 1_700_000_000_000],
  ['1700000000', 1_700_000_000_000],
  [1_700_000_000_123, 1_700_000_000_123],
  ['2026-01-02T00:00:00Z', now],
  [0, 0],
  ['soon', undefined],
  [null, undefined],
])('reads the expiry %j', (value, expected) => {
  expect(parsePlaybackExpiry(value)).toBe(expected);
});

it('asks the server for a URL that is missing, unmarked or about to run out', () => {
  // A library song whose AI mark and skip length are both known, so that the expiry decides the
  // cases built from it.
  const known = { ...track, libraryId: 'l', aiFileMarked: false, aiSkipTailSeconds: 0 };
  const expiresIn = (ms: number) => ({ ...known, audioUrlExpiresAt: new Date(now + ms).toISOString() });
  // Without a library or vault id, a track that has a URL is played as it is.
  expect(needsPlaybackResolve(track)).toBe(false);
  expect(needsPlaybackResolve({ ...track, audioUrl: '' })).toBe(true);
  expect(needsPlaybackResolve({ ...track, vaultItemId: 'v' })).toBe(true);
  // A library song's URL without an expiry can't be relied on, so it is asked for again.
  expect(needsPlaybackResolve(known)).toBe(true);
  expect(needsPlaybackResolve(expiresIn(60_000))).toBe(true);
  expect(needsPlaybackResolve(expiresIn(120_000))).toBe(false);
  // 120 seconds are enough in the normal case, but not when the second argument is true.
  expect(needsPlaybackResolve(expiresIn(120_000), true)).toBe(true);
  expect(needsTrackDetails(track)).toBe(true);
});

it('knows a song by any of its ids', () => {
  // Ids are trimmed and compared across fields: ' x ' matches the other song's libraryId.
  expect(isSameTrack({ id: ' x ' }, { id: 'y', libraryId: 'x' })).toBe(true);
  expect(isSameTrack({ id: 'x' }, { id: 'y' })).toBe(false);
  // Two empty ids don't make two songs the same.
  expect(isSameTrack({ id: '' }, { id: '' })).toBe(false);
  const tracks = [{ id: 'a' }, { id: 'b', vaultItemId: 'v' }];
  // The third argument is an index to fall back on when the id isn't found. Index 1 exists in this
  // list of two; 2 is out of range and gives -1.
  expect([
    findTrackIndex(tracks, 'v'),
    findTrackIndex(tracks, 'z', 1),
    findTrackIndex(tracks, 'z', 2),
  ]).toEqual([1, 1, -1]);
});

it('reads the songs of playlists, favourites and charts', () => {
  const song = {
    title: 'S',
    audio_url: 'https://a/s.mp3',
    cover_thumbnail: 'https://a/s.png',
    genre: 'Pop',
    is_instrumental: true,
    style_preset: { vocal_type: 'female' },
  };
  // The row has no cover_image, so the thumbnail serves as the cover too.
  expect(trackFromPlaylistSong({ ...song, vault_item_id: 'v', library_id: 'l' })).toMatchObject({
    id: 'v',
    vaultItemId: 'v',
    libraryId: 'l',
    coverImage: expect.stringContaining('s.png'),
    isInstrumental: true,
    status: 'saved',
    styleSource: { genre: 'Pop', vocalType: 'female' },
  });
  expect(trackFromFavoriteSong({ ...song, music_id: 'm' })).toMatchObject({ id: 'm', libraryId: 'm' });
  // Charts keep their covers in other columns, so cover_thumbnail is ignored here and the cover
  // stays undefined.
  expect(trackFromChartItem({ ...song, id: 'c' })).toMatchObject({
    id: 'c',
    libraryId: 'c',
    coverImage: undefined,
  });
});

it('hands songs to the native player', () => {
  const cover = { coverImage: 'https://c/1.png', coverThumbnail: 'https://c/1.png' };
  // The skip length is deliberately undefined here: the mark alone must still give the native
  // player 5 seconds.
  expect(
    toNativeTrack({ ...track, ...cover, aiFileMarked: true, aiSkipTailSeconds: undefined }),
  ).toMatchObject({
    aiSkipTailSeconds: 5,
    artworkUrl: cover.coverImage,
    artworkFallbackUrl: undefined,
  });
  const small = { ...cover, coverThumbnail: 'https://c/s.png' };
  // A fallback is passed only if it differs from the main artwork: with two equal URLs above there
  // was none, with a separate thumbnail it is the full cover.
  expect(toNativeTrack({ ...track, ...small }).artworkFallbackUrl).toBe(cover.coverImage);
});
