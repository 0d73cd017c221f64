import { LANGUAGES, type Language } from '../../../records/mv/branchRequests';

/* What the stand-in screenwriter draws on. */

/** A text in the order of `LANGUAGES`. */
export type Localized = readonly [string, string, string];

export const inLanguage = (language: Language) => (text: Localized) => text[LANGUAGES.indexOf(language)]!;

/** Each id is also the scene that stand-in images of the place show. */
export const PLACES = {
  city: {
    name: ['深夜的天台', '深夜的天台', 'Rooftop at Night'],
    look: [
      '高楼的窗一格一格亮着，湿润的空气把灯光晕开。',
      '高樓的窗一格一格亮著，濕潤的空氣把燈光暈開。',
      'Windows glow across the towers, their light softened by the damp air.',
    ],
  },
  sea: {
    name: ['潮水边', '潮水邊', 'The Tide Line'],
    look: [
      '海面铺着一条碎光，浪很慢，地平线空无一物。',
      '海面鋪著一條碎光，浪很慢，地平線空無一物。',
      'A path of broken light lies on slow waves, under an empty horizon.',
    ],
  },
  hills: {
    name: ['起雾的山脊', '起霧的山脊', 'The Misty Ridge'],
    look: [
      '山影一层比一层淡，一条小路消失在雾里。',
      '山影一層比一層淡，一條小路消失在霧裡。',
      'Ridges fade one behind the other, and a footpath ends in the mist.',
    ],
  },
  planet: {
    name: ['星空观测站', '星空觀測站', 'The Observatory'],
    look: [
      '巨大的行星悬在头顶，四周安静得只剩星光。',
      '巨大的行星懸在頭頂，四周安靜得只剩星光。',
      'A huge planet hangs overhead, with nothing around it but starlight.',
    ],
  },
  ribbons: {
    name: ['光的走廊', '光的走廊', 'Corridor of Light'],
    look: [
      '彩色光带随节奏起伏，分不清墙壁与天空。',
      '彩色光帶隨節奏起伏，分不清牆壁與天空。',
      'Bands of colour sway with the beat until walls and sky are one.',
    ],
  },
} as const satisfies Record<string, { name: Localized; look: Localized }>;

type PlaceId = keyof typeof PLACES;

interface Story {
  title: Localized;
  mood: Localized;
  summary: Localized;
  places: PlaceId[];
  /** Opening, search, turn and ending. */
  acts: Localized[];
}

export const STORIES: Story[] = [
  {
    title: ['未寄出的信', '未寄出的信', 'The Unsent Letter'],
    mood: ['温柔写实', '溫柔寫實', 'Tender realism'],
    summary: [
      '一封在口袋里放了多年的信，终于在天亮前走完了它的路。',
      '一封在口袋裡放了多年的信，終於在天亮前走完了它的路。',
      'A letter carried for years finally finishes its journey before dawn.',
    ],
    places: ['city', 'sea'],
    acts: [
      [
        '主角从旧外套里摸出一封信，停下了脚步。',
        '主角從舊外套裡摸出一封信，停下了腳步。',
        'The lead finds a letter in an old coat and stops walking.',
      ],
      [
        '循着信封上褪色的地址，主角越走越快。',
        '循著信封上褪色的地址，主角越走越快。',
        'Following its faded address, the lead walks faster and faster.',
      ],
      [
        '风卷走了信纸，主角追了几步，忽然笑了。',
        '風捲走了信紙，主角追了幾步，忽然笑了。',
        'The wind takes the page; the lead gives chase, then laughs.',
      ],
      [
        '天亮了，没写完的那句话终于被说出口。',
        '天亮了，沒寫完的那句話終於被說出口。',
        'Day breaks, and the unfinished sentence is spoken at last.',
      ],
    ],
  },
  {
    title: ['追光的人', '追光的人', 'Chasing the Light'],
    mood: ['公路诗意', '公路詩意', 'Road poetry'],
    summary: [
      '为了留住最后一缕日光，主角一路向西，却遇见了整片星空。',
      '為了留住最後一縷日光，主角一路向西，卻遇見了整片星空。',
      'Heading west to keep the last of the daylight, the lead meets the whole night sky.',
    ],
    places: ['hills', 'sea', 'planet'],
    acts: [
      [
        '一束光落在主角掌心，又从指缝溜走。',
        '一束光落在主角掌心，又從指縫溜走。',
        'A ray lands in the lead’s palm and slips away.',
      ],
      [
        '主角迎着风奔跑，影子被越拉越长。',
        '主角迎著風奔跑，影子被越拉越長。',
        'The lead runs into the wind, trailing an ever longer shadow.',
      ],
      [
        '最后一点光熄灭，主角喘着气抬起头。',
        '最後一點光熄滅，主角喘著氣抬起頭。',
        'The last light goes out; out of breath, the lead looks up.',
      ],
      [
        '星星一颗颗亮起，主角安静地坐了下来。',
        '星星一顆顆亮起，主角安靜地坐了下來。',
        'The stars come on one by one, and the lead sits down to watch.',
      ],
    ],
  },
  {
    title: ['倒着走的钟', '倒著走的鐘', 'The Backward Clock'],
    mood: ['超现实', '超現實', 'Surreal'],
    summary: [
      '时间倒流的一首歌里，主角回到告别的那一刻，重新选择了一次。',
      '時間倒流的一首歌裡，主角回到告別的那一刻，重新選擇了一次。',
      'For one song time runs backwards, and the lead gets to choose a farewell again.',
    ],
    places: ['ribbons', 'city'],
    acts: [
      [
        '秒针停住，雨滴开始向上飞。',
        '秒針停住，雨滴開始向上飛。',
        'The second hand stops, and the rain begins to rise.',
      ],
      [
        '主角逆着人群，穿过一段段倒放的回忆。',
        '主角逆著人群，穿過一段段倒放的回憶。',
        'The lead pushes against the crowd, through memories in reverse.',
      ],
      [
        '告别的瞬间定格，主角伸出了手。',
        '告別的瞬間定格，主角伸出了手。',
        'The moment of parting freezes, and the lead reaches out.',
      ],
      [
        '钟重新走动，这一次主角没有回头。',
        '鐘重新走動，這一次主角沒有回頭。',
        'The clock moves on, and this time the lead doesn’t look back.',
      ],
    ],
  },
  {
    title: ['远方的频率', '遠方的頻率', 'A Distant Frequency'],
    mood: ['轻科幻', '輕科幻', 'Gentle sci-fi'],
    summary: [
      '旧收音机里传来一段旋律，主角决定回应它。',
      '舊收音機裡傳來一段旋律，主角決定回應它。',
      'A melody drifts out of an old radio, and the lead decides to answer it.',
    ],
    places: ['planet', 'hills', 'ribbons'],
    acts: [
      [
        '杂音里浮出旋律，主角屏住呼吸。',
        '雜音裡浮出旋律，主角屏住呼吸。',
        'A tune surfaces in the static; the lead holds a breath.',
      ],
      [
        '主角举着天线，寻找信号最强的地方。',
        '主角舉著天線，尋找訊號最強的地方。',
        'Antenna held high, the lead hunts for the strongest signal.',
      ],
      [
        '主角对着夜空唱出下一句，四周亮了起来。',
        '主角對著夜空唱出下一句，四周亮了起來。',
        'The lead sings the next line to the sky, and everything lights up.',
      ],
      [
        '很远的地方，有一盏灯闪了两下。',
        '很遠的地方，有一盞燈閃了兩下。',
        'Very far away, a lamp blinks twice.',
      ],
    ],
  },
];

