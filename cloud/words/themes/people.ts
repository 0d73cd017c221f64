import type { Themes } from './theme';

export const people = {
  grandmother: {
    match: /外婆|奶奶|姥姥|祖母|阿嬷|grand(?:ma|mother)|\bgranny|\bnana\b|👵/i,
    zh: [
      '外婆',
      '{}的針線 穿過整個下午 / 補好了口袋 也補好我的哭',
      '{}忘了 今天是幾月幾 / 卻還記得 我小時候的脾氣',
      '{}的蒲扇 搖慢了整個夏天 / 我睡著以後 風還在枕頭邊',
    ],
    en: [
      'grandma',
      'My {} sewed the afternoon up tight / She fixed my pocket and she fixed my night',
      'My {} can’t tell what day it is, or where / But she remembers how I cut my hair',
      'My {} fanned the summer till it slept / And hummed a tune that somehow I have kept',
    ],
  },
  grandfather: {
    match: /外公|爷爷|姥爷|祖父|阿公|gran(?:dpa|d?dad|dfather)|👴/i,
    zh: [
      '爺爺',
      '{}的收音機 比他起得早 / 兩個人一起 把新聞聽老',
      '{}牽著我 走得比我還慢 / 現在我懂了 他想多走一段',
      '{}下棋 每次都偷偷讓我 / 直到有一天 換我讓他贏一個',
    ],
    en: [
      'grandpa',
      'My {} walked me slower than I’d go / He wanted more of it; and now I know',
      'My {}’s radio is older than the news / They sit together, wearing matching shoes',
      'My {} always let me win at chess / I lose to him these days; he hasn’t guessed',
    ],
  },
  mother: {
    match: /妈妈|爸妈|父母|母亲|老妈|我妈|\bmother|\bmoms?\b|\bmum\b|\bmama/i,
    zh: [
      '媽媽',
      '{}說路上小心 說了二十年 / 路都走遠了 這句還在耳邊',
      '{}在電話裡 只問我吃了沒 / 我說吃了 正對著泡麵吹',
      '{}織的毛衣 總是大一號 / 她說人會長 愛也要留一角',
    ],
    en: [
      'mother',
      'My {} says “be careful” at the door / Twenty years on, I hear it all the more',
      'My {} calls and asks if I have eaten yet / I say I have; I haven’t, and my eyes are wet',
      'My {} knits my sweaters far too wide / She says there should be room for love inside',
    ],
  },
  father: {
    match: /爸爸|父亲|老爸|我爸|\bfather|\bdad\b|\bdaddy|\bpapa\b/i,
    zh: [
      '爸爸',
      '{}不太會說 只會把車開慢 / 送我到車站 又多繞了一個彎',
      '{}的背影 我追了好多年 / 追上的那天 他已經要我牽',
      '{}修好了 一把修不好的傘 / 他說還能用 其實是捨不得換',
    ],
    en: [
      'father',
      'My {} has no words, he just drives slow / One extra block before he lets me go',
      'I chased my {}’s shadow up the hill / The day I caught him, he was standing still',
      'My {} mends what nobody would keep / He fixed my bike while I was fast asleep',
    ],
  },
  child: {
    match:
      /孩子|宝宝|怀孕|侄|孙[子女]|外甥|女儿|儿子|小孩|宝贝|摇篮|\bbaby\b|\bchild(?:ren)?\b|\bkids?\b|\blittle one|pregnant|daughter|\bson\b|lullaby|👶/i,
    zh: [
      '孩子',
      '孩子的小手 握住我一根手指 / 那根手指 從此有了名字',
      '孩子問月亮 下班以後去哪 / 我想了好久 說它也要回家',
      '孩子把星星 畫成了五顆糖 / 說要留一顆 給晚歸的太陽',
    ],
    en: [
      'my little one',
      'One finger’s all a little hand can hold / That finger has decided not to grow old',
      'The child asks where the moon goes when it’s day / Home, like the rest of us, is what I say',
      'The child drew all the stars as sugar buns / And saved the biggest for the morning sun’s',
    ],
  },
  nurse: {
    match: /医院|手术|住院|护士|医生|病房|hospital|\bnurses?\b|\bdoctors?\b|🏥/i,
    zh: [
      '值夜班的人',
      '醫院的走廊 整夜都亮著 / 有人輕輕走過 替別人醒著',
      '她記得每張床 的名字和藥 / 忘了自己那杯水 放到冷掉',
    ],
    en: [
      'the night nurse',
      'The hospital is lit the whole night through / Somebody wakes so someone needn’t, too',
      'She knows each bed by name, each pill, each light / Her own cup’s cold; it’s been that way all night',
    ],
  },
  friend: {
    match: /(?<![男女小])朋友|兄弟|战友|闺蜜|室友|\bfriend|\bbuddy|roommate/i,
    zh: [
      '老朋友',
      '老朋友見面 先罵一句再抱 / 十年的空白 三分鐘就填好',
      '朋友走散了 像撒了一把豆 / 偶爾有一顆 滾到我的門口',
      '朋友的沙發 收留過我的冬天 / 鑰匙還在老地方 地毯下面',
    ],
    en: [
      'old friends',
      'My old friends call me names before the hug / Ten years fit in the bottom of a mug',
      'We scattered, friends, like marbles on the floor / And now and then one rolls up to my door',
      'A friend’s old couch once took my winter in / The key’s still where the doormat’s wearing thin',
    ],
  },
  sibling: {
    match: /姐姐|妹妹|哥哥|弟弟|\bsister|\bbrother/i,
    zh: [
      '姐姐',
      '{}和我 搶過同一把傘 / 搶到最後 都淋得好喜歡',
      '半塊西瓜 {}先挖走中間 / 又把那一口 餵到我嘴邊',
      '{}的房間 和我隔著一面牆 / 敲兩下 是晚安的暗號在響',
    ],
    en: [
      'my sister',
      'My {} got the window, I the aisle / We swapped when no one saw us, every mile',
      'My {} took the cherry off my cake / Then put it back, and called it a mistake',
      'My {} sleeps behind the bedroom wall / Two knocks will mean goodnight, and that says all',
    ],
  },
  teacher: {
    match: /老师|教师|师傅|\bteacher|\bcoach\b/i,
    zh: [
      '老師',
      '{}的粉筆 寫短了好多根 / 我們的名字 卻越寫越深',
      '{}不說累 只把燈再擰亮 / 作業本的紅勾 像小小的翅膀',
      '下課以後 {}還站在門邊 / 說慢點跑 一說說了好多年',
    ],
    en: [
      'my teacher',
      'My {} wrote till all the chalk was gone / The board was wiped; the words are going on',
      'A small red tick was all my {} drew / I kept that page; it had a wing or two',
      'My {} stood beside the door each day / “Don’t run”, and then we ran the other way',
    ],
  },
  wedding: {
    match: /婚礼|结婚|嫁|求婚|新娘|新郎|伴[娘郎]|\bwedding|\bbest man|\bmarr(?:y|ied|iage)|\bbride|💍|👰/i,
    zh: [
      '婚禮',
      '戒指有點緊 誓詞忘了一半 / 臺下有人哭 臺上的人沒看',
      '婚禮的花 最後撒了一地 / 我撿起一朵 夾進了日記',
      '婚禮的燈 一桌一桌暗下 / 只剩兩雙鞋 在門口說話',
    ],
    en: [
      'the wedding day',
      'The wedding ring was tight, the vows had flown / A whisper came from somewhere, soft, unknown',
      'We swept the wedding flowers off the floor / I kept just one, inside the bottom drawer',
      'The wedding lights went out, first one, then two / And left a pair of shoes beside a shoe',
    ],
  },
  goodbye: {
    match:
      /分手|失恋|前任|离别|[告送]别|再见|永别|br(?:eak(?:ing)?|oke) ?up|goodbye|heartbr[eo]|\bmy ex\b|farewell|💔/i,
    zh: [
      '告別',
      '告別那天 天氣好得過分 / 連一朵雲 都沒有替我傷神',
      '牙刷還剩一支 杯子還是兩個 / 我每天洗一遍 不知道為什麼',
      '說好不回頭 我們都沒有 / 只是櫥窗的倒影 多跟了一個路口',
    ],
    en: [
      'the last goodbye',
      'The weather on the day we said goodbye / Was rude: without one cloud in all the sky',
      'One toothbrush left, and still two cups to clean / I wash them both; I can’t say what I mean',
      'We said we’d not look back, and so we passed / A row of windows, watching in the glass',
    ],
  },
  longing: {
    match: /想念|思念|想你|怀念|相思|\bmiss(?:ing)? (?:you|my|her|him)|\blonging/i,
    zh: [
      '想念',
      '想念很輕 輕得可以隨身帶 / 過安檢的時候 沒有響起來',
      '我把想你 藏進外套的裡襯 / 風一掀開 它就露出了針',
      '想念一個人 像忘了關的燈 / 白天看不出 夜裡才那麼深',
    ],
    en: [
      'someone far away',
      'Missing you weighs nothing, fits in any bag / They X-rayed it, and no one raised a flag',
      'I’ve put missing you on silent for the day / It buzzes in my pocket anyway',
      'Missing you is like a light left on / By day you’d hardly know; by night it’s strong',
    ],
  },
  love: {
    match:
      /(?<!可)爱(?!好|犬|[吃喝睡玩笑看听唱跳跑打钓刷洗学说哭])|恋|情歌|[男女]朋友|[男女]友|老婆|老公|妻子|丈夫|暗恋|喜欢(?:你|上|一个人|.{0,6}[男女]生)|心动|告白|情人|\blove(?!s |ly)|\bcrush\b|girlfriend|boyfriend|\b[bg]f\b|\bwife\b|husband|\bkiss|romance|valentine|❤|💕|😍/i,
    zh: [
      '心動',
      '喜歡一個人 像帶著一把傘 / 沒下雨也好 就是覺得安全',
      '我說晚安 你說晚安 又過了一點 / 誰都沒有 真的想說再見',
      '愛是什麼 我問了好多人 / 你只是把圍巾 多繞了一層',
    ],
    en: [
      'love',
      'Love is an umbrella on a sunny day / I never have to open it, it’s just that way',
      'You said goodnight, I said goodnight, and then / We talked of love and said goodnight again',
      'I’d asked a hundred people what love was / You lent your scarf to me, and just because',
    ],
  },
} satisfies Themes;
