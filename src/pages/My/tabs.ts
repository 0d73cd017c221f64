export const BAR_TABS = [
  { id: 'works', textKey: 'tab_works' },
  { id: 'posts', textKey: 'tab_posts' },
  { id: 'likedWorks', textKey: 'tab_liked_works' },
  { id: 'collectedWorks', textKey: 'tab_collected_works' },
  { id: 'messages', textKey: 'tab_messages' },
] as const;

/** The two tabs of posts are reached only through the query string. */
const MY_TABS = [...BAR_TABS.map(({ id }) => id), 'likes', 'collections'] as const;

export type MyTab = (typeof MY_TABS)[number];

export const parseTab = (value: string | null): MyTab => MY_TABS.find((tab) => tab === value) ?? 'works';
