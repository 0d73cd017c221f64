import type { TextGroup } from './dictionary';

export const musicJourney = {
  guide_btn_create: { 'zh-CN': '去创建', 'zh-TW': '去建立', en: 'Create' },
  guide_btn_got_it: { 'zh-CN': '知道了', 'zh-TW': '知道了', en: 'Got it' },
  guide_btn_invite: { 'zh-CN': '邀请好友助力', 'zh-TW': '邀請好友助力', en: 'Invite Friends' },
  guide_cover_message: {
    'zh-CN': '请选择一首歌曲，并创作封面',
    'zh-TW': '請選擇一首歌曲，並創作封面',
    en: 'Select a song and design its cover art',
  },
  guide_cover_title: { 'zh-CN': '给歌曲创作封面', 'zh-TW': '給歌曲創作封面', en: 'Design Cover Art' },
  guide_invite_coming: {
    'zh-CN': '即将上线、敬请期待',
    'zh-TW': '即將上線、敬請期待',
    en: 'Coming soon, stay tuned',
  },
  guide_playlist_message: {
    'zh-CN': '在音乐仓库里创建一个属于你的歌单，把心爱的歌曲编排成合集吧',
    'zh-TW': '在音樂倉庫裡建立一個屬於你的歌單，把心愛的歌曲編排成合集吧',
    en: 'Create your own playlist in the music vault and curate your favorite songs into a collection',
  },
  guide_playlist_title: { 'zh-CN': '创建一个歌单', 'zh-TW': '建立一個歌單', en: 'Create a Playlist' },
  guide_publish_message: {
    'zh-CN': '请选择一首好听的歌曲，发布为你的音乐作品',
    'zh-TW': '請選擇一首好聽的歌曲，發佈為你的音樂作品',
    en: 'Select a great song and publish it as your music work',
  },
  guide_publish_title: { 'zh-CN': '发布作品', 'zh-TW': '發佈作品', en: 'Publish Work' },
  guide_subscribe_message: {
    'zh-CN': '推广你的歌单，让更多人收藏/推荐。也可以邀请好友来为你助力！',
    'zh-TW': '推廣你的歌單，讓更多人收藏/推薦。也可以邀請好友來為你助力！',
    en: 'Promote your playlist to get more favorites. You can also invite friends to help out!',
  },
  guide_subscribe_title: {
    'zh-CN': '歌单收藏/推荐达成',
    'zh-TW': '歌單收藏/推薦達成',
    en: 'Favorites Milestone',
  },
  guide_firepower_title: { 'zh-CN': '冲击歌曲火力', 'zh-TW': '衝擊歌曲火力', en: 'Boost Song Firepower' },
  guide_firepower_message: {
    'zh-CN': '火力值来自播放与点赞，请推广你的歌曲，也可以邀请好友来为你助力冲上榜单！',
    'zh-TW': '火力值來自播放與點讚，請推廣你的歌曲，也可以邀請好友來為你助力衝上榜單！',
    en: 'Firepower comes from plays and likes. Promote your song and invite friends to help you climb the charts!',
  },
} satisfies TextGroup;
