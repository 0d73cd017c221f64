export type Language = 'zh' | 'zh_tw' | 'en';
export type Wording = Record<Language, string>;

export const REASONING: Wording = {
  zh: '先弄清问题在问什么，再结合档案回答。',
  zh_tw: '先弄清問題在問什麼，再結合檔案回答。',
  en: 'Work out what is being asked, then draw on the profile.',
};

/** By role, one text for each turn. Names in braces are replaced by facts from the profile. */
export const OPENINGS = new Map<string, Wording[]>([
  [
    'guardian',
    [
      {
        zh: '我在这里。谢谢你愿意说出来，我们**慢慢来**，不用急着找到答案。',
        zh_tw: '我在這裡。謝謝你願意說出來，我們**慢慢來**，不用急著找到答案。',
        en: 'I am here. Thank you for saying it out loud. We can **take it slowly**; there is no rush to find an answer.',
      },
      {
        zh: '我听到了。会这样想，说明你一直在**认真对待自己的生活**。',
        zh_tw: '我聽到了。會這樣想，說明你一直在**認真對待自己的生活**。',
        en: 'I hear you. That you wonder about this shows how much you **care about your life**.',
      },
    ],
  ],
  [
    'mbti',
    [
      {
        zh: '你的类型是 **{type} · {title}**。{summary}',
        zh_tw: '你的類型是 **{type} · {title}**。{summary}',
        en: 'Your type is **{type} · {title}**. {summary}',
      },
      {
        zh: '继续从 **{type}** 的角度看：类型描述的是你习惯的方式，而不是能力的上限。',
        zh_tw: '繼續從 **{type}** 的角度看：類型描述的是你習慣的方式，而不是能力的上限。',
        en: 'Staying with **{type}**: a type describes the way you prefer to do things, not the limit of what you can do.',
      },
    ],
  ],
  [
    'bazi-ziping',
    [
      {
        zh: '你的八字是 **{characters}**，日主 **{dayMaster}**，生于{month}月，{monthElement}气当令。子平先看月令，再论五行是否平衡。',
        zh_tw:
          '你的八字是 **{characters}**，日主 **{dayMaster}**，生於{month}月，{monthElement}氣當令。子平先看月令，再論五行是否平衡。',
        en: 'Your chart is **{characters}**. The Day Master **{dayMaster}** was born in the {month} month, when {monthElement} rules. Ziping starts there, then weighs the five elements.',
      },
      {
        zh: '你眼下行 **{cycle}** 大运。看它对日主 **{dayMaster}** 是扶是抑，就知道这十年宜进还是宜守。',
        zh_tw: '你眼下行 **{cycle}** 大運。看它對日主 **{dayMaster}** 是扶是抑，就知道這十年宜進還是宜守。',
        en: 'You are in the **{cycle}** luck cycle. Whether it feeds or drains the Day Master **{dayMaster}** sets the pace of these ten years.',
      },
    ],
  ],
  [
    'bazi-mangpai',
    [
      {
        zh: '盲派不先论强弱，先看气势。**{characters}** 这一盘，势从月支{month}的**{monthElement}**起，落到日支{palace}，也就是你的自家宫位。',
        zh_tw:
          '盲派不先論強弱，先看氣勢。**{characters}** 這一盤，勢從月支{month}的**{monthElement}**起，落到日支{palace}，也就是你的自家宮位。',
        en: 'Mangpai looks at momentum before strength. In **{characters}** it rises from {monthElement} in the month branch {month} and lands on {palace}, your own palace.',
      },
      {
        zh: '再看应期：**{cycle}** 运里，逢冲合日支{palace}的年份，事情最容易落到实处。',
        zh_tw: '再看應期：**{cycle}** 運裡，逢沖合日支{palace}的年份，事情最容易落到實處。',
        en: 'Now the timing: within the **{cycle}** cycle, things tend to happen in years that clash or combine with your day branch {palace}.',
      },
    ],
  ],
  [
    'ziwei',
    [
      {
        zh: '紫微斗数把人生分作**十二宫**。一件事不只看本宫，还要连同三方四正一起看。',
        zh_tw: '紫微斗數把人生分作**十二宮**。一件事不只看本宮，還要連同三方四正一起看。',
        en: 'Zi Wei Dou Shu divides a life into **twelve palaces**, and reads each together with those that face it.',
      },
    ],
  ],
  [
    'muse',
    [
      {
        zh: '把这个问题当成一首歌的**第一句**吧，先别管好不好，让它往下走。',
        zh_tw: '把這個問題當成一首歌的**第一句**吧，先別管好不好，讓它往下走。',
        en: 'Treat this as the **first line** of a song. Never mind whether it is good yet; let it run on.',
      },
    ],
  ],
]);

