import { type FurName, furs } from './figures/animals';
import { type FigureName, figures } from './figures/cast';
import type { Sex } from './figures/looks';
import { type FinishName, finishes } from './finishes';
import { type Hour, palettes } from './palettes';
import { type PlaceName, places } from './places/places';
import { readTint, type Tint, writeTint } from './tint';
import { type WeatherName, weathers } from './weather';
import { countedThings, type Mention, readMentions, type ToneName, tones } from './wording';

/** One kind of thing in an image. */
export interface Subject {
  name: FigureName;
  count: number;
  tone?: ToneName;
  /** Of people. */
  sex?: Sex;
}

/** What an image shows, as far as the words determine it. */
export interface Motif {
  /** Colours of a reference image: dark, middle, light and the strongest. */
  tint?: Tint;
  /** Of all animals, in older seeds. */
  fur?: FurName;
  figures: Subject[];
  place?: PlaceName;
  hour?: Hour;
  weather?: WeatherName;
  finish?: FinishName;
  /** The names of what must not be there. */
  unwanted: string[];
}

/** The words, Chinese or English, that call for each motif. The names on the left are also used in seeds. */
const meanings: Record<string, RegExp> = {
  portrait: /肖像|人像|头像|頭像|特写|特寫|脸|臉|眼睛|表情|\b(portrait|face|close-?up|eyes|headshot)/i,
  couple:
    /情侣|情侶|恋人|戀人|爱人|愛人|两个人|兩個人|我们|我們|并肩|牵手|父子|母女|朋友|\b(couple|lovers?|two people|together|friends|mother and|father and|famil(y|ies))\b/i,
  umbrella: /伞|傘|\bumbrella/i,
  bicycle: /骑|騎|单车|單車|自行车|自行車|\b(bicycl|cycl|bikes?\b)/i,
  reader: /读书|讀書|看书|看書|阅读|閱讀|\b(reading|reader)\b/i,
  lighthouse: /灯塔|燈塔|\blighthouse/i,
  singer: /歌手|演唱|唱歌|歌者|\b(singer|singing|vocalist)/i,
  guitarist: /弹吉他|彈吉他|吉他手|\b(guitarist|playing guitar|busker)/i,
  dancer: /跳舞|舞者|舞蹈|芭蕾|\b(danc|ballet)/i,
  astronaut: /宇航员|太空人|航天员|\bastronaut/i,
  cat: /(?<!熊)猫(?!头鹰)|(?<!熊)貓(?!頭鷹)|喵|\b(cats?|kittens?)\b/i,
  dog: /狗|犬|\b(dogs?|pupp(y|ies))\b/i,
  deer: /鹿|\b(deer|stag|fawn)s?\b/i,
  fox: /狐|\bfox/i,
  panda: /熊猫|熊貓|\bpanda/i,
  owl: /猫头鹰|貓頭鷹|\bowls?\b/i,
  butterfly: /蝴蝶|蝶|\bbutterfl/i,
  dragon: /龙|龍|\bdragon/i,
  robot: /机器人|機器人|\b(robot|android)/i,
  castle: /城堡|宫殿|宮殿|童话|童話|\b(castle|palace|fairy ?tale)/i,
  rabbit: /兔|\b(rabbit|bunny|bunnie|hare)s?\b/i,
  bird: /鸟|鳥|鸥|鷗|燕|鹤|鶴|雁|\b(birds?|gull|swallow|crane|wings?)\b/i,
  animal: /动物|動物|\banimals?\b/i,
  whale: /鲸|鯨|\bwhale/i,
  fish: /(?<!鲸)鱼|(?<!鯨)魚|锦鲤|\b(fish|koi|carp)\b/i,
  car: /汽车|汽車|开车|開車|(?<=[没沒有无無辆輛])[车車](?![站窗厢廂票])|\b(cars?|driv(e|ing))\b/i,
  road: /公路|自驾|自駕|\b(road ?trip|highway)/i,
  boat: /船|帆|舟|\b(boat|sail|ship)/i,
  balloon: /气球|氣球|\bballoon/i,
  rocket: /火箭|飞船|飛船|\b(rocket|spaceship)/i,
  plane: /纸飞机|紙飛機|\bpaper plane/i,
  lantern: /灯笼|燈籠|花灯|元宵|\blantern/i,
  violin: /小提琴|\b(violin|fiddle|strings)\b/i,
  zither: /古琴|古筝|古箏|琴弦|\b(guqin|guzheng|zither)/i,
  piano: /钢琴|鋼琴|琴键|琴鍵|\bpiano/i,
  guitar: /吉他|\bguitar/i,
  drums: /鼓|\bdrum/i,
  microphone: /麦克风|麥克風|话筒|話筒|\bmic(rophone)?\b/i,
  record: /唱片|黑胶|黑膠|\b(vinyl|record player|records?)\b/i,
  cassette: /磁带|磁帶|卡带|\b(cassette|mixtape)/i,
  headphones: /耳机|耳機|\b(headphone|earphone)/i,
  mug: /咖啡|茶|杯|\b(coffee|tea|mug|cup|latte)\b/i,
  noodles:
    /面条|麵|饺|餃|厨房|廚房|粥|拉面|碗|火锅|美食|食物|晚餐|\b(noodle|ramen|soup|food|dinner|meal|dumpling|rice|kitchen)/i,
  cake: /蛋糕|生日|甜点|甜點|\b(cake|birthday|dessert)/i,
  fruit:
    /水果|苹果|蘋果|[橘橙]子|葡萄|柠檬|草莓|西瓜|\b(fruit|apple|oranges|lemon|grape|peach|strawberr|cherries|melon)/i,
  sunflowers: /向日葵|葵花|\bsunflower/i,
  flowers: /花瓶|花束|玫瑰|百合|郁金香|静物|靜物|\b(vase|bouquet|roses?|tulips?|still life|flowers?)\b/i,
  book: /书|書|诗|詩|日记|图书馆|圖書館|\b(books?|poems?|diary|library)\b/i,
  candle: /蜡烛|蠟燭|烛光|\bcandle/i,
  camera: /相机|相機|摄影师|\bcamera/i,
  letter: /信|邮|郵|\b(letters?|mail|envelope)\b/i,
  person:
    /(?<![别別其他它旁])人|女孩|男孩|少年|少女|女子|背影|身影|孩子|主角|妈妈|媽媽|爸爸|外婆|奶奶|爷爷|爺爺|父亲|父親|母亲|母親|女儿|女兒|儿子|兒子|老师|老師|医生|醫生|\b(persons?|people|m[ae]n|wom[ae]n|girls?|boys?|child(ren)?|figures?|traveller|traveler|strangers?|hero(ine)?|mother|father|baby|kids?|grand\w+|teacher|doctor|player|wizard|witch|clown|king|queen|prince(ss)?|runner|skate\w*|surfer)\b/i,

  woman:
    /女孩|女生|女人|女子|女士|女性|少女|姑娘|妈妈|媽媽|母亲|母親|外婆|奶奶|女儿|女兒|女王|公主|\b(wom[ae]n|girls?|lady|mother|grandmother|queen|princess|heroine|she|her)\b/i,
  man: /男孩|男生|男人|男子|男士|男性|少年|爸爸|父亲|父親|爷爷|爺爺|儿子|兒子|国王|國王|王子|\b(m[ae]n|boys?|father|grandfather|king|prince|he|his)\b/i,

  corner: /便利店|小店|商店|\b(convenience store|corner shop|store|shop)\b/i,
  platform: /地铁|地鐵|站台|月台|车站|車站|列车|列車|末班|\b(subway|metro|platform|station|trains?)\b/i,
  carriage: /车窗|車窗|车厢|車廂|火车|火車|\b(train window|carriage|window seat)/i,
  rooftop:
    /楼顶|樓頂|天台|屋顶|屋頂|天际线|高楼|城市|都市|铁塔|鐵塔|\b(roof|skyline|city|cities|skyscraper|downtown|urban|tower)/i,
  street: /街|巷|回家|路灯|路燈|马路|霓虹|夜市|\b(street|alley|neon|lane|market|town)\b/i,
  stage:
    /舞台|演出|音乐会|音樂會|演唱会|聚光灯|派对|爵士|萨克斯|\b(stage|concert|gig|spotlight|live house|party|club|theat(er|re)|jazz|saxophon\w+)\b/i,
  canal: /桥|橋|水乡|水鄉|江南|运河|渡口|河|\b(bridge|canal|river)/i,
  garden: /庭院|园林|園林|院子|竹|古风|古風|国风|國風|宫|寺|\b(garden|courtyard|bamboo|temple|oriental)/i,
  underwater: /海底|深海|水下|水母|珊瑚|\b(underwater|deep sea|coral|ocean floor)/i,
  sea: /海|湖|沙滩|沙灘|浪|潮|港|水面|岛|島|冲浪|\b(sea|ocean|coast|beach|waves?|lake|harbou?r|tide|island|surf\w*|palm)/i,
  desert: /沙漠|沙丘|荒原|戈壁|\b(desert|dune|wasteland)/i,
  forest: /森林|树林|樹林|林间|丛林|叢林|\b(forest|woods?|jungle)\b/i,
  tree: /树|樹|樱花|櫻花|银杏|公园|公園|\b(trees?|sakura|ginkgo|park)\b/i,
  meadow:
    /草原|田野|原野|麦|麥|花海|花田|野花|草地|春天|夏天|\b(meadow|field|grass|prairie|wildflower|summer|spring)/i,
  summit: /雪山|山峰|湖泊|倒影|\b(summit|peak|alps|reflection)/i,
  mountains: /山|谷|雪原|雪地|长城|長城|\b(mountain|hill|valley|snowfield|in the snow)/i,
  heights: /云|雲|天空|飞翔|飛翔|飞机|飛機|(?<!paper )\b(clouds?|sky|flying|flight|heaven|(air)?planes?)\b/i,
  space:
    /宇宙|太空|星球|行星|银河|銀河|星河|星图|星空|轨道|卫星|\b(space|planet|galaxy|cosmos|orbit|universe|stars?)\b/i,
  room: /房间|房間|卧室|臥室|窗|室内|(?<![回一])家|沙发|\b(room|bedroom|window|home|indoor|interior|sofa)\b/i,
  pane: /雨滴|玻璃|模糊|\b(raindrop|glass|bokeh|blur)/i,
  waves: /抽象|渐变|漸變|流动|极光|色块|色塊|\b(abstract|gradient|flow|aurora|fluid)/i,
  tiles: /几何|幾何|包豪斯|图案|圖案|\b(geometr|bauhaus|pattern|grid)/i,
  blossom: /绽放|綻放|花朵|花开|花開|莲|蓮|荷|\b(blossom|bloom|lotus|petal)/i,
  botanical: /植物|花纹|花紋|印花|\b(botanical|floral|leaves)/i,
  cutouts: /剪纸|剪紙|拼贴|拼貼|\b(cut-?outs?|collage|paper ?cut)/i,

  sun: /太阳|太陽|月亮|\b(sun|moon)\b/i,
  rain: /雨|\b(rain|storm|drizzle)/i,
  snow: /雪(?![山原地])|\bsnow/i,
  winter: /冬|雪[山原地]|企鹅|企鵝|\b(winter|penguin)/i,
  petals: /樱|櫻|桃花|梨花|花瓣|桂花|春|\b(petal|cherry|sakura|spring)/i,
  leaves: /落叶|落葉|秋|枫|楓|\b(autumn|fall(en)? leaves|maple)/i,
  fireflies: /萤火|螢火|\bfirefl/i,

  neon: /霓虹|赛博|賽博|未来|\b(neon|cyber|synthwave|futuristic|retrowave)/i,
  aurora: /极光|極光|\b(aurora|northern lights)/i,
  violet: /紫|梦|夢|\b(purple|violet|dream)/i,
  night: /夜|晚上|月|凌晨|星|\b(night|midnight|moon|dark|stars?)\b/i,
  dawn: /清晨|早晨|早上|黎明|日出|晨|雾|霧|\b(dawn|morning|sunrise|mist|fog)/i,
  dusk: /黄昏|黃昏|日落|夕阳|夕陽|晚霞|落日|傍晚|\b(dusk|sunset|evening|golden hour)/i,
  autumn: /秋|枫|楓|金色|麦|麥|\b(autumn|gold|maple|harvest)/i,
  spring: /春|粉|\b(spring|pink|pastel)/i,
  day: /夏|晴|白天|白昼|白晝|阳光|陽光|蓝天|午后|[上中下]午|\b(summer|sunny|sunlight|(?:after)?noon|day ?(light|time)|blue sky)/i,
  cream: /极简|極簡|留白|日系|复古|復古|\b(minimal|vintage|retro|beige)/i,

  watercolour: /水彩|淡彩|\bwater-?colou?r/i,
  oil: /油画|油畫|印象派|厚涂|梵高|\b(oil paint|impasto|impressionis)/i,
  ink: /水墨|国画|國畫|墨|书法|\b(ink wash|ink painting|sumi|calligraph)/i,
  mono: /黑白|单色|單色|素描|\b(black and white|monochrome|b&w|noir)/i,
  film: /胶片|膠片|胶卷|膠卷|老照片|写真|\b(film|analog|kodachrome|35mm|polaroid)\b/i,
  pixels: /像素|\b(pixel|8-?bit|16-?bit)/i,
  print: /版画|版畫|丝网|海报|海報|波普|\b(risograph|halftone|screen ?print|poster|pop art)/i,
};

