import { people } from './people';
import type { Seed } from './seed';

type Reply = [author: number, text: string];
type Comment = [author: number, text: string, ...replies: Reply[]];

/** By the title of the work that they are about, or by the key of a module's thread. */
const onWorks: Record<string, Comment[]> = {
  凌晨三点的便利店: [
    [4, '第二句一出来，我就把手机放下了。', [0, '谢谢你听到了第二句。'], [9, '我也是，第二句！']],
    [2, '副歌前安静的那四秒，是我最喜欢的地方。'],
    [7, '鼓进得真克制，学到了。', [0, '改了十一版才敢让它这么轻。']],
    [5, 'Is that a real fridge humming? I love it.', [0, '是楼下便利店的冰柜 :)']],
    [1, '合成器的底噪留得好。'],
    [3, '一杯热的，两句闲话，够了。'],
    [6, '想给它拍一支片子。', [0, '来！'], [6, '周末见。']],
    [8, '听完去楼下买了关东煮。'],
    [9, '今晚的最后一首，每晚的最后一首。'],
    [4, '循环到天亮了。'],
    [7, '现场什么时候有？', [0, '等天气暖一点。']],
    [2, '又来了。打烊的时候还是它最好听。'],
  ],
  雾里的灯塔: [
    [0, '这束光我想写进歌里。', [8, '拿去用，记得让我先听。']],
    [5, 'I can hear the foghorn.'],
  ],
  夜航: [
    [6, '推进的速度刚刚好。'],
    [3, '三十秒像过了一整夜。', [0, '那就对了。']],
  ],
  星河入梦: [
    [1, '低频铺得真开阔。'],
    [4, '睡前必听。'],
  ],
  田野尽头: [
    [9, '“到了河边都往家拐”，听到这句就想买车票。', [2, '那就回去看看。']],
    [7, '整首没有鼓，可是一直有人在走路。'],
    [5, 'I don’t know the words, but I know that road.'],
  ],
  地铁末班车: [
    [4, '“不抢座 不抢拍 不抢谁的话”，抄进本子了。', [6, '给你留着版权费。']],
    [7, '鼓点和车轮对上了，故意的吧？', [6, '录了三晚末班车。']],
    [0, '今天也是十一点四十那班，戴着耳机点点头。'],
  ],
  海风信号: [
    [5, 'Those waves as a kick drum! Which beach?', [1, 'A small one, two hours by bus.']],
    [2, '“风说收到”，我也收到了。'],
  ],
  'Open on Rainy Days': [
    [9, '外面正好在下雨，咖啡续到第三杯。'],
    [2, '那只猫一定是店长。', [5, 'She is. She also does the books.']],
    [3, '钢琴像雨停在窗沿上。'],
  ],
  慢慢来: [
    [6, '剪片子剪到想摔键盘的时候，就放这首。'],
    [8, '“笔找不到了”，笑出声，我也是。', [9, '在耳朵后面。']],
    [5, 'My whole Sunday in two minutes.'],
    [0, '好的事情，自己认得路。晚安。'],
  ],
  旧车站: [
    [4, '“我数过车厢”，这一句什么都说了。'],
    [6, '我老家的站也停用了，站牌还在。', [2, '有空去替它拍张照吧。'], [6, '已经在路上了。']],
  ],
  长安夜鼓: [
    [7, '第二段的鼓是几层？我只数出五层。', [8, '七层，还有两层在城墙外面。']],
    [3, '“谁把一生写成一页”，好句。'],
    [1, '戴耳机听，城门是从左边开的。'],
  ],
  片尾字幕: [
    [6, '下一部片子的片尾，可以用它吗？', [9, '当然，记得给我留个座位。']],
    [2, '灯亮了也不想起身。'],
  ],
  六根弦的下午: [
    [9, '一遍录完？翻书的声音也是现场的？', [4, '是，那一页到现在还没读完。']],
    [0, '弹得真松弛，像有人坐在旁边。'],
    [3, '少一点，刚刚好。'],
  ],
  'The Last Slow Dance': [
    [0, '学会了副歌，在厨房里一个人跳完了。'],
    [7, '刷子扫镲片的声音太温柔了。', [5, 'Played with two old paintbrushes, honestly.']],
  ],
  外婆的院子: [
    [8, '“长什么 她就教我叫什么”，我外婆也是这样。'],
    [4, '那一罐扣子，我们家也有。', [2, '好像每家都有一罐。']],
    [9, '听完给外婆打了电话，她问我吃了没。'],
  ],
  竹影: [
    [3, '留白的地方，比笛声还好听。', [8, '被你听出来了。']],
    [2, '适合泡茶，不适合赶时间。'],
  ],
  麦浪: [
    [6, '闭上眼睛就是六月的傍晚。'],
    [8, '风真的有形状。', [2, '那天它是弯的。']],
  ],
  'Blue Hour': [
    [1, '吉他推弦的那一下，天就黑了。'],
    [6, '拍片的人最懂这二十分钟。', [5, 'Then you know why I was in a hurry.']],
  ],
};
const onModules: Record<string, Comment[]> = {
  m1: [[8, '写了一百天，回头看第一天，忍不住笑了。', [4, '我才第三天，等我！']]],
  m2: [[9, '一个会做表格的 INFP，它也太懂我了。']],
  m5: [
    [0, '第一首歌就是在这里写完的。', [7, '哪一首？想听。']],
    [2, '两个晚上，一首歌，不亏。'],
  ],
};

export const seedComments: Seed = async (rows) => {
  let hoursAgo = 90;
  const write = async (thread: string, author: number, text: string, parent: string | null) => {
    hoursAgo *= 0.93;
    const comment = await rows.one<{ id: string }>(
      `insert into thread_comments (thread_id, author_id, body, parent_id, created_at)
        values ($1, $2, $3, $4, now() - $5 * interval '1 hour') returning id`,
      [thread, people[author]!.id, text, parent, hoursAgo],
    );
    return comment!.id;
  };
  const fill = async (thread: string, comments: Comment[]) => {
    hoursAgo = 90;
    for (const [author, text, ...replies] of comments) {
      const root = await write(thread, author, text, null);
      let answered = author;
      for (const [by, answer] of replies) {
        await write(thread, by, `@${people[answered]!.name} ${answer}`, root);
        answered = by;
      }
    }
  };

  for (const [title, comments] of Object.entries(onWorks)) {
    const thread = await rows.one<{ id: string }>(
      `insert into comment_threads (thread_type, thread_key, title)
        select case work_type when 'music' then 'song' else 'profile_work' end, target_id, title
        from profile_works where title = $1 returning id`,
      [title],
    );
    await fill(thread!.id, comments);
  }
  for (const [key, comments] of Object.entries(onModules)) {
    const thread = await rows.one<{ id: string }>(
      `select id from comment_threads where thread_type = 'discover_module' and thread_key = $1`,
      [key],
    );
    await fill(thread!.id, comments);
  }
  await rows.query(
    `insert into thread_comment_likes (comment_id, user_id)
      select comment.id, person.id::uuid
      from (select id, author_id, row_number() over (order by created_at) as place from thread_comments) as comment
      cross join unnest($1::text[]) with ordinality as person (id, place)
      where person.id::uuid <> author_id and (comment.place * 3 + person.place * 7) % 11 < comment.place % 6`,
    [people.map(({ id }) => id)],
  );
};
