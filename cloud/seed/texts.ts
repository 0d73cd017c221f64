import type { Seed } from './seed';

type Text = [text: string, textTw: string, textEn: string];

const discoverQuotes: Text[] = [
  ['慢一点，星星也在赶路。', '慢一點，星星也在趕路。', 'Take it slowly; the stars are travelling too.'],
  [
    '你写下的第一句，是给自己的灯。',
    '你寫下的第一句，是給自己的燈。',
    'The first line you write is a lamp for yourself.',
  ],
  ['安静也是一种旋律。', '安靜也是一種旋律。', 'Silence is a melody too.'],
  ['走错的路，也会长出花。', '走錯的路，也會長出花。', 'Flowers grow on wrong turns as well.'],
  ['今天的云，只来这一次。', '今天的雲，只來這一次。', 'Today’s clouds come only once.'],
  ['把心事唱出来，它就轻了。', '把心事唱出來，它就輕了。', 'Sing what weighs on you, and it weighs less.'],
];

const circleQuotes: Text[] = [
  [
    '同频的人，会在人海里听见彼此。',
    '同頻的人，會在人海裡聽見彼此。',
    'Kindred people hear each other in a crowd.',
  ],
  [
    '一个人的火，照不远；围坐就暖了。',
    '一個人的火，照不遠；圍坐就暖了。',
    'One fire lights little; a circle keeps warm.',
  ],
  ['说出口的喜欢，会找到回声。', '說出口的喜歡，會找到回聲。', 'Say what you love, and an echo finds you.'],
  ['先坐下来，话题自己会来。', '先坐下來，話題自己會來。', 'Sit down first; the talk will come by itself.'],
];

const guardianQuestions: Record<'guide' | 'explore' | 'growth' | 'resonance', Text[]> = {
  guide: [
    [
      '我心里有件事，想找人聊聊。',
      '我心裡有件事，想找人聊聊。',
      'There is something on my mind I’d like to talk about.',
    ],
    [
      '我在两个选择之间犹豫，能陪我想想吗？',
      '我在兩個選擇之間猶豫，能陪我想想嗎？',
      'I’m torn between two choices. Can you think it through with me?',
    ],
    [
      '今天有点乱，我该从哪里说起？',
      '今天有點亂，我該從哪裡說起？',
      'Today feels tangled. Where should I begin?',
    ],
    ['有句话我一直没说出口。', '有句話我一直沒說出口。', 'There is something I have never said aloud.'],
  ],
  explore: [
    ['我在什么时候最像自己？', '我在什麼時候最像自己？', 'When am I most like myself?'],
    [
      '我真正想要的生活是什么样子？',
      '我真正想要的生活是什麼樣子？',
      'What does the life I truly want look like?',
    ],
    ['我的哪一面最希望被看见？', '我的哪一面最希望被看見？', 'Which side of me most wants to be seen?'],
    [
      '小时候的我，会怎么看现在的我？',
      '小時候的我，會怎麼看現在的我？',
      'What would my younger self think of me now?',
    ],
    ['什么事情让我忘记时间？', '什麼事情讓我忘記時間？', 'What makes me lose track of time?'],
  ],
  growth: [
    ['今天我能迈出哪一小步？', '今天我能邁出哪一小步？', 'What one small step can I take today?'],
    [
      '我可以为自己做一件什么小事？',
      '我可以為自己做一件什麼小事？',
      'What little thing can I do for myself?',
    ],
    [
      '我想改掉一个习惯，从哪里开始？',
      '我想改掉一個習慣，從哪裡開始？',
      'I want to change a habit. Where do I start?',
    ],
    ['这周我最想学会什么？', '這週我最想學會什麼？', 'What would I most like to learn this week?'],
  ],
  resonance: [
    ['我很累，却不敢停下来。', '我很累，卻不敢停下來。', 'I’m tired, but afraid to stop.'],
    [
      '我总在照顾别人，忘了自己。',
      '我總在照顧別人，忘了自己。',
      'I keep looking after others and forget myself.',
    ],
    [
      '有些话，我不知道能对谁说。',
      '有些話，我不知道能對誰說。',
      'There are things I don’t know whom to tell.',
    ],
    [
      '明明没事，我却有点难过。',
      '明明沒事，我卻有點難過。',
      'Nothing is wrong, and yet I feel a little sad.',
    ],
    ['我怕自己不够好。', '我怕自己不夠好。', 'I’m afraid that I’m not good enough.'],
  ],
};

const itemOf =
  (category?: string) =>
  ([text, text_tw, text_en]: Text) => ({ text, text_tw, text_en, category });

/** The lists of short texts that editors maintain. */
export const seedTexts: Seed = async (rows) => {
  const questions = Object.entries(guardianQuestions).flatMap(([category, texts]) =>
    texts.map(itemOf(category)),
  );
  const lists = {
    发现页语录: discoverQuotes.map(itemOf()),
    圈子页语录: circleQuotes.map(itemOf()),
    守护页问题: questions,
  };
  for (const [title, items] of Object.entries(lists)) {
    await rows.query(
      "insert into content (category, title, status, body) values ('其他', $1, 'published', $2)",
      [title, JSON.stringify(items)],
    );
  }
};
