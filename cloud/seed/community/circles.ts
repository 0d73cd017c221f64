/** People are referred to by their index in `people`. */
export interface SeedCircle {
  name: string;
  category: string;
  slogan: string;
  description: string;
  announcement?: string;
  tags: string[];
  /** The scene on its avatar and on its cover. */
  image?: string;
  cover?: string;
  daysOld: number;
  /** The first one is the pathfinder. */
  members: [number, ...number[]];
}

export const circles = {
  night: {
    name: '夜航写歌会',
    category: 'circle-music',
    slogan: '把白天没说完的话，唱给夜晚听',
    description: '一群习惯在深夜写歌的人。我们交换小样、互改歌词，每个月一起完成一首歌。不比技巧，只比诚实。',
    announcement: '本月主题是「末班车」。周日晚十点前交一段三十秒的小样，哼唱也算。',
    tags: ['写歌', '小样互听', '深夜'],
    image: 'microphone-neon',
    cover: 'rooftop-night',
    daysOld: 23,
    members: [0, 1, 4, 7, 9, 2],
  },
  slow: {
    name: '慢呼吸',
    category: 'circle-mind',
    slogan: '每天十分钟，什么也不做',
    description: '给停不下来的人留的一小块空地。清晨一起静坐，晚上写一句今天注意到的事。',
    announcement: '二十一天静坐进行到第二周。漏了一天没关系，回来就好。',
    tags: ['冥想', '觉察', '早起'],
    image: 'flowers-cream',
    cover: 'canal-dawn',
    daysOld: 58,
    members: [2, 3, 6, 8, 5],
  },
  stars: {
    name: '星图茶话会',
    category: 'circle-stars',
    slogan: '不算命，只是借星星聊聊自己',
    description: '从星座、八字和人格类型出发，聊我们如何成为现在的样子。欢迎好奇，也欢迎怀疑。',
    tags: ['星座', '八字', 'MBTI'],
    image: 'mug-candle-violet',
    daysOld: 96,
    members: [8, 4, 0, 3],
  },
  lens: {
    name: '一日一帧',
    category: 'circle-arts',
    slogan: '今天的光，只来这一次',
    description: '每天一张照片或一段五秒的影像，配一句话。年底我们把它们剪成一支片子。',
    tags: ['摄影', 'MV', '日更'],
    image: 'camera-dusk',
    cover: 'bicycle-sea-dusk',
    daysOld: 141,
    members: [6, 5, 8, 9, 0, 1, 2],
  },
  field: {
    name: 'Field Notes',
    category: 'circle-music',
    slogan: 'Press record, then listen.',
    description:
      'We swap recordings of rain, markets and night trains, and turn them into music. Any phone will do.',
    tags: ['Field recording', 'Ambient'],
    daysOld: 187,
    members: [5, 2, 1],
  },
} satisfies Record<string, SeedCircle>;
