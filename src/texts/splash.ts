import type { TextGroup } from './dictionary';

export const splash = {
  phase: { 'zh-CN': 'FREQUENCY RESONANCE', 'zh-TW': 'FREQUENCY RESONANCE', en: 'FREQUENCY RESONANCE' },
  enter: { 'zh-CN': '开 始 探 索', 'zh-TW': '開 始 探 索', en: 'ENTER' },
  calibrating: { 'zh-CN': '校准中...', 'zh-TW': '校準中...', en: 'CALIBRATING...' },
} satisfies TextGroup;
