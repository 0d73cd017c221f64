import type { CutList } from '../media/clips/cuts';
import { type Framing, writeShot } from '../media/painting/shots';
import { clipPosterUrl, clipUrl, imageUrl } from '../media/urls';
import { people } from './people';
import type { Seed } from './seed';

type Work = [
  type: 'image' | 'mv',
  /** The scenes of its images or its video. */
  scenes: string,
  title: string,
  description: string,
  owner: number,
  prompt: string,
];

const works: Work[] = [
  [
    'image',
    'lighthouse-dawn-watercolour bird-sea-frost-watercolour boat-dawn-watercolour',
    '雾里的灯塔',
    '等船的人，先等到了光。',
    8,
    '海雾中的灯塔，水彩，冷暖对比',
  ],
  [
    'image',
    'rocket-violet-print astronaut-dusk',
    '第七颗卫星',
    '每晚它都从窗边经过。',
    1,
    '紫色行星与卫星，复古科幻海报',
  ],
  ['image', 'boat-spring', '纸船港', '船折好了，远方还没想好。', 2, '清晨安静的港湾，纸船，柔光'],
  [
    'image',
    'deer-mountains-dusk balloon-mountains-dusk person-mountains-violet',
    '山的背面',
    '太阳落下以后，轮廓才开始说话。',
    3,
    '层叠远山，落日余晖，极简',
  ],
  [
    'image',
    'carriage-night person-platform-violet',
    '地铁里的银河',
    '末班车坐着一整条银河。',
    4,
    '地铁车厢里的星空，长曝光',
  ],
  [
    'image',
    'pane-neon',
    'Rain, in colour',
    'Recorded with my eyes closed.',
    5,
    'abstract rain, saturated gradients',
  ],
  [
    'image',
    'bicycle-meadow-autumn-film car-mountains-day-film camera-cream-film',
    '旧胶卷',
    '洗出来的不是照片，是那个下午。',
    6,
    '过期胶片质感的山谷',
  ],
  [
    'image',
    'lantern-canal-night drums-dusk',
    '鼓点落在水面',
    '一圈，一圈，又一圈。',
    7,
    '水面涟漪，俯视，金色光点',
  ],
  [
    'image',
    'person-meadow-night-fireflies',
    '小满夜空图',
    '这是你出生那晚的天空。',
    8,
    '星图，夏夜，深蓝与金',
  ],
  [
    'image',
    'guitarist-sea-dusk waves-dusk guitar-autumn',
    '两个和弦',
    '一个是海，另一个不是。',
    9,
    '两道横向的色块，黄昏的海',
  ],
  ['mv', 'sea-night', '夜航', '片长三十秒，写了三个月。', 0, '夜航船，镜头缓慢推进'],
  ['mv', 'street-neon-rain', '霓虹潮汐', '城市涨潮的时候。', 1, '霓虹倒影，潮水，慢镜头'],
  ['mv', 'platform-autumn', 'Slow trains', 'A film for one window seat.', 5, 'train window, passing fields'],
  ['mv', 'tree-spring-petals', '慢镜头里的春天', '花开要看三遍。', 6, '花朵绽放，延时摄影'],
];

const IMAGE_RATIOS = ['3:4', '4:3'];
const FRAMINGS: Framing[] = ['wide', 'medium', 'full', 'close'];
const SHOT_SECONDS = 6;
const MV_SECONDS = FRAMINGS.length * SHOT_SECONDS;

/** One person in one place, from different distances. */
const filmed = (scene: string, lead: string): CutList =>
  FRAMINGS.map((framing) => [
    imageUrl(`${scene}--${writeShot({ framing, leads: [lead] })}`, '16:9'),
    SHOT_SECONDS,
  ]);

export const seedWorks: Seed = async (rows) => {
  // Every song of the library is also on its publisher's page.
  await rows.query(
    `insert into profile_works (owner_id, work_type, title, description, media_url, cover_url, source_table,
        source_id, metadata, created_at)
      select publisher_id, 'music', title, coalesce(description, ''), audio_url, cover_image_url, 'music_library',
        id::text, jsonb_build_object('library_id', id, 'music_library_id', id, 'genre', genre, 'moods', moods,
          'grooves', grooves, 'bpm', bpm, 'scale', scale, 'time_sig', time_sig, 'lyrics', lyrics,
          'duration_ms', duration_ms, 'ai_content_kind', ai_content_kind),
        published_at
      from music_library`,
  );
  for (const [index, [type, scenes, title, description, owner, prompt]] of works.entries()) {
    const ratio = IMAGE_RATIOS[index % IMAGE_RATIOS.length]!;
    const images = scenes
      .split(' ')
      .map((scene) => ({ image_url: imageUrl(`${scene}-${index + 1}`, ratio) }));
    const seed = `work-${index + 1}`;
    const cuts = filmed(`${scenes}-${index + 1}`, people[owner]!.avatar);
    const cover = type === 'mv' ? clipPosterUrl(seed, '16:9', cuts) : images[0]!.image_url;
    const video = clipUrl(seed, MV_SECONDS, '16:9', cuts);
    const metadata = {
      prompt,
      prompt_public: index % 3 !== 2,
      ai_content_kind: 'generated',
      view_count: 40 + ((index * 379) % 1500),
      ...(type === 'mv'
        ? { video_url: video, poster_url: cover, aspect_ratio: '16:9', duration_seconds: MV_SECONDS }
        : { images, aspect_ratio: ratio }),
    };
    await rows.query(
      `insert into profile_works (owner_id, work_type, title, description, media_url, cover_url, metadata, created_at)
        values ($1, $2, $3, $4, $5, $6, $7::jsonb, now() - $8 * interval '11 hours')`,
      [
        people[owner]!.id,
        type,
        title,
        description,
        type === 'mv' ? video : cover,
        cover,
        JSON.stringify(metadata),
        index,
      ],
    );
  }
  // The works differ widely in popularity.
  await rows.query(
    `insert into work_interactions (profile_id, interaction_type, target_type, target_id, created_at)
      select person.id::uuid, kind, target_type, target_id, greatest(created_at, now() - person.place * interval '5 hours')
      from (select *, row_number() over (order by created_at, title) as place from profile_works) as work
      cross join unnest($1::text[]) with ordinality as person (id, place)
      cross join unnest(array['like', 'collect']) as kind
      where person.id::uuid <> owner_id
        and (work.place * 7 + person.place * 3) % 10 < case kind when 'like' then work.place % 9 + 1 else 2 end`,
    [people.map(({ id }) => id)],
  );
};
