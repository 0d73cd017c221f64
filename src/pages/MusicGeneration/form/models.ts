import type { MusicCapabilityKey } from '@/services/music/model/capabilities';
import {
  MODEL_MUREKA_9,
  MODEL_MUSIC_2_6,
  MODEL_MUSIC_3_0,
  MODEL_YINCHAO_V4,
} from '@/services/music/musicStyles/vocabulary';

export const MUSIC_MODEL_NAMES = ['m0', 'm1', 'm2', 'm3'] as const;
export type MusicModelName = (typeof MUSIC_MODEL_NAMES)[number];

interface MusicModel {
  /** The server's name for it. */
  id: string;
  /** Its name in the table of vocal languages. */
  languageCode: string;
  priceKey: string;
  hasFreeUses: boolean;
  maxLyricsLength: number;
  timeoutMs: number;
  /** Generates one song at a time. */
  isSequential: boolean;
  etaKey: 'cta_eta_value' | 'cta_eta_value_m1';
}

const USUAL = {
  priceKey: 'music.generate',
  hasFreeUses: true,
  maxLyricsLength: 3500,
  timeoutMs: 240_000,
  isSequential: false,
  etaKey: 'cta_eta_value',
} as const;

export const MUSIC_MODELS: Record<MusicModelName, MusicModel> = {
  m0: { ...USUAL, id: MODEL_YINCHAO_V4, languageCode: 'M0', maxLyricsLength: 3000 },
  m1: {
    ...USUAL,
    id: MODEL_MUSIC_2_6,
    languageCode: 'M1',
    timeoutMs: 15 * 60_000,
    etaKey: 'cta_eta_value_m1',
  },
  m2: { ...USUAL, id: MODEL_MUSIC_3_0, languageCode: 'M2', priceKey: 'music.generate.m2.minimax' },
  // Today's M3 was once called M2, and its price has kept that key.
  m3: {
    ...USUAL,
    id: MODEL_MUREKA_9,
    languageCode: 'M3',
    priceKey: 'music.generate.m2',
    hasFreeUses: false,
    isSequential: true,
  },
};

export function modelCapability(model: MusicModelName, instrumental: boolean): MusicCapabilityKey {
  if (model !== 'm3') return model;
  return instrumental ? 'm3_bgm' : 'm3_song';
}
