import type { Seed } from './seed';

/** The modules of the discover page in order, with the page that each one opens. */
const modules: [key: string, name: string, route: string | null, description: string][] = [
  ['m1', 'DOZI时匣', '/memo', '日记与语音，留住每一段回忆'],
  ['m2', '16型人格', '/mbti-test', '认识自己的性格类型'],
  ['m3', '人生模拟器', '/simulator', '推演另一种人生轨迹'],
  ['m4', 'BAZI 排盘', '/bazi-detail', '传统命盘的排演与研究'],
  ['m5', 'AI音乐创作', '/music-studio', '从灵感到成曲的创作台'],
  ['m6', '节拍捕手', '/beat-catcher', '跟着节奏拍打歌词'],
  ['m7', '显影·生图', '/develop-image', '用文字显影一张图片'],
  ['m8', 'MV视频创作', null, '为歌曲制作分镜与成片'],
  ['m9', '桌宠+音乐创作台', '/desktop-pet', '桌面上的音乐伙伴'],
];

export const seedModules: Seed = async (rows) => {
  for (const [index, [key, name, route, description]] of modules.entries()) {
    await rows.query(
      `insert into discover_modules
          (module_key, module_name, default_sort_order, thread_key, route_path, description)
        values ($1, $2, $3, $1, $4, $5)`,
      [key, name, index + 1, route, description],
    );
  }
  // The app writes into the modules' comment threads, but never creates them.
  await rows.query(
    'insert into comment_threads (thread_type, thread_key) select thread_type, thread_key from discover_modules',
  );
};
