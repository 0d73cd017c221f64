import { z } from 'zod';
import {
  SIMPLE_MV_ACTION_KEY,
  SIMPLE_MV_LAYOUTS,
  SIMPLE_MV_RATIOS,
  SIMPLE_MV_TITLE_MAX_LENGTH,
} from '@/services/mv/model/lyricsVideo';
import type { MvSubtitle } from '@/services/mv/model/timeline/subtitles';
import { HttpError, type RouteModule } from '../../contract';
import { field, readBody, readQuery } from '../../input';
import type { Montage } from '../../media/clips/montage';
import { clipPosterUrl } from '../../media/urls';
import { addFilm, slideshow, subtitlesOf } from '../../records/films';
import { requireGridUnits, spendPoints } from '../../records/points';
import { ownProviderAudio } from '../../records/providerAudio';
import { requireOwnedRow } from '../../records/requireOwnedRow';
import { lyricsAt } from '../../records/songLyrics';
import { addVaultMv, listedMv, MV_GRID_UNITS, type VaultMv } from '../../records/vaultMvs';
import { ownVideoAsset } from '../../records/videoAssets';
import { requireProfile } from '../../requests';

interface LyricsVideoInput {
  title: string;
  metadata: Record<string, unknown>;
  film: Montage;
}

/** How the lyrics look in each layout. */
const LAYOUTS: Record<(typeof SIMPLE_MV_LAYOUTS)[number], Partial<MvSubtitle>> = {
  layout_1: {},
  layout_2: { position_y: 50, font_size: 7 },
  layout_3: { position_y: 16 },
  layout_4: { style: 'boxed', position_y: 80 },
  layout_5: { style: 'outline', position_y: 50, font_size: 9 },
  layout_6: { font_family: 'serif', position_y: 68, font_size: 6 },
  layout_7: { font_family: 'calligraphy', position_y: 32, font_size: 8 },
};

const optionalText = field.text(500).default('');

export const lyricsVideos: RouteModule = (routes, { db, jobs }) => {
  const render = jobs.kind<LyricsVideoInput, { url: string; vault_item_id: string }>('lyrics-video', {
    seconds: 5,
    async finish(rows, { id, user_id, due_at, input: { title, metadata, film } }) {
      if (title.includes('#fail')) throw new HttpError(502, '歌词视频生成失败');
      const url = await addFilm(rows, user_id, film);
      const posterUrl = clipPosterUrl(id, film.ratio, film.cuts.slideshow);
      const item = await addVaultMv(
        rows,
        user_id,
        { category: 'mv_works', title, videoUrl: url, posterUrl, metadata },
        due_at.getTime(),
      );
      return { url, vault_item_id: item.id };
    },
  });

  routes.post('/api/mureka/generate/lyrics-video', async (c) => {
    const owner = requireProfile(c);
    const { title, upload_audio_id, background_id, client_request_id, ...facts } = await readBody(c, {
      title: field.requiredText('标题', SIMPLE_MV_TITLE_MAX_LENGTH),
      upload_audio_id: field.key,
      background_id: field.key,
      client_request_id: field.key.nullish(),
      aspect_ratio: z.enum(SIMPLE_MV_RATIOS),
      layout: z.enum(SIMPLE_MV_LAYOUTS),
      source_audio_title: optionalText,
      source_audio_vault_item_id: optionalText,
      source_background_title: optionalText,
      source_background_vault_item_id: optionalText,
    });
    const audio = await ownProviderAudio(db, owner, upload_audio_id);
    const background = await ownVideoAsset(db, owner, background_id, 'image');
    const seconds = audio.duration_ms / 1000;
    const lyrics = await lyricsAt(db, owner.profileId, audio.url, audio.duration_ms);
    const film = {
      ratio: facts.aspect_ratio,
      seconds,
      ...slideshow([background.url], seconds),
      subtitles: subtitlesOf(lyrics, seconds, LAYOUTS[facts.layout]),
      songUrl: audio.url,
    };
    const metadata = {
      ...facts,
      mv_asset_type: 'lyrics_video',
      mv_module: 'simple_lyrics_video',
      duration_seconds: seconds,
    };
    const job = await render(
      c,
      { title, metadata, film },
      {
        requestId: client_request_id,
        async charge(rows) {
          await requireGridUnits(rows, owner.profileId, MV_GRID_UNITS.mv_works, c.get('now'));
          return spendPoints(rows, owner.profileId, SIMPLE_MV_ACTION_KEY, 1, c.get('now'));
        },
      },
    );
    return c.json({ ok: true, ...(await jobs.resultOf(c, job)) });
  });

  routes.get('/api/mureka/lyrics-videos', async (c) => {
    const owner = requireProfile(c);
    const { item_id } = readQuery(c, { item_id: field.key });
    const item = await requireOwnedRow<VaultMv>(db, 'mv_vault_items', owner, item_id, 'MV不存在');
    return c.json({ ok: true, items: [listedMv(item)] });
  });
};