export const TOPICS: { pattern: RegExp; advice: Wording }[] = [
  {
    pattern:
      /[去过過]世|离世|離世|死了|失恋|失戀|分手|离婚|離婚|\b(?:died|passed away|lost my|br(?:oke|eak(?:ing)?) up|divorc)/i,
    advice: {
      zh: '失去一个重要的陪伴，难过不需要理由，也没有期限：\n\n- 想哭就哭，不必**急着好起来**\n- 把还想说的话写下来，不一定要寄出去\n- 找一个信得过的人，说说从前的事',
      zh_tw:
        '失去一個重要的陪伴，難過不需要理由，也沒有期限：\n\n- 想哭就哭，不必**急著好起來**\n- 把還想說的話寫下來，不一定要寄出去\n- 找一個信得過的人，說說從前的事',
      en: 'Losing somebody who mattered hurts, and nothing says when it has to stop:\n\n- Cry if you need to; there is **no hurry to be fine**\n- Write down what you still want to say, even if you never send it\n- Talk about the old days with someone you trust',
    },
  },
  {
    pattern:
      /累|怕|哭|委屈|崩溃|崩潰|骂|罵|失败|失敗|没考好|沒考好|压力|壓力|焦虑|焦慮|孤独|孤獨|难过|難過|睡|tired|stress|anxi|lonely|sad|sleep|scared|afraid|worried|\bcry|failed/i,
    advice: {
      zh: '撑了这么久，会累是很自然的。今天可以只做这几件小事：\n\n- **停三分钟**，把呼吸放慢\n- 划掉一件其实可以等的事\n- 告诉一个信得过的人：我最近不太轻松',
      zh_tw:
        '撐了這麼久，會累是很自然的。今天可以只做這幾件小事：\n\n- **停三分鐘**，把呼吸放慢\n- 劃掉一件其實可以等的事\n- 告訴一個信得過的人：我最近不太輕鬆',
      en: 'After carrying so much, it is natural to feel worn. Keep today small:\n\n- **Pause for three minutes** and slow your breath\n- Cross out one thing that can wait\n- Tell someone you trust that it has been hard',
    },
  },
  {
    pattern: /事业|事業|职|職|工作|财|財|career|work|job|money/i,
    advice: {
      zh: '放到事业上，可以按这个顺序看：\n\n1. **长处**：哪类事你做起来不费力，别人却觉得难\n2. **消耗**：哪种合作方式最让你疲惫\n3. **余地**：做大决定之前，先留出时间和积蓄',
      zh_tw:
        '放到事業上，可以按這個順序看：\n\n1. **長處**：哪類事你做起來不費力，別人卻覺得難\n2. **消耗**：哪種合作方式最讓你疲憊\n3. **餘地**：做大決定之前，先留出時間和積蓄',
      en: 'For work, look at it in this order:\n\n1. **Strength**: what comes easily to you that others find hard\n2. **Drain**: which way of working together tires you most\n3. **Margin**: set time and savings aside before a big move',
    },
  },
  {
    pattern: /关系|關係|相处|相處|吸引|友|家人|爱|愛|别人|別人|relationship|friend|family|love|drawn|clash/i,
    advice: {
      zh: '在关系里，反复出现的往往不是大事，而是没说出口的期待：\n\n- 先说**感受**，再说希望对方怎么做\n- 分清对方要的是陪伴，还是办法\n- 给彼此留一点*独处*的空间',
      zh_tw:
        '在關係裡，反覆出現的往往不是大事，而是沒說出口的期待：\n\n- 先說**感受**，再說希望對方怎麼做\n- 分清對方要的是陪伴，還是辦法\n- 給彼此留一點*獨處*的空間',
      en: 'What keeps coming back between people is usually an unspoken expectation:\n\n- Name the **feeling** before the request\n- Ask whether they want company or a solution\n- Leave each other some room to be *alone*',
    },
  },
  {
    pattern: /运|運|哪几年|哪幾年|未来|未來|变化|變化|选择|選擇|luck|year|future|change|choice/i,
    advice: {
      zh: '变化很少一夜发生，通常有三步：\n\n1. **起念**：旧的做法开始让你不舒服\n2. **试探**：用代价小的方式先试一次\n3. **落定**：时机到了，再把力气集中过去',
      zh_tw:
        '變化很少一夜發生，通常有三步：\n\n1. **起念**：舊的做法開始讓你不舒服\n2. **試探**：用代價小的方式先試一次\n3. **落定**：時機到了，再把力氣集中過去',
      en: 'Change rarely comes overnight. It tends to take three steps:\n\n1. **Stirring**: the old way starts to chafe\n2. **Trying**: test the new one where it costs little\n3. **Settling**: commit once the moment is right',
    },
  },
];

export const GENERAL_ADVICE: Wording[] = [
  {
    zh: '不妨从三个角度看看自己：\n\n- 做什么的时候，你会**忘记时间**\n- 什么情形下，你最容易勉强自己\n- 如果没人评价，你会先改变哪一点',
    zh_tw:
      '不妨從三個角度看看自己：\n\n- 做什麼的時候，你會**忘記時間**\n- 什麼情形下，你最容易勉強自己\n- 如果沒人評價，你會先改變哪一點',
    en: 'Try looking at yourself from three sides:\n\n- What makes you **lose track of time**\n- When you are most likely to force yourself\n- What you would change first if nobody were judging',
  },
  {
    zh: '这一周可以做个小练习：\n\n1. 每晚记下一个**有精神**的时刻\n2. 再记下一个想躲开的时刻\n3. 周末回头看，找找它们的共同点',
    zh_tw:
      '這一週可以做個小練習：\n\n1. 每晚記下一個**有精神**的時刻\n2. 再記下一個想躲開的時刻\n3. 週末回頭看，找找它們的共同點',
    en: 'Here is a small exercise for this week:\n\n1. Each night, note a moment when you felt **alive**\n2. Note one that you wanted to avoid\n3. At the weekend, look for what they share',
  },
];

export const CLOSINGS: Wording[] = [
  {
    zh: '哪一点最像你现在的状态？',
    zh_tw: '哪一點最像你現在的狀態？',
    en: 'Which of these feels closest to where you are now?',
  },
  {
    zh: '愿意的话，说一件最近发生的事，我们一起看。',
    zh_tw: '願意的話，說一件最近發生的事，我們一起看。',
    en: 'If you like, tell me something that happened lately and we will look at it together.',
  },
  {
    zh: '这些只是参考，怎么走始终由你决定。',
    zh_tw: '這些只是參考，怎麼走始終由你決定。',
    en: 'Take this as a pointer only; the way is always yours to choose.',
  },
];
