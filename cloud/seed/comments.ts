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
