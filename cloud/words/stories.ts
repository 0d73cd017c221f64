import type { Language as UiLanguage } from '../records/mv/branchRequests';
import { phrasesOf } from './phrases';
import { simplify } from './script';
import { findThemes, materialOf } from './themes';
import { sky } from './themes/sky';
import type { Language } from './themes/theme';
import { capitalized, titleCase } from './titles';

interface Outline {
  title: string;
  mood: string;
  summary: string;
  /** The opening, search, turning point and ending. */
  acts: string[];
}

/**
 * "{a}" is the subject of the video, "{b}" a motif that recurs beside it. Chinese is in traditional
 * characters.
 */
const OUTLINES: Record<Language, Outline>[] = [
  {
    zh: {
      title: '尋找{a}',
      mood: '公路詩意',
      summary: '主角為了{a}走了整整一夜，最後在最熟悉的地方停下。',
      acts: [
        '主角在人群裡忽然停下，想起了{a}。',
        '循著一點線索越走越快，畫面裡反覆出現{b}。',
        '所有聲音退去，只剩主角和{a}。',
        '天亮了，主角笑著往回走。',
      ],
    },
    en: {
      title: 'Looking for {a}',
      mood: 'Road poetry',
      summary: 'The lead walks all night for {a}, and stops in the most familiar place of all.',
      acts: [
        'In the middle of a crowd the lead stops, and remembers {a}.',
        'One clue leads to the next, faster and faster, and the picture keeps returning to {b}.',
        'Every sound falls away; only the lead and {a} remain.',
        'Day breaks, and the lead walks back smiling.',
      ],
    },
  },
  {
    zh: {
      title: '寫給{a}',
      mood: '溫柔寫實',
      summary: '主角花了一整夜寫信給{a}，天亮前終於把它唸了出來。',
      acts: [
        '檯燈亮起，主角在紙上寫下第一行：{a}。',
        '寫到一半，回憶湧進房間，{b}的畫面佔滿了整面牆。',
        '風捲走了信紙，主角追了幾步，忽然笑了。',
        '天亮了，沒寫完的那句話終於被說出口。',
      ],
    },
    en: {
      title: 'A Letter to {a}',
      mood: 'Tender realism',
      summary: 'The lead spends the night writing to {a}, and reads it aloud before dawn.',
      acts: [
        'A lamp comes on. The first line on the page reads: {a}.',
        'Halfway down the page, memories flood the room, until {b} covers a whole wall.',
        'The wind takes the page; the lead gives chase, then laughs.',
        'Day breaks, and the unfinished sentence is spoken at last.',
      ],
    },
  },
  {
    zh: {
      title: '{a}出現以前',
      mood: '超現實',
      summary: '時間倒流的一首歌裡，主角回到{a}出現以前，重新選擇了一次。',
      acts: [
        '秒針停住，畫面倒著走，第一個消失的是{a}。',
        '主角逆著人群，把散落的畫面一張張撿回來，其中一張是{b}。',
        '最後一張畫面裡，{a}還和從前一樣。',
        '時間重新走動，這一次主角沒有錯過。',
      ],
    },
    en: {
      title: 'Before {a}',
      mood: 'Surreal',
      summary: 'For one song time runs backwards, to before {a}, and the lead gets to choose again.',
      acts: [
        'The second hand stops, the picture runs backwards, and the first thing to vanish is {a}.',
        'Against the crowd, the lead picks the scattered pictures up again. One of them shows {b}.',
        'In the last one there is {a}, just as before.',
        'Time moves on, and this time the lead misses nothing.',
      ],
    },
  },
  {
    zh: {
      title: '來自{a}的電波',
      mood: '輕科幻',
      summary: '舊收音機裡傳來一段旋律，聽起來像{a}。主角決定回應它。',
      acts: [
        '雜音裡浮出旋律，主角屏住呼吸，彷彿看見了{a}。',
        '主角舉著天線尋找訊號，每靠近一步，{b}就清晰一點。',
        '主角對著夜空唱出下一句，四周亮了起來。',
        '很遠的地方，有一盞燈閃了兩下。',
      ],
    },
    en: {
      title: 'A Signal from {a}',
      mood: 'Gentle sci-fi',
      summary: 'A melody in an old radio sounds like {a}, and the lead decides to answer it.',
      acts: [
        'A tune surfaces in the static. The lead holds a breath, and seems to see {a}.',
        'Antenna held high, the lead hunts for the signal. With each step, {b} comes into focus.',
        'The lead sings the next line to the sky, and everything lights up.',
        'Very far away, a lamp blinks twice.',
      ],
    },
  },
  {
    zh: {
      title: '留給{a}的一天',
      mood: '生活喜劇',
      summary: '主角得到多出來的一天，決定全部留給{a}。',
      acts: [
        '鬧鐘響了第二次，日期沒有變，主角愣了一下。',
        '主角推掉所有約定，第一件事就是{a}。',
        '黃昏來得太快，主角只拍下一張照片，拍的是{b}。',
        '午夜一到，照片還在，笑容也還在。',
      ],
    },
    en: {
      title: 'A Day for {a}',
      mood: 'Slice of life',
      summary: 'Given one extra day, the lead spends all of it on {a}.',
      acts: [
        'The alarm rings a second time, and the date hasn’t changed.',
        'The lead cancels everything. First of all comes {a}.',
        'Dusk comes too soon. There is time for one picture, and it shows {b}.',
        'At midnight the picture is still there, and so is the smile.',
      ],
    },
  },
  {
    zh: {
      title: '兩個人的{a}',
      mood: '雙線敘事',
      summary: '關於{a}，兩個人記得的樣子完全不同。',
      acts: [
        '畫面一分為二：左邊的{a}是暖的，右邊的是冷的。',
        '兩條線各走各的，只有{b}同時出現在兩邊。',
        '分割線慢慢消失，主角看見了對方記得的畫面。',
        '兩個版本疊在一起，剛好完整。',
      ],
    },
    en: {
      title: 'Two Sides of {a}',
      mood: 'Split narrative',
      summary: 'Two people remember {a}, and not one detail agrees.',
      acts: [
        'The picture splits in two: {a} in warm light on the left, in cold light on the right.',
        'The halves go their own ways. Only {b} appears in both.',
        'The line between them fades, and the lead sees what the other remembers.',
        'Laid over each other, the two versions are whole.',
      ],
    },
  },
];

