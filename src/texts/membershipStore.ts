/*
 * Holds the short messages shown when a paid or quota-limited action is refused, and when points
 * or uses are given back. It is plain data with no logic, so the code that detects a failure has
 * to choose the matching key itself. Each message carries Simplified Chinese, Traditional Chinese
 * and English side by side, so a wording change has to be made three times.
 */
import type { TextGroup } from './dictionary';

/**
 * The messages differ in what they tell the user to do next, so swapping keys gives wrong advice:
 * a conflict asks for a short wait, an invalid vault item for a refresh, a frozen account for a
 * call to support. points_returned names points alone, while uses_returned also fits a refund of a
 * counted use. The zh-TW text is worded separately and is not a character-by-character conversion:
 * 刷新 becomes 重新整理.
 */
export const membershipStore = {
  err_points_insufficient_short: {
    'zh-CN': '积分不足',
    'zh-TW': '積分不足',
    en: 'Insufficient points',
  },
  err_grid_insufficient: {
    'zh-CN': '创作仓库容量不足，请先整理仓库',
    'zh-TW': '創作倉庫容量不足，請先整理倉庫',
    en: 'Your creative vault is full. Tidy it up to make room.',
  },
  err_generation_quota_insufficient: {
    'zh-CN': '音乐生成次数已用完',
    'zh-TW': '音樂生成次數已用完',
    en: 'No music generation uses left',
  },
  err_account_frozen: {
    'zh-CN': '账户已被冻结，请联系客服',
    'zh-TW': '賬戶已被凍結，請聯繫客服',
    en: 'Account frozen. Please contact support.',
  },
  err_rule_disabled: {
    'zh-CN': '该功能暂不可用',
    'zh-TW': '該功能暫不可用',
    en: 'This feature is temporarily unavailable',
  },
  err_transaction_conflict: {
    'zh-CN': '该请求正在处理中，请稍后再试',
    'zh-TW': '該請求正在處理中，請稍後再試',
    en: 'This request is already being processed. Please try again shortly.',
  },
  err_vault_item_invalid: {
    'zh-CN': '创作仓库资产状态异常，请刷新后重试',
    'zh-TW': '創作倉庫資產狀態異常，請重新整理後再試',
    en: 'The creative vault item is unavailable. Refresh and try again.',
  },
  err_song_unavailable: {
    'zh-CN': '歌曲已被作者隐藏或删除，请换一首歌',
    'zh-TW': '歌曲已被作者隱藏或刪除，請換一首歌',
    en: 'The song’s author has hidden or deleted it. Please choose another song.',
  },
  points_returned: { 'zh-CN': '积分已退回', 'zh-TW': '積分已退回', en: 'Points returned' },
  uses_returned: {
    'zh-CN': '积分或次数已退回',
    'zh-TW': '積分或次數已退回',
    en: 'Points or uses returned',
  },
} satisfies TextGroup;
