/*
 * Holds the short labels for the MV player and for general controls such as cancel, close and
 * retry, each in three languages, with no logic and no tokens to fill.
 */
import type { TextGroup } from '../dictionary';

/**
 * Some wording is repeated under separate keys: play and mv_player_play both read "Play", so
 * editing one leaves the other as it was. Traditional Chinese is worded for its own readers, not
 * converted character by character: fullscreen is 全屏 in one and 全螢幕 in the other, and video is 视频
 * against 影片. A mechanical conversion would lose those differences.
 */
export const common = {
  mv_player_kicker: { 'zh-CN': 'MV作品', 'zh-TW': 'MV作品', en: 'MV Work' },
  mv_player_title: { 'zh-CN': '播放MV', 'zh-TW': '播放MV', en: 'Play MV' },
  mv_player_error: {
    'zh-CN': '视频播放失败，请稍后重试',
    'zh-TW': '影片播放失敗，請稍後重試',
    en: 'Video playback failed. Please try again later.',
  },
  mv_player_play: { 'zh-CN': '播放', 'zh-TW': '播放', en: 'Play' },
  mv_player_pause: { 'zh-CN': '暂停', 'zh-TW': '暫停', en: 'Pause' },
  mv_player_progress: { 'zh-CN': '播放进度', 'zh-TW': '播放進度', en: 'Playback progress' },
  mv_player_fullscreen: { 'zh-CN': '全屏', 'zh-TW': '全螢幕', en: 'Fullscreen' },
  mv_player_exit_fullscreen: { 'zh-CN': '缩小', 'zh-TW': '縮小', en: 'Exit fullscreen' },

  cancel: { 'zh-CN': '取消', 'zh-TW': '取消', en: 'Cancel' },
  play: { 'zh-CN': '播放', 'zh-TW': '播放', en: 'Play' },
  pause: { 'zh-CN': '暂停', 'zh-TW': '暫停', en: 'Pause' },
  unknown: { 'zh-CN': '未知', 'zh-TW': '未知', en: 'Unknown' },
  close: { 'zh-CN': '关闭', 'zh-TW': '關閉', en: 'Close' },
  back: { 'zh-CN': '返回', 'zh-TW': '返回', en: 'Back' },
  retry: { 'zh-CN': '重试', 'zh-TW': '重試', en: 'Retry' },
} satisfies TextGroup;
