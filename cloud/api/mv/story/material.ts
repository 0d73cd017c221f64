import { LANGUAGES, type Language } from '../../../records/mv/branchRequests';

/* The material of the simulated screenwriter. */

/** A text in each language, in the order of `LANGUAGES`. */
export type Localized = readonly [string, string, string];

export const inLanguage = (language: Language) => (text: Localized) => text[LANGUAGES.indexOf(language)]!;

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

/** The main characters of a brief that names nobody. */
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

/** What is said of a main character whom the brief names. */
export const TRAITS: Localized[] = [
  ['眼神安静而坚定。', '眼神安靜而堅定。', 'with a calm, steady gaze.'],
  ['有些腼腆，却很勇敢。', '有些靦腆，卻很勇敢。', 'a little shy, but brave.'],
  ['动作利落，从不回头。', '動作俐落，從不回頭。', 'with brisk movements, never looking back.'],
  ['脚步轻盈，总在哼歌。', '腳步輕盈，總在哼歌。', 'light on their feet, always humming.'],
];

export const LIGHTINGS: Localized[] = [
  ['自然光，日常造型', '自然光，日常造型', 'Daylight, everyday look'],
  ['柔和侧光，电影质感', '柔和側光，電影質感', 'Soft side light, cinematic'],
  ['彩色背景，舞台造型', '彩色背景，舞台造型', 'Coloured backdrop, stage look'],
];
