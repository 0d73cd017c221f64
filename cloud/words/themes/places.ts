import type { Themes } from './theme';

export const places = {
  hometown: {
    match: /故乡|家乡|老家|村|乡下|\bhome ?town|\bvillage|countryside/i,
    zh: [
      '故鄉',
      '故鄉越走越小 小成一句口音 / 我一開口 田埂就亮晶晶',
      '村口的樹 還站在老地方 / 像在等誰 放學回家吃糖',
    ],
    en: [
      'my hometown',
      'My hometown’s shrunk to how I say a word / One vowel, and the fields, the dogs, are heard',
      'The tree still stands there at the village gate / It looks like someone who’s prepared to wait',
    ],
  },
  home: {
    match:
      /(?<!国|大|专|作|画|玩|一)家(?!具|长|伙|族|乡|教)|到家|\bhome\b(?!work)|\bhouse\b(?! music)|🏠|🏡/i,
    zh: [
      '回家的路',
      '鑰匙轉一圈 家就認出我 / 拖鞋歪在門口 像剛剛跑過',
      '家的方向 不用誰來指路 / 聞到飯香 腳自己會加速',
      '樓上那盞燈 留給晚歸的人 / 原來家 就是有人還在等',
    ],
    en: [
      'the way home',
      'One turn of the key, and home says my name / The shoes by the door are always the same',
      'My feet know home, they never need a sign / The smell of dinner pulls them like a line',
      'A light upstairs for anybody late / I think that home is someone who will wait',
    ],
  },
  city: {
    match: /城市|都市|霓虹|大楼|\bcity\b|\bcities\b|downtown|\bneon|skyline|🏙/i,
    zh: [
      '城市',
      '城市的燈 亮得像不會累 / 我從縫裡走過 影子排成隊',
      '這座城市 有一千萬扇窗 / 我只記得 你亮著的那一方',
      '城市把星星 都換成了路燈 / 低著頭走的人 也有光可以等',
    ],
    en: [
      'the city',
      'The city never says that it is tired / It hums all night, electric and inspired',
      'Ten million windows, all the city’s eyes / And only one of them I recognise',
      'The city hung its stars down low, as lamps / For people counting change and licking stamps',
    ],
  },
  street: {
    match: /街|巷|马路|弄堂|胡同|\bstreets?\b|\balley|sidewalk|\bcorner\b/i,
    zh: [
      '老街',
      '老街的招牌 缺了一半筆畫 / 我照樣認得 像認得你的沙啞',
      '巷子很窄 窄得剛好並肩 / 再寬一點 就會走得太遠',
      '老街的貓 比門牌還要準 / 它坐在哪裡 哪裡就有人等',
    ],
    en: [
      'the old street',
      'Half of the letters on the street sign fell / I read it still; I know your voice as well',
      'The street was narrow, room for only two / I’d never had to walk so close to you',
      'The street cat knows the houses by who’s kind / She’s sitting at the one that you should find',
    ],
  },
  library: {
    match: /书(?!记|包)|图书馆|阅读|诗|\bbooks?\b|\blibrary|\bpoems?\b|\bpoetry|📖|📚/i,
    zh: [
      '舊書',
      '翻到舊書 掉出一張書籤 / 那年的折角 還停在你那一篇',
      '圖書館很靜 靜得聽見翻頁 / 你抬一下頭 我讀錯了一整夜',
    ],
    en: [
      'an old book',
      'I opened an old book, a leaf fell out / It marked the line that you had talked about',
      'The library so still you hear a page / You lifted up your eyes, I lost my place',
    ],
  },
  school: {
    match: /校园|学校|教室|同桌|同学|放学|操场|\bschool|classroom|\bcampus|\bcollege|classmate|🏫/i,
    zh: [
      '教室',
      '教室的風扇 轉著同一個夏天 / 粉筆灰落在 你借我的筆記邊',
      '下課鈴響 走廊變成大海 / 我逆著人潮 假裝偶然走來',
      '課桌上的刻痕 是誰的名字縮寫 / 十年以後 還沒有跟同桌道別',
    ],
    en: [
      'the classroom',
      'The classroom fan keeps turning out one June / Chalk dust is falling on the afternoon',
      'The school bell rings, the hallway is a sea / I swim upstream so you run into me',
      'Initials carved across the classroom wood / Ten years of polish did them little good',
    ],
  },
  cafe: {
    match: /咖啡|拿铁|奶茶|\bcoffee|\bcaf[eé]|\blatte|espresso|☕/i,
    zh: [
      '咖啡',
      '{}涼了 話題還冒著煙 / 你說再坐一下 就坐到了雨天',
      '{}的第一口 總是有點燙嘴 / 像喜歡一個人 明知道還是會',
      '靠窗的位子 {}冒著一點煙 / 你遲到十分鐘 我賺到十分鐘的雨天',
    ],
    en: [
      'coffee',
      'The coffee’s cold by now, but we are not / You say just five more minutes; that’s a lot',
      'A heart of foam that leans with every sip / My coffee’s trying not to let it slip',
      'The window seat, two coffees, one is mine / You’re ten late, and the rain is doing fine',
    ],
  },
  tea: {
    match: /茶|\btea\b|🍵/i,
    zh: [
      '一壺茶',
      '茶泡到第三道 才說出真心話 / 前兩道 都在聊天氣和花',
      '茶杯放下 熱氣寫了一個字 / 我還沒認出 它就散成日子',
    ],
    en: [
      'a cup of tea',
      'The third cup of the tea is where you’re true / The first two were for weather, how-are-you',
      'The steam above the tea had drawn a word / It went before I’d read it, but I heard',
    ],
  },
  sweets: {
    match:
      /巧克力|糖(?!醋|尿)|蛋糕|冰淇淋|甜品|甜点|chocolate|\bcand(?:y|ies)|\bcakes?\b|ice cream|cookie|🍫|🍰|🍭/i,
    zh: [
      '一點甜',
      '口袋裡的糖 化成小小的海 / 手指黏黏的 捨不得分開',
      '最後一口甜 我們推來推去 / 推到了天黑 被弟弟吃了下去',
    ],
    en: [
      'something sweet',
      'The candy melted to a little sea / My fingers stuck together, you and me',
      'We passed the last sweet bite from me to you / Until your little brother took the two',
    ],
  },
  bar: {
    match: /酒(?!店)|喝醉|微醺|\bwine|\bbeer|\bwhisk|\bbar\b|\bdrunk|\bpub\b|🍷|🍺/i,
    zh: [
      '半杯酒',
      '酒只倒半杯 另一半留給話 / 話說到一半 剩下的敬它',
      '酒館打烊 椅子都倒立著 / 只有我們 還站著唱歌',
    ],
    en: [
      'half a glass of wine',
      'I fill the wine up halfway, leave some room / For all the things we say too late, too soon',
      'The bar is closed, the chairs are upside down / We’re still upright, the last two in the town',
    ],
  },
  kitchen: {
    match:
      /厨房|晚饭|早餐|年糕|面条|拉面|泡面|螺蛳粉|[米炒酸]粉|米线|麻辣烫|火锅|饺子|包子|烧烤|红烧肉|排骨|[菜鸡鱼]汤|饭(?!店|圈)|\bcook|\bkitchen|\bdinner|noodle|\bsoup|\bstew|\bpizza|breakfast|dumpling|🍜|🍲|🥟/i,
    zh: [
      '廚房',
      '廚房的鍋 咕嘟咕嘟說話 / 窗上的霧 有人畫了一朵花',
      '{}的熱氣 蓋住整張臉 / 抬起頭來 你就在對面',
      '砧板上的聲音 比鬧鐘還溫柔 / 我躺在床上 猜今天有魚頭',
    ],
    en: [
      'the kitchen',
      'The kitchen pot has such a lot to say / You drew a flower where the steam turned grey',
      'A bowl of noodles steaming up my face / I lift my head, and you are in your place',
      'The chopping board’s a kinder sort of bell / I lie in bed and tell the soup by smell',
    ],
  },
  room: {
    match:
      /房间|房子|公寓|出租屋|出租房|学区房|买房|房[贷租]|搬家|apartment|\brooms?\b|\bmortgage|moving out/i,
    zh: [
      '空房間',
      '空房間 說一句話有兩句回答 / 我們坐地上 把箱子當成家',
      '搬走那天 牆上留著一塊白 / 那張舊海報 在那裡住過來',
    ],
    en: [
      'an empty room',
      'An empty room says every sentence twice / We sat on boxes, and the floor was nice',
      'The day we moved, a pale square on the wall / The poster’s ghost was last to leave the hall',
    ],
  },
  crowd: {
    match: /人海|人群|人潮|\bcrowd/i,
    zh: [
      '人海',
      '人群像潮水 你是不動的岸 / 我被推遠 又被推到你身旁站',
      '一千件外套 從我身邊經過 / 只有你那件 停下來看我',
    ],
    en: [
      'the crowd',
      'The crowd’s a tide and you’re the only shore / It pulled me off, then pushed me in once more',
      'A thousand coats went by me in the crowd / And only yours said anything out loud',
    ],
  },
  lighthouse: {
    match: /灯塔|lighthouse/i,
    zh: [
      '燈塔',
      '燈塔每晚 把海梳一遍 / 怕有哪條船 忘了靠岸邊',
      '燈塔看著遠方 遠方也看它 / 誰都沒有 先說一句話',
    ],
    en: [
      'the lighthouse',
      'The lighthouse combs the water every night / For any boat that’s tangled out of sight',
      'The lighthouse keeps on asking, round and round / The sea says nothing, which is quite a sound',
    ],
  },
  campfire: {
    match: /篝火|露营|火堆|campfire|bonfire|camping|🏕|🔥/i,
    zh: [
      '篝火',
      '篝火噼啪 說著沒人懂的話 / 火星飛上去 有一顆不回家',
      '大家圍著火 影子圍著大家 / 誰先唱一句 夜就開了花',
    ],
    en: [
      'the campfire',
      'The fire is talking in its crackled way / One spark flew up and thought that it would stay',
      'We circle round the fire, our shadows too / Somebody hums a line; the night hums through',
    ],
  },
  window: {
    match: /窗(?!口期)|\bwindows?\b/i,
    zh: [
      '窗台',
      '窗子裝著 一小塊天空 / 我給它澆水 等它長出彩虹',
      '擦乾淨窗 才知道天沒有陰 / 是我太久 沒有看得那麼清',
    ],
    en: [
      'my window',
      'My window owns a little square of sky / I wave to it, and now and then birds fly',
      'I wiped the window and the sky was clear / It hadn’t rained out there for half a year',
    ],
  },
  rooftop: {
    match: /屋顶|天台|楼顶|\broof/i,
    zh: [
      '天台',
      '天台的風 比樓下早到一步 / 我們躺成大字 數飛機的路',
      '天台上晾著 床單和心事 / 吹一個下午 都輕得像紙',
    ],
    en: [
      'the rooftop',
      'The rooftop gets the wind before the street / We counted planes and kicked our tired feet',
      'We hung our sheets and troubles on the roof / By four o’clock they’d dried; the wind is proof',
    ],
  },
  garden: {
    match: /院子|花园|阳台|\bgarden|backyard|balcon/i,
    zh: [
      '院子',
      '院子裡的椅子 等著曬太陽 / 誰坐下去 誰就有故事講',
      '給院子澆水 也澆濕了鞋 / 泥土打了個嗝 冒出一片葉',
    ],
    en: [
      'the garden',
      'The garden chair is waiting for the sun / Sit down, it has a story for each one',
      'I watered all the garden and my shoe / The earth said thanks; a leaf or two came through',
    ],
  },
  store: {
    match: /便利店|超市|小卖部|convenience store|corner store|supermarket|🏪/i,
    zh: [
      '便利店',
      '便利店的門 叮咚地歡迎 / 半夜三點 它是最亮的表情',
      '便利店的燈 照著我和關東煮 / 兩個都冒著氣 都沒什麼苦',
    ],
    en: [
      'the corner store',
      'The corner store still chimes when you walk in / At three a.m. it’s got the brightest grin',
      'The store light’s shining on the soup and me / We both are steaming, warm as we can be',
    ],
  },
  market: {
    match: /市场|夜市|市集|赶集|\bmarket(?!ing)/i,
    zh: [
      '市集',
      '市場的早晨 蔥比人清醒 / 討價還價裡 有最暖的人情',
      '市場的秤 又多給了我一兩 / 大嬸說 長身體的人要胖',
    ],
    en: [
      'the market',
      'The market wakes, the onions first of all / There’s kindness in the haggling at each stall',
      'The market lady dropped in one plum more / “You’re thin,” she said; she’d said it all before',
    ],
  },
  bridge: {
    match: /桥|\bbridges?\b|🌉/i,
    zh: [
      '那座橋',
      '橋把兩岸 牽成一對老朋友 / 我站在中間 不知先跟誰走',
      '過橋的時候 我們都放慢一點 / 好像走完它 就要說再見',
    ],
    en: [
      'the bridge',
      'The bridge holds hands with both sides of the town / I stood between and let the sun go down',
      'Crossing the bridge we both slowed down our feet / As if goodbye were waiting on the street',
    ],
  },
} satisfies Themes;
