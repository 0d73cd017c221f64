type Category = [slug: string, icon: string, name: string, traditional: string, english: string];

export const categories: Record<'post' | 'circle', Category[]> = {
  post: [
    ['music', '♪', '音乐', '音樂', 'Music'],
    ['insight', '☽', '觉察', '覺察', 'Insight'],
    ['images', '◈', '影像', '影像', 'Images'],
    ['dreams', '✧', '梦境', '夢境', 'Dreams'],
    ['daily', '❀', '日常', '日常', 'Everyday'],
  ],
  circle: [
    ['circle-music', '♪', '音乐创作', '音樂創作', 'Music making'],
    ['circle-mind', '☽', '身心成长', '身心成長', 'Inner growth'],
    ['circle-arts', '◈', '影像文字', '影像文字', 'Images and words'],
    ['circle-stars', '✦', '星象命理', '星象命理', 'Stars and fate'],
  ],
};