/** The names that older stored seeds begin with. */
const aliases: Record<string, string> = {
  hills: 'mountains',
  city: 'rooftop',
  planet: 'space',
  ribbons: 'waves',
  sunset: 'dusk',
  morning: 'dawn',
  moonlight: 'night',
};

/** Words that suggest one of the names above, unless the text excludes it: a winter can be without snow. */
const suggested: Record<string, string> = { road: 'car', winter: 'snow' };

const MAX_KINDS = 2;
const MAX_SUBJECTS = 4;
const MAX_COUNT = 12;

function motifOf(names: string[]): Omit<Motif, 'figures' | 'unwanted'> {
  const first = <Name extends string>(table: Record<Name, unknown>) =>
    names.find((name): name is Name => Object.hasOwn(table, name));
  return { place: first(places), hour: first(palettes), weather: first(weathers), finish: first(finishes) };
}

const isFigure = (name: string): name is FigureName => name === 'portrait' || Object.hasOwn(figures, name);

/** For a specific figure, the plainer one that it already includes. */
const implied: Partial<Record<FigureName, FigureName>> = {
  guitarist: 'guitar',
  singer: 'microphone',
  sunflowers: 'flowers',
  reader: 'book',
};

/** Figures that are several things already. */
const groups: FigureName[] = ['couple', 'fruit', 'flowers', 'sunflowers'];

