import { type FigureName, figures } from './figures/figures';
import { traits } from './figures/people';
import type { FinishName } from './finishes';
import type { Hour } from './palettes';
import type { PlaceName } from './places/places';
import type { SightName } from './sights';
import type { WeatherName } from './weather';

/**
 * Names that only suggest another one, unless the text excludes it: a winter can be without snow. Of those that suggest
 * a place, the vaguest comes first.
 */
export const suggestions = {
  road: 'car',
  winter: 'snow',
  company: 'couple',
  somebody: 'person',
  work: 'room',
  shore: 'sea',
  land: 'meadow',
  sky: 'heights',
  season: 'meadow',
  river: 'summit',
  city: 'rooftop',
} satisfies Record<string, FigureName | PlaceName | WeatherName>;

type Setting = PlaceName | SightName | WeatherName | Hour | FinishName;

/** The words for all but figures; null for what no word names directly. */
const settings: Record<Setting | keyof typeof suggestions | 'animal', RegExp | null> = {
  company:
    /我们|两个人|并肩|牵手|(?<![男女])朋友|家人|合[影照]|毕业照|\b(we|us|two people|together|friends?|famil(y|ies))\b/i,
  animal: /动物|\banimals?\b/i,
  road: /公路|自驾|\b(road ?trip|highway)/i,

  somebody:
    /背影|身影|主角|我(?=[在坐站走躺骑抱]|一个人)|\b(figures?|hero|player|myself|me (?=[aio]n |at ))\b/i,

  corner: /便利店|小店|商店|[花面包]店|\b(bakery|convenience store|corner shop|store|shop)\b/i,
  platform:
    /地铁|火车|高铁|站台|月台|车站|列车|末班|\b(subway|metro|platform|station|trains?(?! (an?|the|his|her|for|with|hard)\b))\b/i,
  carriage: /车窗|车厢|(?:火车|高铁)[上里]|\b(train window|(?<!drawn )carriage|window seat)/i,
  rooftop: /楼顶|天台|屋顶|天际线|高楼|铁塔|\b(roof|skyline|skyscraper|tower)/i,
  city: /城市|都市|(?<!晚)上海|台北|北京|香港|东京|纽约|\b(taipei|tokyo|hong kong|new york|london|city|cities|downtown|urban)\b/i,
  street: /街|巷|回家|路灯|马路|霓虹|夜市|市场|小镇|胡同|弄堂|\b(street|alley|neon|lane|market|town)\b/i,
  stage:
    /舞台|演出|乐队|音乐会|演唱会|聚光灯|派对|爵士|萨克斯|\b(stage|concert|gig|spotlight|live house|bands?|party|club|theat(er|re)|jazz|saxophon\w+)\b/i,
  canal: /桥|水乡|江南|运河|渡口|\b(bridge|canal)/i,
  garden:
    /庭院|园林|院子|竹|古风|国风|宫|[寺庙]|神社|\b((chinese|japanese|zen) garden|courtyard|bamboo|temple|shrine|oriental)/i,
  underwater:
    /海底|深海|水下|珊瑚|海葵|小丑鱼|\b(underwater|under the (sea|water)|deep sea|coral|ocean floor)/i,
  sea: /(?<!上)海(?![盗报])|海[边滩]|湖|沙滩|(?<!流)浪(?!漫)|潮|港|水面|岛|冲浪|沙堡|\b(sea(?!son)|sandcastles?|ocean|coast|beach|waves?|lake|harbou?r|tide|island|surf\w*|palm)/i,
  work: /厨师|面包师|医生|大夫|护士|老师|程序员|瑜伽|[睡烤煮炒炖]|\b(chefs?|bakers?|doctors?|nurses?|teachers?|programmers?|sleep\w*|asleep|baking|yoga)\b/i,
  shore: /渔[夫民]|钓鱼|水手|海盗|船长|\b(fisher(man|men|woman)|fishing|sailors?|pirates?)\b/i,
  land: /花园|[浇种]花|[繁看]星|星[空星]|篝火|农[夫民]|牧|稻草人|\b(stars?|starry|campfire|(?<!(chinese|japanese|zen) )gardens?|gardeners?|gardening|farmers?|shepherds?|cowboys?|watering)\b/i,
  river:
    /河|溪|池塘|瀑布|冰[山川面]|滑冰|\b(rivers?|stream|creek|ponds?|waterfall|iceberg|glacier|ice skating)\b/i,
  desert: /沙漠|沙丘|荒原|戈壁|火星|\b(desert|dune|wasteland|mars)/i,
  forest: /[森雨]林|树林|林间|丛林|\b((rain)?forest|woods?|jungle)\b/i,
  tree: /(?<!圣诞)树|樱花|银杏|公园|操场|游乐场|\b((?<!christmas )trees?|sakura|cherry blossoms?|ginkgo|park|playground)\b/i,
  meadow:
    /草原|田野|原野|麦|花海|花田|薰衣草|野花|草地|农场|球场|\b(meadow|field|grass|prairie|wildflower|farm(?!er)|golf|lavender)/i,
  season: /春天|夏天|\b(summer|spring)/i,
  summit: /雪山|山峰|湖泊|倒影|\b(summit|peak|alps|reflection)/i,
  mountains: /山|谷|雪原|滑雪|雪地|\b(mountain|hill|valley|snowfield|ski(s|ers?|ing)?|in the snow)/i,
  sky: /云|天空|\b(clouds?|sky|heaven)\b/i,
  space:
    /宇宙|太空|星球|行星|银河|星河|星图|轨道|卫星|月球|\b(space|planet|galaxy|cosmos|orbit|universe|on the moon)\b/i,
  room: /房间|卧室|教室|厨房|医院|病房|餐厅|食堂|办公室|健身房|工[坊作]室?|生日派对|[图书咖啡茶画]馆|咖啡[厅店]|书[店房]|做饭|做菜|包饺子|讲课|上课|睡觉|壁炉|窗|室内|在家|家[里中]|沙发|\bcaf[eé]|\b((bed|class|living ?|bath)?rooms?|kitchen|coffee shop|restaurant|library|office|hospital|gym|workshop|fire(place|side)|cooking|knitting|windows?|at home|birthday party|indoors?|interior|sofa)\b/i,
  pane: /雨滴|玻璃(?!杯)|模糊|\b(raindrop|glass(?!es| of)|bokeh|blur)/i,
  waves: /抽象|渐变|流动|极光|色块|\b(abstract|gradient|flow|aurora|fluid)/i,
  tiles: /几何|包豪斯|图案|\b(geometr|bauhaus|pattern|grid)/i,
  blossom: /绽放|花朵|花开|莲|荷|\b(blossom|bloom|lotus|petal)/i,
  botanical: /植物|花纹|印花|\b(botanical|floral|leaves)/i,
  cutouts: /剪纸|拼贴|\b(cut-?outs?|collage|paper ?cut)/i,

  sun: /太阳|烈日|\bsun\b/i,
  moon: /月[亮光色]|[明满圆弯残]月|赏月|中秋|\b(mid-autumn|(?<!on the )moon|moonli(gh)?t)\b/i,
  rainbow: /彩虹|\brainbows?\b/i,
  fireworks: /烟花|烟火(?!气)|焰火|鞭炮|\bfireworks?\b/i,
  rain: /雨(?!林)|\b(rain(?!bow|forest)|storm|drizzle)/i,
  snow: /雪(?![山原地])|\bsnow/i,
  winter: /冬|雪[山原地]|\bwinter/i,
  petals: /樱|桃花|梨花|花瓣|桂花|春(?![节晚联])|\b(petal|cherry|sakura|spring)/i,
  leaves: /落叶|(?<!中)秋|枫|\b((?<!mid-)autumn|fall(en)? leaves|maple)/i,
  fireflies: /萤火|\bfirefl/i,

  neon: /霓虹|赛博|未来|\b(neon|cyber|synthwave|futuristic|retrowave)/i,
  aurora: /极光|\b(aurora|northern lights)/i,
  violet: /紫|梦|\b(purple|violet|dream)/i,
  night:
    /夜|晚上|(?<![\d一二三四五六七八九十个岁蜜])月(?!饼)|凌晨|星|烟[花火]|鞭炮|中秋|篝火|火堆|\b(mid-autumn|campfire|night|midnight|moon|moonli(gh)?t|dark|stars?|starry|fireworks?)\b/i,
  dawn: /清晨|早晨|早上|黎明|日出|晨|雾|\b(dawn|morning|sunrise|mist|fog)/i,
  dusk: /黄昏|日落|夕阳|晚霞|落日|傍晚|\b(dusk|sunset|evening|golden hour)/i,
  autumn: /(?<!中)秋|枫|金色|麦|\b((?<!mid-)autumn|gold|maple|harvest)/i,
  spring: /春(?![节晚联])|粉|\b(spring|pink|pastel)/i,
  day: /夏|太阳|彩虹|热带|晴|白天|白昼|阳光|蓝天|午后|[上中下]午|\b(summer|sunny|sunlight|(?:after)?noon|day ?(light|time)|blue sky|sun\b|rainbow|tropical)/i,
  cream: /极简|留白|日系|复古|\b(minimal|vintage|retro|beige)/i,

  watercolour: /水彩|淡彩|\bwater-?colou?r/i,
  oil: /油画|印象派|厚涂|梵高|\b(oil paint|impasto|impressionis)/i,
  ink: /水墨|国画|墨|书法|\b(ink wash|ink painting|sumi|calligraph)/i,
  mono: /黑白|单色|素描|\b(black and white|monochrome|b&w|noir)/i,
  film: /胶片|胶卷|老照片|写真|\b(film|analog|kodachrome|35mm|polaroid)\b/i,
  pixels: /像素|\b(pixel|8-?bit|16-?bit)/i,
  print: /版画|丝网|海报|波普|\b(risograph|halftone|screen ?print|poster|pop art)/i,

  heights: null,
  table: null,
  overcast: null,
  frost: null,
  plain: null,
};

const figureWords = Object.fromEntries(Object.entries(figures).map(([name, { words }]) => [name, words]));

/** What people call each name. Of two names for one word, the first counts as named first. */
export const meanings: Record<string, RegExp | null> = {
  portrait: /肖像|人像|头像|特写|脸|眼睛|表情|\b(portrait|face|close-?up|eyes|headshot)\b/i,
  ...figureWords,
  ...traits,
  ...settings,
};
