import type { Themes } from './theme';

export const nature = {
  osmanthus: {
    match: /桂花|osmanthus/i,
    zh: [
      '桂花香',
      '桂花開了 整條巷子都知道 / 香氣先到家 我後腳才到',
      '一樹桂花 把秋天說得很小聲 / 聞到的人 都慢下來等',
      '風一過 桂花落在我的肩 / 我捨不得拍 帶著它走了好遠',
    ],
    en: [
      'osmanthus',
      'Osmanthus told the alley it was fall / The scent came home before I did at all',
      'Osmanthus speaks of autumn very low / And everybody, breathing in, walks slow',
      'A little gold osmanthus on my sleeve / I let it ride, it didn’t want to leave',
    ],
  },
  cherryBlossom: {
    match: /樱花|sakura|cherry (?:blossom|tree|petal)|🌸/i,
    zh: [
      '櫻花',
      '櫻花落得 比告白還快 / 一句話沒說完 已經鋪滿月台',
      '櫻花樹下 我們借了一塊草地 / 風吹一陣 杯子裡多了一個春季',
    ],
    en: [
      'cherry blossom',
      'Cherry petals falling faster than a vow / I had a thing to say, it’s covered now',
      'We borrowed grass below the cherry tree / A petal landed in your cup of tea',
    ],
  },
  flower: {
    match:
      /(?<!火|烟|雪|浪)花(?!钱|费|了|时间|光|生|莲|都|絮)|玫瑰|向日葵|\bflower|\broses?\b|blossom|\btulip|\blil(?:y|ies)\b|sunflower|🌹|🌻|🌷|💐/i,
    zh: [
      '花香',
      '花開的聲音 比心跳還輕 / 我蹲下來 聽了很久才聽清',
      '路過花店 買了一枝不為誰 / 只想讓房間 也有人陪',
      '陽台的花 今天比我先醒 / 我給它水 它給我一點心情',
    ],
    en: [
      'flowers',
      'A flower opens softer than a heart / I knelt to listen and I heard it start',
      'I bought one flower, not for anyone / The room looked up as if it saw the sun',
      'The flower on my sill woke up before / I did; I gave it water; it gave more',
    ],
  },
  sea: {
    match:
      /(?<!上|青|人|脑|云)海(?!豚|鸥|默|报|鲜|关|底捞|淀|南|口|子)|沙滩|潮汐|潮水|(?<!流)浪(?!费|漫|潮)|\bseas?\b|seaside|\bocean|\bbeach|\bwaves?\b|\btides?\b|\bshores?\b|\bcoast|🌊|🏖/i,
    zh: [
      '海浪',
      '海把貝殼 一顆一顆還給岸 / 有些東西 繞了遠路才會還',
      '海浪來一次 我們就往後跳 / 褲腳都濕了 你還在笑',
      '海沒有門 誰來都開著 / 我帶了一肚子話 最後只唱了歌',
    ],
    en: [
      'the sea',
      'The sea gives back the shells it took away / Some things come home the very longest way',
      'The waves came up, we jumped and ran away / You laughed so hard you lost your shoes that day',
      'The sea has never closed a single door / I came to talk and only sang some more',
    ],
  },
  river: {
    match: /(?<!银|拔)河(?!南|北|马)|长江|江边|溪|\briver|\bstream\b|\bcreek/i,
    zh: [
      '河流',
      '河水不說話 一直往前走 / 我把紙船放下 也放開手',
      '河的對岸 有人亮起一盞燈 / 水把它的光 送到我腳跟',
    ],
    en: [
      'the river',
      'The river doesn’t talk, it just moves on / I set a paper boat down, and it’s gone',
      'Somebody lit a lamp across the river / The water brought it over with a shiver',
    ],
  },
  lake: {
    match: /(?<!江)湖(?!南|北)|\blakes?\b|\bpond/i,
    zh: [
      '湖水',
      '湖把天空 收在抽屜裡 / 一顆石子 就翻出了舊日記',
      '划到湖心 我們把船槳收起 / 讓風決定 該往哪裡去',
    ],
    en: [
      'the lake',
      'The lake had put the sky inside a drawer / One little stone, and out came something more',
      'We rowed to the middle of the lake, let go the oars / And let the wind choose from a hundred shores',
    ],
  },
  mountain: {
    match: /(?<!江|中|佛|唐|火|旧金)山(?!东|西)|雪峰|登顶|\bmountain|\bhills?\b|hiking|⛰|🏔/i,
    zh: [
      '遠山',
      '山沒有說話 只是站得很高 / 我喊了一聲 它替我傳到天涯海角',
      '爬到山頂 話都被風吹散 / 只剩心跳 和一片很大的藍',
    ],
    en: [
      'the mountain',
      'The mountain didn’t say a thing at all / It only gave me back my little call',
      'Up on the mountain wind took every word / My heart was all the music that I heard',
    ],
  },
  tree: {
    match: /森林|树|竹林|\bforest|\bwoods\b|\btrees?\b|🌲|🌳/i,
    zh: [
      '老樹',
      '那棵樹記得 我們刻的身高 / 它又長了一截 我們還在比誰高',
      '走進樹林 光碎了一地 / 我小心地走 像走在回憶裡',
    ],
    en: [
      'the old tree',
      'That tree still has the mark of how we grew / It went on growing; so, I hope, did you',
      'Light fell in pieces, all between the trees / I stepped around them as round memories',
    ],
  },
  field: {
    match: /田|麦|稻|草原|草地|\bfields?\b|\bmeadow|\bwheat|grassland/i,
    zh: [
      '田野',
      '風走過田野 稻穗都在點頭 / 我問它們 你是不是剛走',
      '田埂很細 我們走成一排鴨 / 誰先掉下去 誰就摘一朵花',
    ],
    en: [
      'the open field',
      'The wind went by and all the wheat field bowed / I asked it: was it you? I asked aloud',
      'We crossed the field, my shadow and the sun’s / One went ahead, the way that summer runs',
    ],
  },
  desert: {
    match: /沙漠|敦煌|骆驼|大漠|戈壁|\bdesert(?!ed)|\bdunes?\b|🏜/i,
    zh: [
      '沙漠',
      '沙漠收留了 一整片安靜 / 連我的腳印 都走得很小心',
      '沙漠在白天 把光一粒粒收好 / 夜裡攤開 就有滿天可以找',
    ],
    en: [
      'the desert',
      'The desert keeps its quiet, grain by grain / My footprints ask if they may still remain',
      'By day the desert stores the light in sand / At night it throws it upward by the hand',
    ],
  },
  island: {
    match: /(?<!半|青)岛(?!国)|\bislands?\b|🏝/i,
    zh: [
      '小島',
      '小島沒有紅燈 也沒有遲到 / 船什麼時候來 海鷗才知道',
      '我是一座島 你是經過的船 / 鳴了一聲笛 我亮了一整晚',
    ],
    en: [
      'the island',
      'The island has no trains, so no one’s late / The gulls know when the boat comes; we just wait',
      'I am an island, you a passing light / You blew your horn once; I stayed up all night',
    ],
  },
  bird: {
    match: /鸟|燕子|麻雀|海鸥|\bbirds?\b|\bswallows?\b|\bsparrow|\bseagull|🐦/i,
    zh: [
      '飛鳥',
      '一隻鳥停在 電線第三行 / 不知道自己 是句旋律的開場',
      '窗外的鳥 比鬧鐘還準時 / 它不會唱別的 只會唱開始',
    ],
    en: [
      'the birds',
      'A bird sat down upon the telephone wire / Third line, one note, a little one-bird choir',
      'The birds are up before the clock is on / They only know one word, and it is dawn',
    ],
  },
  cat: {
    match: /猫|\bcats?\b|kitten|🐱|🐈/i,
    zh: [
      '貓咪',
      '貓在窗台上 把尾巴捲成句號 / 它說今天 到這裡就好',
      '貓踩過琴鍵 彈了半句情歌 / 剩下半句 它留給我',
      '貓不回答 你叫它的每一聲 / 半夜卻來 枕著你的手睡沉',
    ],
    en: [
      'the cat',
      'The cat has curled her tail, a full stop, neat / She says today is finished and complete',
      'The cat walked on the keys and played a tune / One half a love song, aimed up at the moon',
      'The cat won’t answer when you call her in / At three she comes and sleeps against your chin',
    ],
  },
  dog: {
    match: /(?<!单身|加班|考研)狗(?!年|粮|血)|犬|金毛|\bdogs?\b|\bpupp(?:y|ies)\b|🐶|🐕/i,
    zh: [
      '小狗',
      '狗聽得出 我樓下的腳步 / 門還沒開 尾巴已經在打鼓',
      '說是我遛狗 其實是它牽我走 / 每棵樹都是 它的老朋友',
      '狗把我的鞋 藏在它的窩裡 / 它說這樣 我就哪裡都不去',
    ],
    en: [
      'the dog',
      'The dog can tell my footsteps on the stair / His tail is drumming long before I’m there',
      'I walk the dog, or else the dog walks me / He has a friend in every single tree',
      'The dog has hidden one shoe in his bed / You can’t go out with one, is what he said',
    ],
  },
  whale: {
    match: /鲸|海豚|\bwhale|\bdolphin|🐋|🐳|🐬/i,
    zh: [
      '鯨魚',
      '鯨魚唱歌 要隔一整個海洋 / 有人回答 是很久以後的晚上',
      '鯨魚沉下去 把海讓給了光 / 再浮上來時 又多會一句唱',
    ],
    en: [
      'the whale',
      'A whale sings out across the dark alone / The answer takes all night in coming home',
      'The whale went under, left the sea to light / She surfaced knowing one more song by night',
    ],
  },
  fish: {
    match: /(?<!摸)鱼(?!头|香)|\bfish\b|goldfish|🐟|🐠/i,
    zh: [
      '小魚',
      '魚的記憶 聽說只有七秒 / 它還是每次 都對著我笑',
      '魚缸裡的魚 繞了一圈又一圈 / 每次看見我 都像第一面',
    ],
    en: [
      'the little fish',
      'They say a fish forgets in seven seconds flat / It still looks pleased to see me, think of that',
      'The goldfish swims its circle, round and round / And meets me new each time, without a sound',
    ],
  },
  firefly: {
    match: /萤火虫|firefl/i,
    zh: [
      '螢火蟲',
      '螢火蟲提著 小小的燈籠 / 像有人迷路 又像有人重逢',
      '螢火蟲亮一下 夏夜就眨一下眼 / 我們都沒說話 怕吹熄了時間',
    ],
    en: [
      'fireflies',
      'Fireflies with their lanterns hanging low / Like tiny people with somewhere to go',
      'A firefly blinked and summer blinked as well / We didn’t speak for fear we’d break the spell',
    ],
  },
} satisfies Themes;
