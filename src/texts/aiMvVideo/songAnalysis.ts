import type { TextGroup } from '../dictionary';

export const songAnalysis = {
  analyzing: { 'zh-CN': '分析中', 'zh-TW': '分析中', en: 'Analyzing' },
  analyze_song: { 'zh-CN': '音乐分析', 'zh-TW': '音樂分析', en: 'Music Analysis' },
  analysis_action_hint: {
    'zh-CN': '如果需要对歌曲有更全面的理解可以进行“音乐分析”',
    'zh-TW': '如果需要對歌曲有更全面的理解可以進行「音樂分析」',
    en: 'Run music analysis for a more complete understanding of the track.',
  },
  analysis_kicker: { 'zh-CN': '歌曲理解', 'zh-TW': '歌曲理解', en: 'Song Insights' },
  analysis_result_title: { 'zh-CN': '音乐分析结果', 'zh-TW': '音樂分析結果', en: 'Music Analysis Result' },
  analysis_loading: {
    'zh-CN': '正在分析歌曲的风格、乐器与情绪…',
    'zh-TW': '正在分析歌曲的風格、樂器與情緒…',
    en: "Analyzing the song's genre, instruments, and mood...",
  },
  analysis_summary: { 'zh-CN': '整体概述', 'zh-TW': '整體概述', en: 'Summary' },
  analysis_facts: { 'zh-CN': '歌曲信息', 'zh-TW': '歌曲資訊', en: 'Song Facts' },
  analysis_genres: { 'zh-CN': '音乐风格', 'zh-TW': '音樂風格', en: 'Genres' },
  analysis_instruments: { 'zh-CN': '乐器编配', 'zh-TW': '樂器編配', en: 'Instruments' },
  analysis_mood_tags: { 'zh-CN': '情绪标签', 'zh-TW': '情緒標籤', en: 'Mood Tags' },
  analysis_description: { 'zh-CN': '详细描述', 'zh-TW': '詳細描述', en: 'Description' },
  analysis_description_fallback: {
    'zh-CN': '未返回文本描述，可继续用歌曲信息和创意方向进入剧本设计。',
    'zh-TW': '未返回文字描述，可繼續用歌曲資訊和創意方向進入劇本設計。',
    en: 'No text description returned. You can continue into script design with the song facts and creative direction.',
  },
  fact_duration: { 'zh-CN': '时长', 'zh-TW': '時長', en: 'Duration' },
  fact_primary_genre: { 'zh-CN': '主风格', 'zh-TW': '主風格', en: 'Main Genre' },
  fact_primary_instrument: { 'zh-CN': '主乐器', 'zh-TW': '主樂器', en: 'Main Instrument' },
  fact_mood: { 'zh-CN': '情感基调', 'zh-TW': '情感基調', en: 'Mood' },
  pending_analysis: { 'zh-CN': '待分析', 'zh-TW': '待分析', en: 'Pending' },
  not_returned: { 'zh-CN': '未返回', 'zh-TW': '未返回', en: 'Not returned' },
  err_analysis_failed: { 'zh-CN': '歌曲理解失败', 'zh-TW': '歌曲理解失敗', en: 'Song analysis failed' },
  err_analysis_retry: {
    'zh-CN': '歌曲理解失败，请稍后重试',
    'zh-TW': '歌曲理解失敗，請稍後重試',
    en: 'Song analysis failed. Please try again later.',
  },
  audio_analysis_background_progress: {
    'zh-CN': '正在后台分析音频结构 {{progress}}%',
    'zh-TW': '正在背景分析音訊結構 {{progress}}%',
    en: 'Analyzing audio structure in the background {{progress}}%',
  },
  audio_analysis_background_ready: {
    'zh-CN': '音频结构分析完成',
    'zh-TW': '音訊結構分析完成',
    en: 'Audio structure analysis complete',
  },
  audio_analysis_background_waiting: {
    'zh-CN': '选定歌曲后将自动分析音频结构',
    'zh-TW': '選定歌曲後將自動分析音訊結構',
    en: 'Audio structure analysis starts after choosing a song',
  },
} satisfies TextGroup;
