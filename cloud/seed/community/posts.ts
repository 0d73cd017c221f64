import type { NewPost } from '../../records/posts';
import type { circles } from './circles';

type Reply = [author: number, text: string];
type Comment = [author: number, text: string, ...replies: Reply[]];

/** People are referred to by their index in `people`. */
export interface SeedPost {
  author: number;
  body: string;
  category?: string;
  circle?: keyof typeof circles;
  /** The scenes on its images. */
  images?: string[];
  comments?: Comment[];
  columns?: Partial<NewPost>;
}

const shared = { circle_visibility: 'public' };
const membersOnly = { circle_visibility: 'circle_only' };

/** Newest first. */
export const posts: SeedPost[] = [
  {
    author: 0,
    category: 'music',
    body: '一首歌卡在副歌整整两周。昨晚坐末班车回家，司机在终点站轻轻说了句「到了，慢点走」，旋律就自己来了。',
    images: ['person-platform-night', 'guitar-headphones-dusk', 'street-night-rain'],
    comments: [
      [4, '「到了，慢点走」这五个字本身就是一句副歌，千万别改。', [0, '一个字都没敢动。']],
      [7, '需要鼓的话叫我。', [0, '这次可能只要一个沙锤。'], [7, '沙锤我也是专业的。']],
      [9, '等一个小样！'],
    ],
  },
  {
    author: 2,
    category: 'insight',
    body: '连续静坐的第四十天。\n原以为会越来越平静，结果只是越来越早地发现自己不平静。\n以前要到晚上才知道白天生了气，现在大概三分钟。\n老师说，这就是全部的进步：不是没有浪，而是早一点看见浪。\n记在这里，给同样觉得自己没有进步的人。',
    comments: [[3, '练琴也是这样，先是耳朵变好，手才跟上。']],
  },
  {
    author: 6,
    circle: 'lens',
    columns: { ...shared, circle_featured: true },
    body: '这周大家交来的九个黄昏。九座城市，同一个太阳。',
    images: [
      'sea-dusk',
      'rooftop-dusk',
      'mountains-dusk',
      'bicycle-meadow-dusk',
      'desert-dusk',
      'canal-dusk',
      'bird-heights-dusk',
      'umbrella-street-dusk',
      'balloon-dusk',
    ],
    comments: [
      [8, '放在一起看，像一个人过完了九种人生。'],
      [5, 'The third one is from my window!'],
      [1, '想给它配一段很慢的合成器。', [6, '就等你这句话。']],
    ],
  },
  {
    author: 5,
    category: 'music',
    body: 'Recorded forty minutes of rain on a tin roof. Slowed to half speed it turns out to be in D minor. I have decided not to ask why.',
    images: ['pane-overcast'],
    comments: [[2, '可以借我做底噪吗？', [5, 'All yours.']]],
  },
  {
    author: 8,
    category: 'dreams',
    body: '梦见自己在一颗很小的行星上当邮差，每封信都寄给同一个人，那个人是十年前的我。醒来赶紧画了下来。',
    images: ['rocket-violet', 'letter-night'],
    comments: [[6, '十年前的你回信了吗？', [8, '回了，只有两个字：别急。']]],
  },
  {
    author: 4,
    category: 'daily',
    body: '今日地铁收获的半句话：「……所以我就把伞留给那只猫了。」前半句是什么，我想了一整天。',
    comments: [
      [9, '前半句是「反正我已经淋湿了」。这首歌我先写了，别跟我抢。'],
      [0, '猫：谢谢，但我有屋檐。'],
      [3, '不知道前半句，才最好。'],
    ],
  },
  {
    author: 1,
    category: 'music',
    body: '从旧货市场抱回一台比我还大三岁的合成器。有两个键不响，于是新曲子里没有升 F 和降 B。限制真是最好的制作人。',
    images: ['piano-room-cream', 'record-cassette-neon', 'cassette-mug-autumn', 'waves-neon'],
  },
  {
    author: 0,
    circle: 'night',
    columns: shared,
    body: '上个月的题目是「窗」，收到了六首歌。有人写病房，有人写夜班车，有人写对面楼那盏总不关的灯。这个月写「末班车」，欢迎来叩门。',
    comments: [[9, '写那盏灯的就是我。']],
  },
  {
    author: 3,
    category: 'insight',
    body: '古琴里有一种弹法，声音已经听不见了，手还在弦上走。小时候觉得是装样子，现在觉得，很多事情都是这样才算做完的。',
  },
  {
    author: 6,
    category: 'images',
    body: '为了等雾散，在山上坐了三个小时。雾没有散，于是拍了雾。',
    images: [
      'person-summit-frost',
      'deer-forest-frost',
      'person-mountains-dawn',
      'fox-forest-dawn',
      'lighthouse-frost',
      'canal-frost',
    ],
    comments: [[2, '这句话我要抄在本子上。']],
  },
  {
    author: 7,
    category: 'daily',
    body: '教邻居家六岁的小孩打鼓。我说要跟着节拍器，他说，为什么不是它跟着我？一时竟答不上来。',
  },
  {
    author: 9,
    category: 'music',
    body: '第一次在二十个人面前唱自己的歌。手抖得按不住和弦，唱完有个姐姐走过来说，第二段写的就是她。值了。',
    images: ['singer-dusk', 'guitar-letter-night'],
    comments: [[0, '欢迎来到停不下来的这一边。']],
  },
  {
    author: 4,
    category: 'dreams',
    body: '梦里有人教了我一首特别好的歌，还叮嘱我醒来别忘。现在我只记得这句叮嘱。',
  },
  {
    author: 8,
    category: 'images',
    body: '把朋友们出生那晚的天空各画了一张。原来每个人来的时候，星星都换过一次位置。',
    images: [
      'cat-rooftop-night',
      'couple-mountains-night',
      'rocket-aurora',
      'fireflies-meadow-night',
      'space-violet',
    ],
  },
  {
    author: 2,
    circle: 'slow',
    columns: { ...membersOnly, circle_featured: true },
    body: '给新来的朋友：走神不是失败。发现走神的那一下，就是练习本身。',
  },
  { author: 4, circle: 'night', columns: membersOnly, body: '交作业。第二段还很糙，求轻一点的意见。' },
  { author: 8, circle: 'stars', columns: membersOnly, body: '本周话题：你最不像自己星座的地方是什么？' },
  {
    author: 5,
    circle: 'field',
    columns: membersOnly,
    body: 'This week: one minute of your kitchen at dawn.',
  },
  {
    author: 1,
    body: '希望可以把一首歌的小样交给朋友，让对方接着写下一段，再传给下一个人。每一棒都留下名字，最后得到一首谁也没料到的歌。',
    columns: {
      post_type: 'proposal',
      proposal_type: 'feature',
      proposal_title: '接力写歌',
      proposal_target_coins: 12_000,
    },
    comments: [[0, '我来写第一棒。']],
  },
  {
    author: 6,
    body: '冬至那晚，大家各自录一分钟身边的声音，拼成一张属于最长夜晚的专辑。',
    columns: { post_type: 'proposal', proposal_type: 'activity', proposal_title: '最长一夜的声音' },
  },
];
