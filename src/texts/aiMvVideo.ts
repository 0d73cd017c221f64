import type { TextGroup } from './dictionary';

export const aiMvVideo = {
  mv_player_play: { 'zh-CN': '播放', 'zh-TW': '播放', en: 'Play' },
  mv_player_pause: { 'zh-CN': '暂停', 'zh-TW': '暫停', en: 'Pause' },
  mv_player_error: {
    'zh-CN': '视频播放失败，请稍后重试',
    'zh-TW': '影片播放失敗，請稍後重試',
    en: 'Video playback failed. Please try again later.',
  },
  mv_player_progress: { 'zh-CN': '播放进度', 'zh-TW': '播放進度', en: 'Playback progress' },
  mv_player_fullscreen: { 'zh-CN': '全屏', 'zh-TW': '全螢幕', en: 'Fullscreen' },
  mv_player_exit_fullscreen: { 'zh-CN': '缩小', 'zh-TW': '縮小', en: 'Exit fullscreen' },
} satisfies TextGroup;
