import { coverUrl } from '../media/urls';
import { upsertPlaylistWork } from '../records/playlistPublishing';
import { people } from './people';
import type { Seed } from './seed';

type Playlist = [
  name: string,
  scene: string,
  publisher: number,
  description: string,
  tags: string,
  ...songs: string[],
];

const playlists: Playlist[] = [
  [
    '城市睡着以后',
    'couple-street-night-rain',
    0,
    '写给还醒着的人：灯、风和一点点勇气。',
    '深夜,治愈',
    '凌晨三点的便利店',
    '地铁末班车',
    '把月亮借给你',
    '没寄出的信',
    '像素雨',
    '星河入梦',
  ],
  [
    '慢房间',
    'reader-room-cream',
    2,
    '门开着，音乐也开着。读书、做饭、什么都不做的时候听。',
    '慢,专注',
    '慢慢来',
    '田野尽头',
    '窗上的颜色',
    '两帧之间',
    '外婆的院子',
  ],
  [
    '一路向南',
    'car-mountains-dusk',
    4,
    '油箱半满，歌单全满。',
    '公路,夏天',
    '公路以南',
    '海岸线',
    '旧车站',
    '押韵的夏天',
    '海风信号',
    '霓虹潮汐',
    '明天见',
  ],
  [
    '失重练习',
    'headphones-record-violet',
    1,
    '关灯，戴上耳机，离开地面。',
    '太空,电子',
    '轨道之外',
    '引力练习',
    '双星',
    '回声测量',
    '零点零分',
  ],
  [
    '潮汐来信',
    'fish-underwater-day',
    5,
    '在水边录下的，和想带去水边听的。',
    '海,安静',
    '深海电台',
    'Blue Hour',
    '渡口',
    'Open on Rainy Days',
  ],
];

export const seedPlaylists: Seed = async (rows) => {
  for (const [index, [name, scene, publisher, description, tags, ...songs]] of playlists.entries()) {
    const list = await rows.one<{ id: string }>(
      `insert into playlist_library (publisher_id, name, description, cover_url, tags, is_featured, sort_weight,
          play_count, published_at, created_at)
        values ($1, $2, $3, $4, $5, true, $6, $7, now() - $8 * interval '2 days', now() - $8 * interval '2 days')
        returning id`,
      [
        people[publisher]!.id,
        name,
        description,
        coverUrl(`${scene}-playlist`),
        tags.split(','),
        playlists.length - index,
        (playlists.length - index) * 412,
        index + 1,
      ],
    );
    await rows.query(
      `insert into playlist_library_songs (playlist_id, music_id, place)
        select $1, song.id, wanted.place
        from unnest($2::text[]) with ordinality as wanted (title, place)
        join music_library song on song.title = wanted.title`,
      [list!.id, songs],
    );
    await upsertPlaylistWork(rows, list!.id);
  }
};
