import type { Themes } from './theme';

export const seasons = {
  spring: {
    match: /春(?!节|晚|运|联)|\bspring(?!field)|🌱/i,
    zh: [
      '春天',
      '春天是一封 拆不完的信 / 每一片葉子 都寫著別擔心',
      '冰還沒化完 柳條先搖 / 春天從來 不等人準備好',
      '春天路過窗前 敲了兩下玻璃 / 我還沒起床 花已經換好新衣',
    ],
    en: [
      'springtime',
      'Spring is a letter folded very small / And every leaf says: nothing’s lost at all',
      'The ice was thinking, but the willows knew / Spring never waits until you’re ready to',
      'Spring tapped the window, twice, and wouldn’t stay / By breakfast all the trees had dressed for May',
    ],
  },
  summer: {
    match: /夏|暑假|[七八]月|\bsummer|\bjuly\b|\baugust\b|🍉|🍦/i,
    zh: [
      '夏天',
      '夏天的冰棒 化在手腕上 / 蟬把下午 拉得好長好長',
      '汽水開瓶 呲的一聲 / 整個夏天 都跑出來吹風',
      '夏天的風扇 一直搖頭說不 / 西瓜切一半 湯匙各挖各的路',
    ],
    en: [
      'summertime',
      'Summer went running, sticky, down my wrist / Cicadas sang of everything we missed',
      'I pulled the tab, the soda gave a sigh / And all of summer hurried out to fly',
      'The summer fan keeps shaking its head no / Two spoons, one melon, halfway down we go',
    ],
  },
  autumn: {
    match: /秋(?!千)|落叶|枫|\bautumn|\bfall(?:en|ing)? leaves|🍁|🍂/i,
    zh: [
      '秋天',
      '秋天走過來 踩響一地黃葉 / 像翻一本書 翻到最舊那一頁',
      '秋天最後那片葉 猶豫了很久 / 才肯鬆開 那根枝頭',
      '秋天把太陽 調成昏黃的燈 / 連影子走路 都變得很小聲',
    ],
    en: [
      'autumn',
      'Autumn walked up on the leaves and they spoke / Dry little pages that rustled and broke',
      'One leaf took all of autumn to let go / And when it fell, it fell so very slow',
      'Autumn has turned the sunlight to a lamp / The shadows walk on tiptoe in the damp',
    ],
  },
  winter: {
    match: /冬|寒(?!假)|\bwinter|🧣/i,
    zh: [
      '冬天',
      '冬天的手 放在你的口袋 / 全世界再冷 也冷不進來',
      '呼出的白霧 替我們先擁抱 / 冬天說 這樣很好',
      '冬天的站牌下 大家都在跺腳 / 像一支 不知道名字的舞蹈',
    ],
    en: [
      'winter',
      'One coat, two hands: the pocket’s warm and small / Winter looked in and found no room at all',
      'Our breath went white and met before we did / Winter has seen it all and kept it hid',
      'The winter bus stop, everybody’s feet / Are dancing something slow to keep their heat',
    ],
  },
  newYear: {
    match: /春节|过年|新年|除夕|年夜饭|跨年|团圆|new year|spring festival|🧨|🧧/i,
    zh: [
      '新年',
      '年夜飯的桌 又加了一張椅 / 遲到的人 帶著一身煙火氣',
      '倒數十秒 我忘了許願 / 顧著看你 就跨了一年',
    ],
    en: [
      'the new year',
      'They pulled another chair up, New Year’s Eve / For the late one, with snow still on his sleeve',
      'Ten, nine, eight: I forgot to wish, I fear / I looked at you and missed the whole new year',
    ],
  },
  christmas: {
    match: /圣诞|\bchr?is?t?mas|xmas|\bsanta\b|🎄|🎅/i,
    zh: [
      '聖誕夜',
      '聖誕襪掛在 沒有煙囪的牆 / 你說別擔心 他會走樓梯上',
      '聖誕樹上 掛著去年的鈴 / 有人走過 它就響得很輕',
    ],
    en: [
      'Christmas Eve',
      'No chimney here, at Christmas, for the sleigh / You said: there’s stairs; he’ll find another way',
      'Last year’s bell is on the Christmas tree / It rings when someone passes; let it be me',
    ],
  },
  fireworks: {
    match: /烟花|烟火|firework|🎆|🎇/i,
    zh: [
      '煙花',
      '煙花上升 大家都抬頭看 / 我偷偷低頭 看你眼裡那一半',
      '煙花太短 話又太長 / 說到我喜歡 天就黑了一場',
    ],
    en: [
      'fireworks',
      'The fireworks rose and everyone looked high / I watched them in the corner of your eye',
      'The fireworks ended quicker than my speech / The sky went dark; your hand was still in reach',
    ],
  },
} satisfies Themes;
