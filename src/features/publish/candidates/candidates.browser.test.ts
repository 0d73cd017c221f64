/*
 * Checks how raw vault records become candidates, and how the catalog reads page after page to
 * find a source. The builder cases start from a song or an MV that can be published and change
 * only the fields that matter. The catalog cases share three prepared pages, and `catalog.pages`
 * then shows how far the reading went.
 */
import { describe, expect, it } from 'vitest';
import type { JsonRecord } from '@/lib/values';
import type { CandidateLists } from '@/services/works/publishing';
import { toImageCandidate, toMusicCandidate, toMvCandidate, toPlaylistCandidate } from './builders';
import { loadCatalog } from './catalog';
import { imageOrientation } from './display';
import { toPublishTrack } from './toPublishTrack';

const NONE = { music: false, playlist: false, image: false, mv: false };
const lists = (given: Partial<CandidateLists>): CandidateLists => ({
  music: [],
  playlist: [],
  image: [],
  mv: [],
  hasMore: NONE,
  failed: NONE,
  ...given,
});

/**
 * The given metadata is spread last and can override each default. The defaults alone meet all
 * conditions for a song.
 */
const song = (metadata: JsonRecord = {}, id = 'song') => ({
  id,
  metadata: { status: 'saved', oss_key: 'key', audio_url: 'a.mp3', cover_image: 'c.png', ...metadata },
});
const mv = (metadata: JsonRecord) => ({
  id: 'mv',
  image_url: 'background.png',
  metadata: {
    status: 'saved',
    video_url: 'v.mp4',
    vault_category: 'mv_works',
    mv_asset_type: 'final_mv_video',
    ...metadata,
  },
});

describe('candidates', () => {
  // Some cases break two rules to pin the precedence: the stem group is also unsaved, and the
  // empty playlist is also not eligible.
  it.each([
    ['', toMusicCandidate(song())],
    ['disabled.music_stem_group', toMusicCandidate(song({ type: 'stem_group', status: 'pending' }))],
    ['disabled.published', toMusicCandidate(song({ library_id: 'x', published: false }))],
    ['disabled.music_audio_lab', toMusicCandidate(song({ mvsep_hash: 'h' }))],
    ['disabled.music_audio_missing', toMusicCandidate(song({ audio_url: ' ' }))],
    ['disabled.music_cover_missing', toMusicCandidate(song({ cover_image: 'AUDIO-LAB' }))],
    ['', toMusicCandidate(song({ cover_image: 'AUDIO-LAB', source_song: { cover_image: 's.png' } }))],
    ['disabled.playlist_empty', toPlaylistCandidate({ publish_eligible: false })],
    ['disabled.playlist_song_not_approved', toPlaylistCandidate({ song_count: 2, publish_eligible: false })],
    ['disabled.image_missing', toImageCandidate({ metadata: { status: 'saved' } })],
    ['', toMvCandidate(mv({}))],
    ['disabled.mv_type_unsupported', toMvCandidate(mv({ publish_candidate_category: 'mv_materials' }))],
  ])('%#: gives the first reason that applies, "%s"', (reason, candidate) => {
    expect([candidate.disabledReasonKey, candidate.selectable]).toEqual([reason, !reason]);
  });

  it("never shows a lyrics video's background as its cover", () => {
    expect(toMvCandidate(mv({})).coverUrl).toBe('background.png');
    // A `cover_url` is given as well, to show that neither image is used for a lyrics video.
    expect(toMvCandidate(mv({ mv_asset_type: 'lyrics_video', cover_url: 'c.png' })).coverUrl).toBe('');
  });

  it('uses the size in pixels for an image that is declared as square', () => {
    const image = toImageCandidate({ metadata: { aspect_ratio: '1:1', width: 600, height: 900 } });
    expect(imageOrientation(image)).toBe('portrait');
  });

  // '3:05' is 3 × 60 + 5 = 185 seconds, and '1:00:00' is 3600. A plain number counts as seconds,
  // and text that isn't a time gives 0.
  it.each([
    ['3:05', 185_000],
    ['1:00:00', 3_600_000],
    [200, 200_000],
    ['soon', 0],
  ])('reads the duration %s', (duration, durationMs) => {
    // The mood ends in a separator and a space, which must not add an empty mood.
    const track = toPublishTrack(toMusicCandidate(song({ duration, mood: '温暖、安静/ ' })));
    expect(track).toMatchObject({ durationMs, moods: ['温暖', '安静'] });
  });
});

describe('the catalog', () => {
  const more = { ...NONE, music: true };
  // Page 2 still announces more, and page 3 fails for music, so a search that gets that far has to
  // stop there.
  const pages = [
    lists({ music: [song({}, 'a')], hasMore: more }),
    lists({ music: [song({}, 'b'), song({ status: 'pending' }, 'unsaved')], hasMore: more }),
    lists({ failed: more }),
  ];
  // Pages count from 1. A fourth page would be undefined and make `loadCatalog` throw, so reading
  // too far fails the test.
  const loadPage = async (page: number) => pages[page - 1]!;

  it("reads pages until it finds the source, and lists it first if it can't be published", async () => {
    const { catalog, entry } = await loadCatalog(loadPage, { type: 'music', sourceId: 'unsaved' });
    // The list leaves out `unsaved`, which isn't selectable. The search finds it in the raw second
    // page, and `withCandidate` puts it in front.
    expect(catalog.candidates.map(({ id }) => id)).toEqual(['unsaved', 'b', 'a']);
    expect(entry?.source?.disabledReasonKey).toBe('disabled.not_saved');
  });

  it('reads no further page for a source that the caller knows', async () => {
    const source = toMusicCandidate(song({}, 'old'));
    const { catalog } = await loadCatalog(loadPage, { type: 'music', sourceId: 'old', source });
    expect([catalog.candidates.map(({ id }) => id), catalog.pages.music]).toEqual([['old', 'a'], 1]);
  });

  it('stops at a failed page and continues from there', async () => {
    const { catalog, entry } = await loadCatalog(loadPage, { type: 'music', sourceId: 'gone' });
    // Page 2 is the last one that succeeded, so the next attempt asks for page 3 again.
    // `isMissing` stays false because the source may be on the failed page.
    expect([catalog.pages.music, catalog.hasMore.music, entry?.isMissing]).toEqual([2, true, false]);
  });

  it('reads a first page that failed again', async () => {
    const { catalog } = await loadCatalog(async () => pages[2]!, {});
    // A failed first page counts as page 0 with more to come, so page 1 is next. Images didn't
    // fail and stand at 1.
    expect([catalog.pages, catalog.hasMore]).toMatchObject([{ music: 0, image: 1 }, more]);
  });

  it('searches only the first page without a type', async () => {
    // `b` is on page 2, but without a type there is no single list to read on in, so the search
    // ends without an entry.
    expect((await loadCatalog(loadPage, { sourceId: 'b' })).entry).toBeNull();
  });
});
