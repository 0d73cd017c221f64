/** A pattern for any of the words. Chinese is in simplified characters; English words are whole ones. */
const words = (chinese: string, english: string) =>
  new RegExp(
    `${chinese.trim().split(/\s+/).join('|')}|\\b(?:${english.trim().split(/\s+/).join('|')})\\b`,
    'i',
  );

const anyOf = (...patterns: RegExp[]) => new RegExp(patterns.map(({ source }) => source).join('|'), 'i');

// Words for people. Some say more than that somebody is there.

const women = words(
  `女孩 女生 女人 女子 女士 女性 女朋?友 女郎 少女 美女 妇女 闺蜜 姑娘 妈妈 母亲(?!节) 外婆 奶奶 姥姥 婆婆 阿姨 大妈 老太太 小?姐姐 姐妹 妹妹 女儿 孙女 妻子 老婆 新娘
  女王 公主 女巫 女侠 仙女 美人鱼`,
  `(?:fisher|fire|police|business|sports)?wom[ae]n girls? lad(?:y|ies) mothers?(?!'s\\sday) mom mum grandmothers? grandma granny sisters? aunts? girlfriends?
  (?:grand)?daughters? wife brides? queens? princess(?:es)? heroine witch(?:es)? waitress actress ballerinas?`,
);
const men = words(
  `男孩 男生 男人 男子 男士 男性 男朋?友 少年 小伙 [小帅]哥 爸爸 父亲(?!节) 牛仔(?![裤布衣外]) 爷爷 外公 姥爷 大[叔爷] 叔叔 伯伯 哥哥 弟弟 兄弟 儿子 孙子 丈夫 老公 新郎 [渔农樵车船]夫
  铁匠 国王 王子 和尚 (?<!首)先生`,
  `(?:fisher|fire|police|post|mail|sales|business|crafts|gentle|sports)?m[ae]n (?:cow)?boys? guys? fathers?(?!'s\\sday) dad(?:dy)? grandfathers? grandpa
  brothers? uncles? boyfriends? (?:grand)?sons? husband grooms? kings? princes? blacksmiths? monks?`,
);
const children = words(
  '(?<![男女])孩子 小孩 小朋友 小学生 宝宝 婴儿 幼儿 儿童 女儿 儿子 孙女 孙子',
  '(?:grand)?child(?:ren)? kids? bab(?:y|ies) toddlers? (?:grand)?(?:daughter|son)s?',
);
const youths = words(
  '女孩 男孩 女生 男生 少女 少年 姑娘 小伙 学生 [高初]中生',
  'girls? boys? teen\\w* students? schoolgirls? schoolboys?',
);
const elders = words(
  '老人 老头 老太太 老奶奶 老爷爷 爷爷 奶奶 外婆 外公 姥姥 姥爷 老伯',
  'grand(?:mother|father|ma|pa|parent)s? granny',
);
const trades = words(
  `我(?=[和跟与](?![^，。]{0,6}(?<![男女])朋友)) (?<=[和跟与着])我(?![^，。在一坐站走去看]) (?<![别其他它旁器星雪草动迷惊感私木])人(?![生间工类行造偶节掌]) (?<![航动复满])员 运动员 [老教厨律医牧乐巫大]师 邮[差递]员? (?:超级)?英雄 超人 稻草人 仙[女子] 天使 美人鱼 精灵 (?:魔术|理发|摄影|工程|设计|面包|调酒|舞蹈)师
  医生 大夫 [铁木石鞋]匠 [画作]家 (?<=[一两几\\d][位名])[^，。的]{1,3}[家师员者手工匠长士生] (?:音乐|艺术|科学|探险|钢琴)家 [水猎骑射舵]手 (?:拳击|吉他)手 [护武骑战道]士 士兵 警察 保安 司机
  [农渔牧]民 [海强]盗 商贩 小贩 老板 [游旅顾包剑侠]客 [行记学忍舞歌]者 歌手 [船队校村]长 剑客 将军 皇[帝后] 模特 明星 主播 邻居 同[学事] 侦探 教授 博士 小丑(?!鱼)`,
  `persons? people super(?:hero(?:es)?|man|woman) somebody someone (?:me|I)(?=\\sand\\b(?!.{0,9}\\bfriend)) (?<=\\b(?:my\\s(?!friend)\\w+\\s)and\\s)(?:me|I) chefs? cooks? bakers? baristas? nurses? doctors? teachers? knights? soldiers? warriors? fighters? firefighters?
  farmers? workers? sailors? pirates? captains? gardeners? painters? writers? poets? singers? guitarists? pianists? violinists? drummers?
  musicians? busker artists? scientists? tourists? florists? dentists? samurais? ninjas? officers? detectives? pilots? drivers? hunters?
  shepherds? boxers? athletes? players? runners? skaters? surfers? skiers? hikers? dancers? scarecrows? wizards?(?!\\shat) clowns? fair(?:y(?!\\s(?:tale|light|dust))|ies) angels? mermaids? elf elves djs? travell?ers? strangers?
  vendors? models? emperors? empress neighbou?rs? classmates? backpackers? climbers? gamers? swimmers? divers? lifeguards? priests? nuns? waiters? barbers? tailors? carpenters? mechanics? engineers? astronomers? magicians? parents? adults?`,
);