/** Figures that show a person. */
const people: FigureName[] = [
  'portrait',
  'couple',
  'umbrella',
  'bicycle',
  'reader',
  'singer',
  'guitarist',
  'dancer',
  'person',
];
/** A person is drawn beside these. Other figures already include one, or don't go with one. */
const companions: FigureName[] = ['cat', 'dog', 'deer', 'rabbit', 'fox', 'panda', 'person'];

const sexes: Sex[] = ['woman', 'man'];

/** A thing that a text names, put together from all mentions that can mean it. */
type Told = Pick<Mention, 'name' | 'tone' | 'count'> & Pick<Subject, 'sex'>;

const differ = <Value>(one: Value | undefined, other: Value | undefined) =>
  one !== undefined && other !== undefined && one !== other;

/** Of one kind, those that are listed, or have different colours or sexes, are different things. */
function thingsIn(mentions: Mention[]): Told[] {
  const things: Told[] = [];
  for (const { name, tone, count, others, isAnother } of mentions) {
    const sex = name === 'person' ? sexes.find((word) => others.includes(word)) : undefined;
    const earlier = things.find(
      (one) => one.name === name && !isAnother && !differ(one.tone, tone) && !differ(one.sex, sex),
    );
    if (earlier) {
      earlier.tone ??= tone;
      earlier.count ??= count;
      earlier.sex ??= sex;
    } else things.push({ name, tone, count, sex });
  }
  return things;
}