/** The look of a place in the video, whatever the place is. */
const LOOKS: Record<Language, string[]> = {
  zh: [
    '濕潤的空氣把燈光暈開，背景慢慢失焦。',
    '低低的陽光拉長每一道影子，細小的塵埃在飄。',
    '四周很靜，只有一束光落在畫面中間。',
    '風吹過來，前景的細節輕輕晃動。',
  ],
  en: [
    'Damp air softens the lights, and the background melts away.',
    'Low sun stretches every shadow, and fine dust floats in it.',
    'All is quiet, and one beam of light falls into the middle.',
    'Wind moves the small things in the foreground.',
  ],
};

/** For a request without a subject. */
const USUAL_MOTIFS = { zh: ['一盞燈', '舊照片'], en: ['one lamp', 'an old photograph'] };
const MAX_PLACES = 3;

interface Story extends Outline {
  places: { title: string; look: string }[];
}

/**
 * Writes the story of a music video about the subject of the texts; the first text counts most. Each `side`
 * tells about different parts of the subject.
 */
export function tellStory(texts: string[], uiLanguage: UiLanguage, storyIndex: number, side: number): Story {
  const language = uiLanguage === 'en' ? 'en' : 'zh';
  const inScript = uiLanguage === 'zh-CN' ? simplify : String;
  // Weather and daylight are only the backdrop if the story has another subject.
  const found = texts
    .flatMap((text) => findThemes(text, simplify(text)))
    .sort((a, b) => Number(a.id in sky) - Number(b.id in sky));
  const names = [...new Set(found.map((theme) => materialOf(theme, language).name.replace(/^my /, 'the ')))];
  const turned = <Item>(items: Item[]) => items.map((_, place) => items[(place + side) % items.length]!);
  const motifs = [...new Set([...turned(names), ...turned(USUAL_MOTIFS[language])])];
  const told = (text: string) => inScript(text.replaceAll('{a}', motifs[0]!).replaceAll('{b}', motifs[1]!));

  const { title, mood, summary, acts } = OUTLINES[storyIndex % OUTLINES.length]![language];
  const phrases = phrasesOf(texts[0]!, simplify(texts[0]!), language);
  const [opening, ...others] = [...new Set([...phrases, ...motifs])];
  const places = [opening!, ...turned(others)].slice(0, MAX_PLACES);
  return {
    title: language === 'zh' ? told(title) : titleCase(told(title)),
    mood: inScript(mood),
    summary: told(summary),
    acts: acts.map(told),
    places: places.map((place, index) => ({
      title: inScript(capitalized(place)),
      look: inScript(LOOKS[language][(storyIndex + index) % LOOKS[language].length]!),
    })),
  };
}