/** The words that call for each motif. The names on the left are also used in seeds. */
export const meanings: Record<string, RegExp> = {
  portrait: /肖像|人像|头像|特写|脸|眼睛|表情|\b(portrait|face|close-?up|eyes|headshot)\b/i,
  couple: /情侣|恋人|爱人|夫妻|夫妇|\b(couple|lovers?)\b/i,
  company:
    /我们|两个人|并肩|牵手|(?<![男女])朋友|家人|合[影照]|毕业照|\b(we|us|two people|together|friends?|famil(y|ies))\b/i,
  umbrella: /伞|\bumbrella/i,
  bicycle: /(?<=骑[^，。！？]{0,4})(?<![机托动瓶])车|骑行|单车|自行车|\b(bicycl|cycl|bikes?\b)/i,
  reader: /读书|看书|阅读|\b(reading|reader)\b/i,
  lighthouse: /灯塔|\blighthouse/i,
  singer: /歌手|演唱|唱歌|歌者|\b(singers?|singing|vocalist)\b/i,
  guitarist: /弹吉他|吉他手|\b(guitarist|guitar player|playing (?:the |a )?guitar|busker)/i,
  dancer: /跳舞|舞者|舞蹈|芭蕾|\b(danc|ballet|ballerina)/i,
  astronaut: /宇航员|太空人|航天员|\bastronaut/i,
  cat: /(?<!熊)猫(?!头鹰)|喵|\b(cats?|kittens?)\b/i,
  dog: /狗|犬|金毛|柯基|哈士奇|拉布拉多|\b(dogs?|pupp(y|ies)|corgi|husky|labrador|(golden )?retriever|poodle)\b/i,
  deer: /(?<!长颈)鹿|\b((rein)?deer|stag|fawn)s?\b/i,
  fox: /狐|\bfox/i,
  wolf: /狼|\bwol(f|ves)\b/i,
  panda: /熊猫|\bpanda/i,
  bear: /熊(?!猫)|\b(bears?|bear cubs?|grizzly)\b/i,
  tiger: /老?虎|\btigers?\b/i,
  horse: /(?<![河斑海木罗拿])马(?![路上拉戏桶克尔来达尾])|\b(horses?|pon(y|ies)|stallion|mare|foal)\b/i,
  cow: /(?<![蜗天])牛(?![仔奶排肉津顿])|\b(cows?|cattle|calf|bulls?|oxen)\b/i,
  camel: /骆驼|\bcamels?\b/i,
  elephant: /[大小头只]象|象群|\belephants?\b/i,
  penguin: /企鹅|\bpenguins?\b/i,
  lion: /狮(?!子座)|\blions?\b/i,
  pig: /猪(?![肉排])|\b(pigs?|piglets?)\b/i,
  sheep: /羊(?![肉毛绒])|\b(sheep|lambs?|goats?)\b/i,
  monkey: /猴|孙悟空|\b(monkey|ape|gorilla)s?\b/i,
  chicken: /鸡(?![肉蛋尾翅汤])|\b(chickens?(?! soup)|hens?|roosters?|chicks?)\b/i,
  turtle: /龟|\b(turtle|tortoise)s?\b/i,
  squirrel: /松鼠|\bsquirrels?\b/i,
  giraffe: /长颈鹿|\bgiraffes?\b/i,
  dinosaur: /恐龙|\b(dinosaurs?|t-rex)\b/i,
  unicorn: /独角兽|\bunicorns?\b/i,
  zebra: /斑马(?!线)|\bzebras?\b/i,
  frog: /[青树牛]蛙|蟾蜍|\b(frog|toad)s?\b/i,
  hedgehog: /刺猬|\bhedgehogs?\b/i,
  mouse: /老鼠|[仓小]鼠|\b(mouse|mice|hamsters?|rats?)\b/i,
  snail: /蜗牛|\bsnails?\b/i,
  crab: /螃蟹|\bcrabs?\b/i,
  snake: /蛇|\bsnakes?\b/i,
  bee: /蜜蜂|\b(bumble)?bees?\b/i,
  octopus: /章鱼|\boctopus/i,
  jellyfish: /水母|\bjellyfish\b/i,
  ghost: /幽灵|鬼魂|\bghosts?\b/i,
  duck: /鸭|(?<!企)鹅|\b(swans?|g(oo|ee)se)\b|\bduck(s|lings?)?\b/i,
  owl: /猫头鹰|\bowls?\b/i,
  butterfly: /蝴蝶|蝶|\bbutterfl(y|ies)\b/i,
  dragon: /(?<![恐水])龙(?![虾卷])|\bdragons?\b/i,
  alien: /外星人|\baliens?\b/i,
  robot: /机器人|\b(robots?|android)\b/i,
  castle: /城堡|宫殿|童话|\b(castle|palace|fairy ?tale)/i,
  rabbit: /兔|\b(rabbit|bunny|bunnie|hare)s?\b/i,
  bird: /鸟|鸥|燕|鹤|雁|鸽|(?<!头)鹰|鹦鹉|麻雀|鹭|\b(birds?|(sea)?gulls?|swallows?|cranes?|pigeons?|doves?|eagles?|hawks?|parrots?|sparrows?|crows?|herons?)\b/i,
  animal: /动物|\banimals?\b/i,
  dolphin: /海豚|\bdolphins?\b/i,
  whale: /鲸|\bwhales?\b/i,
  fish: /(?<![鲸钓])鱼(?!网|竿|船)|锦鲤|\b(fish|goldfish|koi|carp|salmon|trout)\b/i,
  car: /汽车|开车|[跑卡轿]车|出租车|计程车|(?<=[没有无辆])车(?![站窗厢票])|\b(cars?|taxis?|trucks?|driv(e|ing))\b/i,
  road: /公路|自驾|\b(road ?trip|highway)/i,
  boat: /(?<!飞)船(?![长员夫])|帆|舟|甲板|\b(boat|sail(?!or)|ship|yacht|ferry|canoe)/i,
  balloon: /热气球|\bhot[- ]air balloon/i,
  balloons: /(?<!热)气球|(?<!\bhot[- ]air )\bballoon/i,
  rocket: /火箭|飞船|\b(rocket|spaceship)/i,
  bus: /[公校]交?[车巴]|巴士|大巴|\bbus(es)?\b/i,
  tent: /帐篷|露营|蒙古包|\b(tents?|camping|yurts?)\b/i,
  cactus: /仙人掌|\bcact(us|i)\b/i,
  mushroom: /蘑菇|\bmushrooms?\b/i,
  pumpkin: /南瓜|万圣节|\b(pumpkins?|halloween)\b/i,
  watchtower: /长城|\bgreat wall\b/i,
  irontower: /铁塔|\beiffel/i,
  motorbike: /摩托|机车|电[动瓶]车|\b(motor(bike|cycle)s?|scooters?)\b/i,
  airliner: /(?<!纸)飞机(?!票)|(?<!paper )\b((air)?planes?|jets?|airliner)\b/i,
  plane: /纸飞机|\bpaper plane/i,
  kite: /风筝|\bkites?\b/i,
  ball: /(?<![气地星月环全雪眼])球(?![场员迷队星衣鞋])|\b((foot|basket|beach ?|soccer ?)?balls?|football|soccer)\b/i,
  house:
    /[木小房老]屋|房子|农舍|别墅|民居|\b((farm)?(?<!deep |tech )houses?(?! music)|cabins?|cottages?|huts?)\b/i,
  waterfall: /瀑布|\bwaterfalls?\b/i,
  pyramids: /金字塔|\bpyramids?\b/i,
  snowman: /雪人|\bsnowm[ae]n\b/i,
  campfire: /篝火|营火|火堆|\b(camp|bon)fires?\b/i,
  christmas: /圣诞(?!老)|\b(christmas|xmas)\b/i,
  wheel: /摩天轮|\bferris wheel/i,
  lantern: /灯笼|花灯|元宵|\blantern/i,
  violin: /小提琴|\b(violin(ist)?|fiddle|strings)\b/i,
  zither: /古琴|古筝|琴弦|\b(guqin|guzheng|zither)/i,
  piano: /钢琴|琴键|\bpian(o|ist)s?\b/i,
  guitar: /吉他|\bguitar/i,
  drums: /鼓|\bdrum/i,
  microphone: /麦克风|话筒|\bmic(rophone)?\b/i,
  record: /唱片|黑胶|\b(vinyl|record player|records?)\b/i,
  cassette: /磁带|卡带|\b(cassette|mixtape)/i,
  headphones: /耳机|\b(headphone|earphone)/i,
  mug: /咖啡(?![馆厅店])|茶(?![馆室])|杯|\b(coffee(?! shop)|tea(?!house)|mugs?|cups?|latte)\b/i,
  noodles:
    /面条|[汤泡炒拌肉]面|饺|粥|拉面|碗|(?<![做煮])饭(?!店)|寿司|烤[串肉鸭]|面包(?![师店])|三明治|火锅|美食|食物|晚餐|\b(noodle|ramen|sushi|sandwich|bread|pies?\b|salad|steak|soup|food|dinner|meal|dumpling|rice|pasta)/i,
  carrot: /胡萝卜|\bcarrots?\b/i,
  wine: /[红白啤]酒|葡萄酒|香槟|鸡尾酒|果汁|\b(wine|beers?|champagne|cocktails?|juice)\b/i,
  pizza: /[披比]萨|\bpizzas?\b/i,
  burger: /汉堡|\b(ham|cheese)?burgers?\b/i,
  icecream: /冰淇淋|冰激凌|雪糕|\bice ?cream/i,
  cake: /蛋糕|生日|甜点|\b(cake|birthday|dessert)/i,
  fruit:
    /水果|苹果|[橘橙]子|葡萄|柠檬|草莓|西瓜|\b(fruit|apple|oranges|lemon|grape|peach|strawberr|cherries|melon)/i,
  sunflowers: /向日葵|葵花|\bsunflower/i,
  flowers: /花瓶|花束|玫瑰|百合|郁金香|静物|\b(vase|bouquet|roses?|tulips?|still life|flowers?)\b/i,
  book: /书(?![店房包法馆])|诗(?!人)|日记|\b(books?|poems?|diary)\b/i,
  candle: /蜡烛|烛光|\bcandle/i,
  camera: /相机|\bcamera/i,
  letter: /信(?![号心任])|邮(?![差递])|\b(letters?|mail|envelope)\b/i,

  person: anyOf(women, men, children, youths, elders, trades),
  somebody:
    /背影|身影|主角|我(?=[在坐站走躺骑抱]|一个人)|\b(figures?|hero|player|myself|me (?=[aio]n |at ))\b/i,
  woman: anyOf(women, /女|\b(she|her|female \w+)\b/),
  man: anyOf(men, /男|\b(he|his|male \w+)\b/),
  child: children,
  old: elders,
  young: youths,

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
    /海底|深海|水下|水母|珊瑚|海葵|小丑鱼|\b(underwater|under the (sea|water)|deep sea|coral|ocean floor)/i,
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
  mountains: /山|谷|雪原|滑雪|雪地|长城|\b(mountain|hill|valley|snowfield|ski(s|ers?|ing)?|in the snow)/i,
  sky: /云|天空|\b(clouds?|sky|heaven)\b/i,
  heights: /飞机|(?<!paper )\b(air)?planes?\b/i,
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
};