function firstOf(subjects: Subject[]): Subject[] {
  const kinds = [...new Set(subjects.map(({ name }) => name))].slice(0, MAX_KINDS);
  return subjects.filter(({ name }) => kinds.includes(name)).slice(0, MAX_SUBJECTS);
}

export const isPerson = ({ name }: Subject): boolean => people.includes(name);

/** What a text describes, and whether it speaks of people, who aren't always among the figures. */
export function readText(text: string): Motif & { hasPeople: boolean } {
  const all = readMentions(
    text.replace(/\b(?:nobody|no one|deserted|empty)\b|空[荡蕩]{2}/gi, 'no people,'),
    meanings,
    isFigure,
  );
  const excluded = all.filter(({ isUnwanted }) => isUnwanted).map(({ name }) => name);
  const mentions = all
    .filter(({ name }) => !excluded.includes(suggested[name] ?? ''))
    .map((one) => ({ ...one, name: suggested[one.name] ?? one.name }));

  const told = thingsIn(mentions.filter(({ isUnwanted }) => !isUnwanted));
  const names = [...new Set(told.map(({ name }) => name))];
  const superfluous = names.map((name) => implied[name as FigureName]);
  const kinds = names.filter(isFigure).filter((name) => !superfluous.includes(name));
  const withPerson = kinds.every((name) => companions.includes(name));
  const drawnKinds = kinds.filter((name) => withPerson || name !== 'person');
  const toldSexes = sexes.filter((sex) => names.includes(sex));
  // "Three girls in red are dancing" says of the girls how the dancers look, unless it speaks of others, too.
  const everybody = told.filter(({ name }) => name === 'person');
  const somebody = everybody.length === 1 ? everybody[0] : undefined;
  const figureOf = (name: FigureName, one: Told): Subject => {
    const isHuman = people.includes(name);
    const { tone = isHuman ? somebody?.tone : undefined, count = (isHuman && somebody?.count) || 1 } = one;
    const isCrowd = name === 'couple' && count > 2;
    return {
      name: isCrowd ? 'person' : name,
      tone,
      count: groups.includes(name) && !isCrowd ? 1 : Math.min(MAX_COUNT, count),
      sex: isHuman && everybody.length < 2 && toldSexes.length === 1 ? toldSexes[0] : one.sex,
    };
  };
  return {
    ...motifOf(names),
    figures: firstOf(
      drawnKinds.flatMap((name) => told.filter((one) => one.name === name).map((one) => figureOf(name, one))),
    ),
    hasPeople: people.some((name) => names.includes(name)),
    unwanted: [...new Set(mentions.map(({ name }) => name))].filter((name) => !names.includes(name)),
  };
}

