const LOAD_FAILED = '加载失败，请检查网络后重试';
const LINE_LOST = '网络连接已断开，请检查网络后重试';
const CIRCLE_ERROR = '加载圈子失败';
const FEED_ERROR = '话题版块加载失败，请稍后重试';
const MV_PROJECTS_ERROR = 'MV项目读取失败，请稍后重试';

/** The text that a stop shows offline when nothing is cached. Every other stop still shows its content. */
export const OFFLINE_TEXTS: Record<string, string> = {
  inspiration: '公开作品加载失败',
  my: LOAD_FAILED,
  tasks: LINE_LOST,
  'my-messages': '消息加载失败，请稍后重试',
  user: LOAD_FAILED,
  community: FEED_ERROR,
  proposal: '提案加载失败',
  'direct-message': LOAD_FAILED,
  'circle-home': CIRCLE_ERROR,
  circle: CIRCLE_ERROR,
  'circle-manage': '加载管理数据失败，请重试',
  'image-work': LOAD_FAILED,
  'mv-work': LOAD_FAILED,
  'stem-mixer': '分轨加载失败',
  'mv-projects': MV_PROJECTS_ERROR,
  'mv-workspace': MV_PROJECTS_ERROR,
  'mv-editor': LINE_LOST,
  'mv-video-models': LINE_LOST,
  'vault-music': LOAD_FAILED,
  'vault-playlist-sheet': LINE_LOST,
  'vault-memos': LOAD_FAILED,
  'vault-mvs': LINE_LOST,
  'vault-images': LOAD_FAILED,
  circles: LOAD_FAILED,
};

/** Offline, the rows and tabs that lead to these stops are missing. */
export const UNREACHABLE_STOPS = [
  'my-contacts',
  'my-interactions',
  'circle-chat',
  'vault-song-sheet',
  'vault-memo-editor',
  'vault-image-viewer',
  'music-drawer',
];
