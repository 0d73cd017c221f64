/*
 * Supplies the wording around a track list: playing it, its size, its loading and empty states,
 * and short notices about actions.
 */
import type { TextGroup } from './dictionary';

/**
 * The caller provides count: 12 gives "12首" or "12 tracks", so the placeholder keeps one name in
 * all languages.
 */
export const inspiration = {
  btnPlayAll: { 'zh-CN': '一键播放', 'zh-TW': '一鍵播放', en: 'Play All' },
  trackCountBadge: { 'zh-CN': '{{count}}首', 'zh-TW': '{{count}}首', en: '{{count}} tracks' },
  trackListHeader: { 'zh-CN': '曲目列表', 'zh-TW': '曲目列表', en: 'Track List' },
  loadingText: { 'zh-CN': '加载中…', 'zh-TW': '載入中…', en: 'Loading…' },
  emptyLibrary: { 'zh-CN': '音乐库还没有歌曲', 'zh-TW': '音樂庫還沒有歌曲', en: 'No songs in library yet' },
  toastNowPlaying: { 'zh-CN': '正在播放', 'zh-TW': '正在播放', en: 'Now Playing' },
  toastPlaylistFavorited: { 'zh-CN': '已收藏/推荐', 'zh-TW': '已收藏/推薦', en: 'Saved / Recommended' },
  toastPlaylistUnfavorited: { 'zh-CN': '已取消收藏', 'zh-TW': '已取消收藏', en: 'Removed from saved' },
  toastActionFailed: { 'zh-CN': '操作失败', 'zh-TW': '操作失敗', en: 'Action failed' },
} satisfies TextGroup;
