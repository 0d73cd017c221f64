import { adImageUrl } from '../media/urls';
import type { Seed } from './seed';

/** A slide without a component shows the image that its id names. */
type Ad = [id: string, title: string, link: string, component?: string];

const feeds: Record<string, Ad[]> = {
  'discover-carousel': [
    ['journey', '音乐之旅', '/music-journey', 'music_journey'],
    ['invitation', '邀请奖励', '/task-center', 'invitation_reward'],
    ['charts', '本周热门单曲', '/music-mv'],
    ['cooperation', '与 VESARO 一起创作', 'https://www.vesaro.invalid/cooperation'],
  ],
  'inspiration-carousel': [
    ['studio', '写一首自己的歌', '/music-studio'],
    ['music-video', '让音乐被看见', '/ai-mv-video'],
    ['album', '做一张专属专辑', '/music-journey'],
  ],
};

export const seedAds: Seed = async (rows) => {
  for (const [feed, ads] of Object.entries(feeds)) {
    for (const [order, [id, title, link, component = '']] of ads.entries()) {
      const linkType = link.startsWith('/') ? 'internal' : 'external';
      await rows.query(
        `insert into platform_ads (id, feed, title, image_url, link_url, link_type, sort_order, component_key)
          values ($1, $2, $3, $4, $5, $6, $7, $8)`,
        [id, feed, title, component ? '' : adImageUrl(id), link, linkType, order, component],
      );
    }
  }
};
