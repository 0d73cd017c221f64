import { HttpError, type Queries, type RouteModule } from '../../contract';
import { findPlaylists } from '../../records/libraryPlaylists';
import { findSongs, songRow } from '../../records/librarySongs';
import { listPublicWorks } from '../../records/workRows';
import { requireProfile } from '../../requests';

const MAX_ITEMS = 100;
const WEEK_MS = 7 * 86_400_000;

interface Chart {
  /** Explains the ranking to users. */
  formula: string;
  items(rows: Queries, now: number, readerId: string): Promise<Record<string, unknown>[]>;
}

const songs = (formula: string, rest: string, params: (now: number) => unknown[] = () => []): Chart => ({
  formula,
  async items(rows, now, readerId) {
    const found = await findSongs(rows, readerId, `${rest} limit ${MAX_ITEMS}`, params(now));
    return found.map((song) => ({ item_type: 'song', ...songRow(song, now) }));
  },
});

const works = (type: string | null): Chart => ({
  formula: 'newest first',
  async items(rows, _, readerId) {
    const found = await listPublicWorks(rows, readerId, type);
    return found.map((work) => ({ item_type: 'profile_work', ...work }));
  },
});

const placements: Record<string, Record<string, Chart>> = {
  music: {
    hot_tracks: songs(
      'plays, those of the first days counting most',
      'order by song.play_count / (2 + extract(epoch from now() - song.published_at) / 86400) desc, song.id',
    ),
    weekly_tracks: songs(
      'plays of the songs of this week',
      'where song.published_at > $2 order by song.play_count desc, song.id',
      (now) => [new Date(now - WEEK_MS)],
    ),
    overall_tracks: songs('plays', 'order by song.play_count desc, song.id'),
    featured_playlists: {
      formula: 'chosen by hand',
      async items(rows, _, readerId) {
        const found = await findPlaylists(
          rows,
          readerId,
          'where list.is_featured order by list.sort_weight desc, list.id',
        );
        return found.map((list) => ({ item_type: 'playlist', ...list }));
      },
    },
  },
  inspiration: {
    square_feed: works(null),
    music_feed: works('music'),
    mv_feed: works('mv'),
    image_feed: works('image'),
  },
};

export const musicCharts: RouteModule = (routes, { db }) => {
  routes.get('/api/music-charts/placement/:placement/:chart', async (c) => {
    const { profileId } = requireProfile(c);
    const { placement, chart } = c.req.param();
    const charts = Object.hasOwn(placements, placement) ? placements[placement]! : {};
    const found = Object.hasOwn(charts, chart) ? charts[chart] : undefined;
    if (!found) throw new HttpError(404, '榜单不存在');
    const items = await found.items(db, c.get('now'), profileId);
    return c.json({ ok: true, placement, chart, formula: found.formula, items, total: items.length });
  });
};
