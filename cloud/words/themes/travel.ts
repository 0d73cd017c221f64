import type { Themes } from './theme';

export const travel = {
  lastTrain: {
    match: /末班(?:车|地铁|公交)?|夜班车|last (?:train|bus|tram|metro|subway)|night (?:train|bus)/i,
    zh: [
      '末班車',
      '末班車裡 座位比人還多 / 每個人都抱著 自己的沉默',
      '趕上末班車 只差三秒鐘 / 車門一關上 世界忽然好空',
      '末班車的窗 映出兩個我 / 一個想睡了 一個還在唱歌',
    ],
    en: [
      'the last train',
      'More seats than people on the last train home / Each of us holding silence of our own',
      'I made the last train, seconds left to spare / The doors slid shut, and all the world was air',
      'Two of me riding in the last train’s glass / One wants to sleep and one to watch it pass',
    ],
  },
  subway: {
    match: /地铁|轻轨|捷运|\bmetro\b|\bsubway|underground|🚇/i,
    zh: [
      '地鐵',
      '地鐵的門 開了又關上 / 陌生的肩膀 跟著一起搖晃',
      '地鐵換乘的通道 有人拉琴 / 我慢了一班車 買一段旋律聽',
    ],
    en: [
      'the subway',
      'The subway doors slide open, then slide to / And strangers sway together, me and you',
      'A fiddle in the subway passageway / I let one train go by to hear him play',
    ],
  },
  train: {
    match: /火车|高铁|列车|铁轨|\btrains?\b(?! (?:an?|the|his|her|for|with|hard)\b)|railway|🚂|🚆/i,
    zh: [
      '火車',
      '火車把田野 一頁一頁翻過 / 我還沒讀完 就到了下一個',
      '鐵軌往前跑 跑成一條線 / 你在那一頭 我在這一邊',
    ],
    en: [
      'the train',
      'The train turns over field on field, a book / I’m reading slowly, stealing one more look',
      'The rails run off until the two are one / You’re at the place they meet, beneath the sun',
    ],
  },
  bus: {
    match: /公交|巴士|公车|大巴|\bbus(?:es)?\b|🚌/i,
    zh: [
      '巴士',
      '巴士繞遠路 經過你家樓下 / 我每次都假裝 在看晚霞',
      '巴士最後一排 是我們的包廂 / 耳機一人一隻 窗外慢慢地黃',
    ],
    en: [
      'the bus',
      'The bus takes the long way, by your front door / I look at the sunset a little bit more',
      'The back row of the bus was ours alone / One earphone each, the long way going home',
    ],
  },
  bicycle: {
    match: /骑车|单车|自行车|脚踏车|骑行|\bcycl(?:e|ing)|bicycle|\bbikes?\b|\bbiking|🚲|🚴/i,
    zh: [
      '單車',
      '單車的鈴鐺 叮了一聲長 / 整條下坡路 都在替我鼓掌',
      '單車壓過水窪 濺起一片天 / 我騎過自己的倒影 沒說抱歉',
      '騎著單車 雙手放開一秒鐘 / 那一秒 我握著全部的風',
    ],
    en: [
      'my bicycle',
      'My bicycle bell rang once and held the note / The whole hill down, the wind inside my coat',
      'My bicycle went splashing through the sky / Each puddle had a piece, and I rode by',
      'I let the bike run, took my hands off too / For one whole second all I held was blue',
    ],
  },
  drive: {
    match:
      /开车|机车|摩托|出租车|公路|自驾|驾车|兜风|\bdriv(?:e|ing)\b|road ?trip|highway|\bcars?\b|\btaxi|🚗/i,
    zh: [
      '公路',
      '公路很長 收音機只剩沙沙聲 / 我們自己唱 唱得比它認真',
      '搖下車窗 地圖飛了出去 / 公路認得我們 所以不著急',
    ],
    en: [
      'the open road',
      'The radio gave up ten miles ago / We sang the road along with what we know',
      'We rolled the windows down, the map flew out / The road knows where we’re going, I don’t doubt',
    ],
  },
  plane: {
    match: /飞机|机场|航班|纸飞机|\b(?:air)?planes?\b|airport|\bflight|✈/i,
    zh: [
      '飛機',
      '飛機劃過 留下一道白粉筆 / 像誰在天上 寫了一個去',
      '機場的玻璃 隔開兩種天氣 / 你那邊晴朗 我這邊想你',
    ],
    en: [
      'the plane',
      'A plane drew chalk across the blackboard sky / It looked a little like the word goodbye',
      'The airport glass had weather on each side / Yours was all clear, and mine could only hide',
    ],
  },
  boat: {
    match: /(?<!飞)船|帆|\bboats?\b|\bships?\b|\bsail|⛵|🚢/i,
    zh: [
      '小船',
      '船離開了岸 岸也離開了船 / 說不清是誰 先轉的彎',
      '我把名字 漆在了船頭 / 這樣迷路時 海會認得我',
    ],
    en: [
      'the little boat',
      'The boat was leaving, or perhaps the shore / We never settled who had moved before',
      'I painted my own name along the boat / So should I lose it, it would stay afloat',
    ],
  },
  station: {
    match: /车站|月台|站台|终点站|\bstation|\bplatform/i,
    zh: [
      '月台',
      '月台上 有人跑 有人站著 / 每一班車 都帶走一點什麼',
      '車站的鐘 比別處快一分 / 它怕有人 來不及轉身',
    ],
    en: [
      'the station',
      'The station clock is always running fast / It worries that your chance will soon be past',
      'Some people ran and some just stood in place / The platform kept a little of each face',
    ],
  },
  journey: {
    match:
      /旅行|旅途|旅程|出发|远方|流浪(?![猫狗])|冒险|\btravel|\bjourney|\bwander|adventure|\btrips?\b|🧳|🗺/i,
    zh: [
      '遠方',
      '行李很輕 只帶了一個問題 / 走到遠方 才發現答案是你',
      '地圖折久了 折痕也成了路 / 我沿著它走 錯了也算數',
      '車票上的字 被雨水暈開了 / 遠方變成 一個好看的顏色',
    ],
    en: [
      'the long way round',
      'I packed one question and a change of shoes / The road has many answers I can choose',
      'The map was folded till the creases tore / I took the tear for roads and walked some more',
      'The rain had washed the town’s name off my fare / I asked the driver; he said: almost there',
    ],
  },
  space: {
    match:
      /太空|宇宙|地球|火箭|星球|宇航|外星|火星|飞船|outer space|spaceship|\brocket|\bplanet|\buniverse|astronaut|\balien|\bmars\b|🚀|🪐|👽/i,
    zh: [
      '宇宙',
      '宇宙很大 信號只有一格 / 我省著用 只唱副歌',
      '從太空看 家只有米粒那麼亮 / 我伸出拇指 剛好蓋住故鄉',
    ],
    en: [
      'outer space',
      'Out here in space I’ve one thin bar to use / I’ll sing the chorus, you can keep the news',
      'From space our home is smaller than a seed / I held my thumb up, that was all I’d need',
    ],
  },
} satisfies Themes;