/** How each MV type is filmed. */
export const TREATMENTS: Record<string, Localized> = {
  'narrative-story': [
    '镜头贴近人物，用细节推进故事。',
    '鏡頭貼近人物，用細節推進故事。',
    'The camera stays close and lets details tell the story.',
  ],
  'performance-stage': [
    '每个场景都是舞台，主角对着镜头演唱。',
    '每個場景都是舞台，主角對著鏡頭演唱。',
    'Every place is a stage, and the lead sings to the camera.',
  ],
  'visual-atmosphere': [
    '以空镜与光影为主，人物只是风景的一部分。',
    '以空鏡與光影為主，人物只是風景的一部分。',
    'Light and empty frames lead; people are part of the landscape.',
  ],
  'beat-sync': [
    '动作与剪辑都落在重拍上。',
    '動作與剪輯都落在重拍上。',
    'Every move and every cut lands on the beat.',
  ],
  'experimental-art': [
    '叠影与失焦打乱现实的顺序。',
    '疊影與失焦打亂現實的順序。',
    'Double exposures and soft focus unsettle the order of things.',
  ],
  'animation-visual': [
    '手绘线条随旋律生长、变形。',
    '手繪線條隨旋律生長、變形。',
    'Hand-drawn lines grow and change shape with the melody.',
  ],
};

export const FRAMINGS: Localized[] = [
  ['远景缓缓推近', '遠景緩緩推近', 'Wide shot, slowly pushing in'],
  ['中景侧面跟拍', '中景側面跟拍', 'Medium shot, tracking from the side'],
  ['面部特写', '臉部特寫', 'Close-up on the face'],
  ['低角度环绕', '低角度環繞', 'Low angle, circling'],
  ['高处俯拍后拉远', '高處俯拍後拉遠', 'From above, pulling away'],
];

/** The leads' hair, as look sheets name it, is at the same place in `HAIRCUTS`. */
export const LEADS: Localized[] = [
  [
    '二十多岁的女生，长发，穿宽大的外套，眼神安静而坚定。',
    '二十多歲的女生，長髮，穿寬大的外套，眼神安靜而堅定。',
    'A woman in her twenties with long hair, a loose coat and a calm, steady gaze.',
  ],
  [
    '二十多岁的男生，短发，穿素色毛衣，笑起来有些腼腆。',
    '二十多歲的男生，短髮，穿素色毛衣，笑起來有些靦腆。',
    'A man in his twenties with short hair, a plain sweater and a shy smile.',
  ],
  [
    '三十岁上下的女生，齐肩发，穿圆领上衣，动作利落。',
    '三十歲上下的女生，齊肩髮，穿圓領上衣，動作俐落。',
    'A woman of about thirty with a bob, a crew-neck top and brisk movements.',
  ],
  [
    '年轻的舞者，头发束成发髻，身形轻盈。',
    '年輕的舞者，頭髮束成髮髻，身形輕盈。',
    'A young dancer, hair tied in a knot, light on their feet.',
  ],
];
export const HAIRCUTS = ['long', 'short', 'bob', 'knot'];

export const LIGHTINGS: Localized[] = [
  ['自然光，日常造型', '自然光，日常造型', 'Daylight, everyday look'],
  ['柔和侧光，电影质感', '柔和側光，電影質感', 'Soft side light, cinematic'],
  ['彩色背景，舞台造型', '彩色背景，舞台造型', 'Coloured backdrop, stage look'],
];
