import type { Localized } from './material';

/** The material of the simulated director. Shots use these in turn. */
const SHOT_STYLES: Record<'name' | 'camera' | 'composition' | 'action' | 'expression', Localized>[] = [
  {
    name: ['远景', '遠景', 'Wide'],
    camera: ['大远景，镜头缓慢推近。', '大遠景，鏡頭緩慢推近。', 'A very wide shot, pushing in slowly.'],
    composition: [
      '人物落在三分线上，留出天空。',
      '人物落在三分線上，留出天空。',
      'The figure stands on a third, under an open sky.',
    ],
    action: [
      '停下脚步，抬头望向远处。',
      '停下腳步，抬頭望向遠處。',
      'Stops, and looks up into the distance.',
    ],
    expression: ['神情安静，呼吸很慢。', '神情安靜，呼吸很慢。', 'Calm, breathing slowly.'],
  },
  {
    name: ['跟拍', '跟拍', 'Tracking'],
    camera: [
      '中景，从侧面平稳跟拍。',
      '中景，從側面平穩跟拍。',
      'A medium shot, tracking steadily from the side.',
    ],
    composition: [
      '前景虚化掠过，人物居中。',
      '前景虛化掠過，人物居中。',
      'A blurred foreground slides past the centred figure.',
    ],
    action: [
      '踩着节拍向前走，越走越快。',
      '踩著節拍向前走，越走越快。',
      'Walks on the beat, faster and faster.',
    ],
    expression: ['目光坚定，嘴角微紧。', '目光堅定，嘴角微緊。', 'A steady gaze, the lips a little tight.'],
  },
  {
    name: ['特写', '特寫', 'Close-up'],
    camera: ['面部特写，轻微手持。', '面部特寫，輕微手持。', 'A close-up of the face, slightly handheld.'],
    composition: [
      '浅景深，背景化成光斑。',
      '淺景深，背景化成光斑。',
      'Shallow focus melts the background into lights.',
    ],
    action: ['闭上眼，又慢慢睁开。', '閉上眼，又慢慢睜開。', 'Closes the eyes, and slowly opens them.'],
    expression: ['眼里有光，欲言又止。', '眼裡有光，欲言又止。', 'Bright-eyed, about to speak.'],
  },
  {
    name: ['环绕', '環繞', 'Orbit'],
    camera: [
      '全景，环绕半圈后升起。',
      '全景，環繞半圈後升起。',
      'A full shot that circles halfway, then rises.',
    ],
    composition: [
      '逆光剪影，地平线压低。',
      '逆光剪影，地平線壓低。',
      'A backlit silhouette over a low horizon.',
    ],
    action: ['转身，张开双臂迎着风。', '轉身，張開雙臂迎著風。', 'Turns, arms open to the wind.'],
    expression: ['终于笑了出来。', '終於笑了出來。', 'Smiling at last.'],
  },
];

export const shotStyleAt = (position: number) => SHOT_STYLES[position % SHOT_STYLES.length]!;

export const SHOT_TEXTS = {
  inner: [
    '没说出口的话藏在手指的小动作里。',
    '沒說出口的話藏在手指的小動作裡。',
    'What goes unsaid shows in the restless fingers.',
  ],
  lighting: [
    '冷色环境光，一道暖色轮廓光。',
    '冷色環境光，一道暖色輪廓光。',
    'Cool ambient light with one warm rim light.',
  ],
  onLyric: ['动作落在这句歌词上：', '動作落在這句歌詞上：', 'The movement lands on the line: '],
  onBeat: ['动作落在每小节的重拍上。', '動作落在每小節的重拍上。', 'The movement lands on each downbeat.'],
  transition: ['在重拍上切入下一镜。', '在重拍上切入下一鏡。', 'Cuts to the next shot on the downbeat.'],
  ending: ['随尾音淡出。', '隨尾音淡出。', 'Fades out with the last note.'],
} satisfies Record<string, Localized>;
