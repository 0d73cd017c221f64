import type { ViduForm } from './form';

const MODEL_LABELS: Record<string, string> = {
  'viduq3-pro': 'Vidu Q3 Pro',
  'viduq3-turbo': 'Vidu Q3 Turbo',
  'viduq3-pro-fast': 'Vidu Q3 Pro Fast',
  viduq3: 'Vidu Q3 Pro',
  'viduq3-mix': 'Vidu Q3 Mix',
  'viduq2-pro': 'Vidu Q2 Pro',
  'viduq2-turbo': 'Vidu Q2 Turbo',
};

export const modelLabel = (model: string): string => MODEL_LABELS[model] ?? model;

export const resolutionsOf = (model: string): string[] =>
  ['viduq3-pro-fast', 'viduq3-mix'].includes(model) ? ['720p', '1080p'] : ['540p', '720p', '1080p'];

export const allowsOffPeak = ({ model, audio }: ViduForm): boolean =>
  model !== 'viduq3-mix' && (audio || !model.startsWith('viduq3'));
