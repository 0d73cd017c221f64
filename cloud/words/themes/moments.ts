import type { Themes } from './theme';

export const moments = {
  graduation: {
    match: /毕业|graduat|\bprom\b|🎓/i,
    zh: [
      '畢業那天',
      '畢業照裡 每個人都笑得好齊 / 只有風記得 誰偷偷紅了眼底',
      '畢業帽丟上天 落下來就長大 / 說好常聯絡 誰都沒說害怕',
      '畢業那天 黑板寫滿了名字 / 值日生站著 遲遲沒拿起擦子',
    ],
    en: [
      'graduation day',
      'We threw our caps up; when they hit the ground / We’d all grown up, and no one made a sound',
      'Graduation photo, everybody grins / Only the wind knows where the tears begin',
      'We wrote our names until the board was white / And no one had the heart to wipe it that night',
    ],
  },
  exam: {
    match: /考试|[高中]考|考[研公证]|复习|作业|\bexams?\b|homework|\bstudying/i,
    zh: [
      '考試前夜',
      '考前的題 一題長過一題 / 窗外的星星 也在陪我複習',
      '考卷最後一題 我空了很久 / 想寫的答案 不在題目裡頭',
    ],
    en: [
      'the night before the exam',
      'Each question’s longer than the one before / The exam’s tomorrow; stars are at my door',
      'The exam had left a space; I wrote you there / It wasn’t what they asked, I didn’t care',
    ],
  },
  birthday: {
    match: /生日|\bbir\w{1,3}day|🎂|🎈/i,
    zh: [
      '生日',
      '生日蠟燭 一口氣吹不完 / 剩下的那根 替我多許個願',
      '生日這天 電話從早響到晚 / 最短的那通 我想了好幾遍',
      '生日蛋糕 切得大小不一 / 最大那一塊 總是先給了你',
    ],
    en: [
      'a birthday',
      'One birthday candle wouldn’t go right out / I think it had a wish to think about',
      'The phone rang all my birthday, nine to nine / The shortest call’s the one I keep as mine',
      'My birthday cake was never cut quite true / The biggest piece was always meant for you',
    ],
  },
  anniversary: {
    match: /周年|庆典|纪念日|[银金]婚|店庆|anniversary|jubilee/i,
    zh: [
      '紀念日',
      '第一張合照 顏色已經變淡 / 站的位置沒變 只是多了幾個伴',
      '一年一格 我們把日子量高 / 牆上的刻度 快要碰到樹梢',
      '那年的夢 小得裝進一間房 / 現在點了燈 照得見一條街長',
    ],
    en: [
      'the anniversary',
      'The first old photo’s colours come and go / The smiles are just the ones we used to know',
      'We’ve marked the years in pencil on the wall / The newest line is nearly twice as tall',
      'Our first year fitted in a single room / We left the window open to the bloom',
    ],
  },
  party: {
    match: /派对|狂欢|音乐节|\bpart(?:y|ies)\b|(?<!spring )festival|celebrat|🎉|🥳/i,
    zh: [
      '派對',
      '派對還沒完 鞋已經找不到 / 赤腳也好 反正地板在跳',
      '音樂再大 我也聽見你喊我 / 派對的中央 我們像兩團火',
    ],
    en: [
      'the party',
      'I lost my shoes before the party’s end / The floor is jumping, barefoot is my friend',
      'The party’s loud, I heard you all the same / Across the whole of it you said my name',
    ],
  },
  dance: {
    match: /跳舞|舞(?!台)|\bdanc(?:e|ing)|💃|🕺/i,
    zh: [
      '一支舞',
      '舞步踩錯 你笑著說沒關係 / 錯的那一拍 後來成了默契',
      '燈光一閃 全世界都在跳舞 / 我的影子 比我還要投入',
    ],
    en: [
      'one more dance',
      'I danced it wrong, you laughed and said that’s fine / Now that wrong step is how we keep our time',
      'The lights go round, the dance floor’s full of blue / My shadow’s got some moves I never knew',
    ],
  },
  work: {
    match:
      /加班|上班|下班|工作|外卖|快递|办公|公司|客户|开会|老板(?!娘)|通勤|打工|摸鱼|内卷|甲方|工资|\bwork(?:ing)?\b|\boffice|overtime|\bboss\b|\bjob\b|payday|\bmonday (?:blues|morning)/i,
    zh: [
      '上班族',
      '下班的電梯 擠滿了嘆氣 / 到一樓 每個人又都客氣',
      '加班加到 月亮爬上了窗 / 它也沒打卡 光明正大地亮',
      '工位上的仙人掌 今天開了花 / 全公司的人 輪流來看了它',
    ],
    en: [
      'the late shift',
      'The office lift is full of people’s sighs / We step out, all polite, with tired eyes',
      'I worked so late the moon came to the pane / It hadn’t clocked in either; shone the same',
      'The cactus on my office desk has bloomed / The whole department came; the meeting’s doomed',
    ],
  },
  sleepless: {
    match: /失眠|睡不着|insomnia|can[’']?t sleep|sleepless|wide awake/i,
    zh: [
      '失眠',
      '失眠的人 數羊數到認識它們 / 第三百隻 還問我夜有多深',
      '枕頭翻到 比較涼的那一面 / 失眠和我 又多聊了幾點',
      '失眠的樓上 有人拖著椅子 / 原來這棟樓 不只我一個影子',
    ],
    en: [
      'a sleepless night',
      'Can’t sleep; I’ve counted sheep till we are friends / Three hundred asks me how the story ends',
      'I turn the pillow to its colder side / Wide awake, with the whole night for a ride',
      'Somebody’s moving chairs upstairs at three / So two of us are wide awake, him and me',
    ],
  },
  run: {
    match: /跑步|[晨夜]跑|奔跑|马拉松|健身|\brun(?:ning)?\b(?! (?:into|out))|marathon|workout|\bgym\b|🏃/i,
    zh: [
      '奔跑',
      '跑到第五公里 影子先喊累 / 我說再一盞燈 它說奉陪',
      '清晨跑步 和送報的人打招呼 / 我們都趕在 太陽前面走這條路',
    ],
    en: [
      'the long run',
      'Three miles of running and my shadow’s beat / I say one more lamp, and it finds its feet',
      'Out running, I wave to the paper boy / We beat the sun, a small and secret joy',
    ],
  },
  match: {
    match:
      /足球|篮球|球赛|世界杯|进球|球队|football|soccer|basketball|world cup|\b(?:lost|won) the (?:final|cup|game|match)|⚽|🏀/i,
    zh: [
      '最後一球',
      '球進了 全場忽然安靜一秒 / 那一秒 我聽見自己心跳',
      '最後一球 傳給最安靜的人 / 他沒說話 球網替他出聲',
      '輸了的球 我抱著走了很遠 / 路邊的孩子 問我能不能玩一遍',
    ],
    en: [
      'the final whistle',
      'The ball went in, one second not a sound / I heard my heart go bouncing on the ground',
      'The last ball found the quiet kid, and he / Just closed his eyes; the net sang out for free',
      'We sang in the rain, with the score on the board / The loudest of songs that we never quite scored',
    ],
  },
  childhood: {
    match:
      /童年|小时候|回忆|记忆|往事|childhood|\bmemor(?:y|ies)|when (?:i|we) (?:was|were) (?:a |just )?(?:kid|young|little|small)|nostalgi/i,
    zh: [
      '小時候',
      '小時候的糖紙 還夾在字典 / 查什麼字 都會翻到甜',
      '童年的操場 原來只有這麼大 / 那時候跑一圈 好像要到天涯',
      '小時候以為 月亮在跟著我走 / 現在我走遠了 它還是不肯放手',
    ],
    en: [
      'the old days',
      'A childhood kite still hanging in a tree / The string let go of, not by it: by me',
      'My childhood yard is smaller than I knew / Once round it was as far as Timbuktu',
      'I used to think the moon was following me / I’ve moved ten times; it still is, faithfully',
    ],
  },
  dream: {
    match: /梦(?!幻)|\bdream(?!y)|💭/i,
    zh: [
      '夢境',
      '夢裡的樓梯 多了一階 / 我每次都踩空 掉進同一條街',
      '夢想放在 最上面那格櫃子 / 搬張椅子 今天就拿下來試',
      '夢裡我會飛 只是飛得不高 / 剛好越過 那道關著的牆角',
    ],
    en: [
      'the dream',
      'There’s one more stair in dreams than there should be / I miss it, and the same street catches me',
      'I kept my dream up on the highest shelf / I brought a chair today and helped myself',
      'In dreams I fly, though never very high / Just high enough to see my street go by',
    ],
  },
  courage: {
    match:
      /勇气|勇敢|希望|加油|打气|坚持|奋斗|成长|长大|逆风|失败|再试|重新开始|\bhopes?\b|\bcourage|\bbrave|never give up|keep going|try again|start(?:ing)? over|growing up|💪/i,
    zh: [
      '勇氣',
      '勇氣很小 小得裝進口袋 / 要用的時候 它總是醒著來',
      '跌倒的地方 我插了一面小旗 / 下次路過 就當作紀念地',
      '我的勇氣 是借來的一支歌 / 唱完第一句 它就變成我的',
    ],
    en: [
      'courage',
      'My courage fits the pocket of my jeans / It wakes up when I need it, by some means',
      'I put a little flag up where I fell / It’s quite a view from there, I know it well',
      'My courage is a song I had on loan / One line of it and it became my own',
    ],
  },
  lonely: {
    match: /孤独|孤单|寂寞|一个人(?!把|带|养|拉)|独自|\blonel|\balone\b|solitude/i,
    zh: [
      '一個人的晚餐',
      '一個人吃飯 擺了兩副碗筷 / 老闆娘笑笑 沒有收起來',
      '一個人的電影 散場不用等誰 / 也沒有人問我 結局對不對',
      '一個人看海 風只吹一邊的頭髮 / 我對著浪 練習了一句你好嗎',
    ],
    en: [
      'a table for one',
      'Table for one; they set the place for two / The waiter smiled and left it, so would you',
      'Lonely is leaving when the film is through / And no one asks you if the end was true',
      'Alone, I practise hellos by the sea / It’s good at it; it says hello to me',
    ],
  },
} satisfies Themes;