// In a seed, a figure is followed by its number and its colour: "cat-x3-xwhite". A name after "no" is unwanted.

export const writeFigures = (subjects: Subject[]): string[] =>
  subjects.flatMap(({ name, count, tone, sex }) => [
    name,
    ...(count > 1 ? [`x${count}`] : []),
    ...(tone ? [`x${tone}`] : []),
    ...(sex ? [`x${sex}`] : []),
  ]);

export function readFigures(seed: string): Subject[] {
  const subjects: Subject[] = [];
  for (const word of seed.split('-')) {
    const last = subjects.at(-1);
    const property = word.slice(1);
    if (isFigure(word)) subjects.push({ name: word, count: 1 });
    else if (last && word.startsWith('x') && Object.hasOwn(tones, property)) last.tone = property as ToneName;
    else if (last && (word === 'xwoman' || word === 'xman')) last.sex = property as Sex;
    else if (last && /^x\d+$/.test(word)) last.count = Math.min(MAX_COUNT, Number(property));
  }
  return firstOf(subjects);
}

/** The words of a seed that describe the motif. */
export function writeMotif({ figures, place, hour, weather, finish, unwanted }: Motif): string[] {
  const names = [place, hour, weather, finish].filter((name) => name !== undefined);
  return [...writeFigures(figures), ...new Set(names), ...unwanted.map((name) => `no${name}`)];
}

/** The motif that a seed like "cat-room-rain-7" names. */
export function readSeed(seed: string): Motif {
  const all = seed.split('-').map((word) => aliases[word] ?? word);
  const unwanted = all.filter((word) => /^no./.test(word)).map((word) => word.slice(2));
  const words = all.filter((word) => !unwanted.includes(word));
  return {
    ...motifOf(words),
    figures: readFigures(words.join('-')),
    fur: words.find((word): word is FurName => Object.hasOwn(furs, word)),
    tint: readTint(seed),
    unwanted,
  };
}

/** An image seed for a text; `id` distinguishes images with the same text. */
export function seedOf(text: string, id: string, tint?: Tint): string {
  const motif = readText(text);
  // Nothing else stands in for things that have no name here.
  if (motif.figures.length === 0 && countedThings.test(text)) motif.unwanted.push('animal');
  return [...writeMotif(motif), ...(tint ? [writeTint(tint)] : []), id].join('-');
}
