import type { Themes } from './theme';

export const sky = {
  rainbow: {
    match: /彩虹|rainbow|🌈/i,
    zh: [
      '彩虹',
      '彩虹只站了 三分鐘那麼短 / 夠我們指著它 傻傻地喊',
      '彩虹的那頭 聽說沒有寶藏 / 只有一個人 也在往這邊望',
    ],
    en: [
      'the rainbow',
      'The rainbow only stayed as long as tea / But long enough for you to point and see',
      'There is no gold beneath the rainbow’s end / Just someone looking back, an unmet friend',
    ],
  },
  storm: {
    match: /台风|暴风|暴雨|雷|闪电|\bstorm|thunder|lightning|⛈|⚡/i,
    zh: [
      '雷聲',
      '雷聲在遠處 搬一整夜的家具 / 我們點一根蠟燭 講完所有的祕密',
      '暴風雨來吧 我已經關好窗 / 關不住的 是心裡那片海洋',
    ],
    en: [
      'the storm',
      'Thunder’s moving furniture upstairs / We light a candle, pull together chairs',
      'Let the storm come, I have locked the door / It’s only weather, I’ve seen worse before',
    ],
  },
  rain: {
    match: /雨(?!果)|\brain|drizzl|🌧|☔/i,
    zh: [
      '雨聲',
      '雨剛停 屋簷還在數拍子 / 我沒帶傘 卻帶了一句詩',
      '雨把整條街 洗成一面鏡子 / 倒影裡的我 比較像自己',
      '窗上的雨 一滴追著一滴 / 像當年我們 誰也不肯先離去',
    ],
    en: [
      'the rain',
      'Rain on the gutter, keeping easy time / I left my umbrella; every drop is mine',
      'The street is a mirror after the rain / With all of the lights upside down in the lane',
      'Rain ran its fingers down the window glass / I counted the drops and I let them pass',
    ],
  },
  snow: {
    match: /雪(?!碧|糕|茄)|\bsnow|❄|⛄/i,
    zh: [
      '初雪',
      '雪落下來 沒有一點聲音 / 像誰把整座城 輕輕抱緊',
      '踩在雪上 咯吱一步一句 / 走到路口 才發現都是你',
      '雪人站了一夜 替我們看著門 / 太陽來接他 他走得很安穩',
    ],
    en: [
      'the snow',
      'The snow came down without a single word / The softest thing this city ever heard',
      'Two lines of footprints run along the snow / Ask them where we went, they ought to know',
      'The snowman stood all night and watched the gate / The sun came by for him; he didn’t wait',
    ],
  },
  wind: {
    match: /(?<!台|作)风(?!格|险|波|水|景)|\bwind(?!ow|ing)|breeze|🍃/i,
    zh: [
      '晚風',
      '風從巷口來 翻了翻我的衣領 / 像一個老朋友 忽然叫我小名',
      '風把髮梢 吹成五線譜 / 我哼到一半 剩下的讓它補',
      '風把帽子借走 跑過三條街 / 還我的時候 多了一片落葉',
    ],
    en: [
      'the wind',
      'The wind came round and tugged me by the sleeve / Like an old friend who doesn’t want to leave',
      'I gave the wind a tune I couldn’t end / It hummed the rest along the river bend',
      'The wind ran off and wore my hat all day / And left a leaf inside it, as its pay',
    ],
  },
  sun: {
    match: /阳光|太阳|晴|好天气|天气真?好|beautiful day|sunny|\bsun(?!day|set|rise|flower)|☀|🌞/i,
    zh: [
      '陽光',
      '陽光爬過陽台 在地板上午睡 / 我輕輕繞過 不敢踩到它的尾',
      '太陽一出來 影子也想跳舞 / 我們沿著光 走最長的那條路',
      '陽光照著 晾了一半的棉被 / 晚上躺進去 聞得到天空的味',
    ],
    en: [
      'the sunlight',
      'Sunlight fell asleep upon the kitchen floor / I walked around it, closing every door',
      'The sun came out and all the shadows danced / We took the long way home and took our chance',
      'The sun spent all the day inside my sheets / Tonight I’ll sleep in sky, and it smells sweet',
    ],
  },
  cloud: {
    match: /云(?!南|端|计算|服务)|\bclouds?\b|cloudy|☁/i,
    zh: [
      '雲朵',
      '雲走得很慢 像還沒睡醒 / 我躺在草地上 替它取名',
      '一朵雲停在 老房子的屋頂 / 它不趕路 我也就停一停',
    ],
    en: [
      'the clouds',
      'A cloud went by that no one else could see / It looked like nothing, then it looked like me',
      'I named the clouds until the names ran out / That’s what a lazy sky is all about',
    ],
  },
  fog: {
    match: /雾|\bfog|\bmist/i,
    zh: [
      '薄霧',
      '霧把山藏好 又把路藏好 / 只留一盞燈 讓我慢慢找',
      '我在霧裡 喊了一聲你的名字 / 有人應我 原來是我自己',
    ],
    en: [
      'the fog',
      'The fog has put the mountains all away / And left one lamp to show me where to stay',
      'I called a name into the morning mist / And something answered that does not exist',
    ],
  },
  star: {
    match:
      /(?<!明|歌|球)星(?!期|座|巴克|级|球)|银河|极光|\bstar(?!t|e|bucks)|galaxy|milky way|northern lights|\baurora|✨|⭐|🌟/i,
    zh: [
      '星光',
      '星星一顆一顆 都來上晚班 / 我把願望 寫得很簡單',
      '銀河太遠 我只認得一顆 / 它眨一下眼 我就唱一首歌',
      '最亮那顆星 原來是一架飛機 / 沒關係 願望也可以去遠地',
    ],
    en: [
      'the stars',
      'The stars clock in for night shift, one by one / I made a wish so small it’s nearly done',
      'Of all the stars I only know one name / It blinks at me, and I can do the same',
      'The brightest star turned out to be a plane / My wish went with it, somewhere over Spain',
    ],
  },
  moon: {
    match: /月亮|月光|月色|明月|赏月|中秋|\bmoon|🌙|🌕/i,
    zh: [
      '月光',
      '月亮掛在 晾衣繩的旁邊 / 我踮起腳 就差那麼一點',
      '月光走進來 沒有脫鞋 / 坐在我床邊 陪了我一夜',
      '月亮缺了一角 不知道被誰借走 / 也許明天 就會還到我的窗口',
    ],
    en: [
      'the moon',
      'The moon is hanging on the washing line / I reached for it and nearly called it mine',
      'Moonlight came in and never wiped its feet / It sat beside me on the folded sheet',
      'Somebody borrowed one side of the moon / They’re good for it; it’s coming back quite soon',
    ],
  },
  dawn: {
    match: /清晨|早晨|凌晨[四五]|黎明|日出|天亮|早上|晨光|\bdawn\b|sunrise|\bmornings?\b|daybreak|🌅/i,
    zh: [
      '清晨',
      '清晨的光 準時到了站 / 街角的早餐鋪 升起第一縷炊煙',
      '天亮以前 城市最溫柔 / 路燈一盞盞 向夜晚揮手',
      '清晨的街道 是剛洗好的杯子 / 我小心地走 不想留下影子',
    ],
    en: [
      'the morning',
      'Morning came in on the very first train / With bread in its pockets and light on the pane',
      'Just before dawn is when the city’s kind / It puts its lamps out one by one, half blind',
      'The morning street’s a cup that’s newly clean / I walk along the rim and stay unseen',
    ],
  },
  dusk: {
    match: /黄昏|傍晚|夕阳|日落|晚霞|落日|余晖|sunset|\bdusk\b|\bevenings?\b|golden hour|twilight|🌇/i,
    zh: [
      '黃昏',
      '黃昏把影子 拉成長長的線 / 不管怎麼走 它們都肩並肩',
      '夕陽在樓縫裡 只留了一分鐘 / 我們都沒說話 臉卻都紅',
      '黃昏的窗 一扇一扇亮起來 / 每一扇後面 都有一鍋熱菜',
    ],
    en: [
      'the sunset',
      'The sunset pulled our shadows down the lane / Whichever way we turned they touched again',
      'The evening fit between two roofs, no more / A minute’s gold slid underneath the door',
      'At sunset all the kitchen lights come on / In each a pot, in every pot a song',
    ],
  },
  night: {
    match: /夜|晚上|凌晨|半夜|\bnight(?!mare)|midnight|\b[1-4] ?a\.?m\b|🌃|🌌/i,
    zh: [
      '夜色',
      '夜深了 冰箱還在輕輕地哼 / 我倒了杯水 陪它唱一聲',
      '整座城的窗 一格一格地暗 / 剩我這一格 還在跟夜聊天',
      '夜把所有的顏色 收進了口袋 / 天亮以前 再一件一件還回來',
    ],
    en: [
      'the night',
      'The fridge is humming to itself at night / I sing the second part and dim the light',
      'Window by window, night puts out the town / Mine is the last one, still not lying down',
      'Night put the colours, all of them, away / It hands them back in order, grey by grey',
    ],
  },
} satisfies Themes;
