import { avatarUrl } from '../media/urls';
import type { Seed } from './seed';

/** The people of the seeded content. Other seeds refer to them by `id`. Nobody can sign in as one of them. */
export const people = [
  {
    name: '林见月',
    avatar: 'long-16',
    title: '夜航歌手',
    bio: '把夜里的风声写成歌。',
    birth: [3, 14],
    mbti: 'INFP',
  },
  {
    name: '周南星',
    avatar: 'short-15',
    title: '合成器收藏家',
    bio: '旧机器里住着新星球。',
    birth: [7, 2],
    mbti: 'INTJ',
  },
  {
    name: '沈慢',
    avatar: 'bob-14',
    title: '氛围音乐人',
    bio: '给快日子写慢音乐。',
    birth: [11, 23],
    mbti: 'ISFP',
  },
  {
    name: '陈一苇',
    avatar: 'crop-15',
    title: '古琴与电子',
    bio: '一根弦，一条河。',
    birth: [9, 9],
    mbti: 'INFJ',
  },
  {
    name: '许知遥',
    avatar: 'knot-12',
    title: '歌词捕手',
    bio: '收集地铁里听来的半句话。',
    birth: [1, 28],
    mbti: 'ENFP',
  },
  {
    name: 'Theo Lane',
    avatar: 'short-20',
    title: 'Field recordist',
    bio: 'Rain, trains and other choirs.',
    birth: [5, 17],
    mbti: 'ISTP',
  },
  {
    name: '苏晚棠',
    avatar: 'long-19',
    title: '影像诗人',
    bio: '镜头慢一点，心也慢一点。',
    birth: [12, 5],
    mbti: 'ISFJ',
  },
  {
    name: '顾北辰',
    avatar: 'crop-20',
    title: '鼓手',
    bio: '心跳是最早的节拍。',
    birth: [4, 20],
    mbti: 'ESTP',
  },
  {
    name: '何小满',
    avatar: 'knot-14',
    title: '星图画师',
    bio: '每个人都有一张自己的夜空。',
    birth: [6, 6],
    mbti: 'ENFJ',
  },
  {
    name: '白小鹿',
    avatar: 'bob-19',
    title: '唱作人',
    bio: '两个和弦，一个真故事。',
    birth: [8, 30],
    mbti: 'ENTP',
  },
].map((person, index) => {
  const digits = String(index + 1).padStart(12, '0');
  return { ...person, id: `a0000000-0000-4000-8000-${digits}`, authId: `b0000000-0000-4000-8000-${digits}` };
});

export const seedPeople: Seed = async (rows) => {
  for (const [index, { id, authId, name, avatar, title, bio, birth, mbti }] of people.entries()) {
    await rows.query('insert into auth.users (id, email) values ($1, $2)', [
      authId,
      `person-${index + 1}@seed.invalid`,
    ]);
    await rows.query(
      `insert into user_profiles
          (id, auth_id, display_name, title, bio, avatar_url, birth_month, birth_day, mbti_type)
        values ($1, $2, $3, $4, $5, $6, $7, $8, $9)`,
      [id, authId, name, title, bio, avatarUrl(avatar), birth[0], birth[1], mbti],
    );
  }
  // Each one follows the next three, in a circle, so that all have followers and friends in common.
  await rows.query(
    `insert into user_follows (follower_id, followee_id)
      select a.id::uuid, b.id::uuid from unnest($1::text[]) with ordinality as a (id, place)
      join unnest($1::text[]) with ordinality as b (id, place)
        on (b.place - a.place + cardinality($1)) % cardinality($1) between 1 and 3`,
    [people.map(({ id }) => id)],
  );
};
