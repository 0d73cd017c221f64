export const START_ENERGY = 30;
const MAX_ENERGY = 100;
const HYPE_ENERGY = 72;
export const MAX_STARS = 3;

export function comboMultiplier(combo: number): number {
  if (combo >= 20) return 5;
  if (combo >= 12) return 3;
  return combo >= 6 ? 2 : 1;
}

export const isHyped = (energy: number): boolean => energy >= HYPE_ENERGY;

export function scoreCatch(before: { combo: number; energy: number }) {
  const combo = before.combo + 1;
  const energy = Math.min(MAX_ENERGY, before.energy + 8 + Math.min(12, combo));
  return { combo, energy, points: 10 * comboMultiplier(combo) * (isHyped(energy) ? 1.5 : 1) };
}

export const lockPoints = (chain: number, wasSuspect: boolean): number =>
  40 + 2 * chain + (wasSuspect ? 30 : 0);

export function resultRank(syncRate: number, maxCombo: number, lyricLines: number) {
  const merit = syncRate * 0.7 + Math.min(1, maxCombo / (lyricLines || 1)) * 0.3;
  if (syncRate >= 1 && merit >= 0.95) return { rank: 'S', labelKey: 'rank_perfect' } as const;
  if (merit >= 0.8) return { rank: 'A', labelKey: 'rank_great' } as const;
  if (merit >= 0.55) return { rank: 'B', labelKey: 'rank_clear' } as const;
  return { rank: merit >= 0.3 ? 'C' : 'D', labelKey: 'rank_clear' } as const;
}

export function difficultyStars(lyricLines: number): number {
  if (lyricLines <= 10) return 1;
  return lyricLines <= 16 ? 2 : 3;
}

export const starText = (stars: number): string => '★'.repeat(stars).padEnd(MAX_STARS, '☆');
