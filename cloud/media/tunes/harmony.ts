export const SCALES = ['major', 'minor', 'pentatonic', 'blues'] as const;
export type ScaleName = (typeof SCALES)[number];

/** Seven steps each, in semitones above the key. */
const STEPS: Record<ScaleName, number[]> = {
  major: [0, 2, 4, 5, 7, 9, 11],
  minor: [0, 2, 3, 5, 7, 8, 10],
  pentatonic: [0, 2, 4, 5, 7, 9, 11],
  blues: [0, 2, 4, 5, 7, 9, 10],
};

/** The steps of the scale that melodies use. */
const MELODIC: Record<ScaleName, number[]> = {
  major: [0, 1, 2, 3, 4, 5, 6],
  minor: [0, 1, 2, 3, 4, 5, 6],
  pentatonic: [0, 1, 2, 4, 5],
  blues: [0, 1, 2, 4, 5, 6],
};

/** The chord roots of four bars, for verses and refrains. */
const PROGRESSIONS: Record<ScaleName, { verse: number[][]; chorus: number[][] }> = {
  major: {
    verse: [
      [0, 5, 3, 4],
      [0, 2, 3, 4],
      [0, 3, 5, 4],
    ],
    chorus: [
      [0, 4, 5, 3],
      [3, 4, 5, 0],
      [5, 3, 0, 4],
    ],
  },
  minor: {
    verse: [
      [0, 3, 5, 6],
      [0, 6, 5, 6],
      [0, 5, 3, 6],
    ],
    chorus: [
      [0, 5, 2, 6],
      [5, 6, 0, 0],
      [3, 0, 5, 6],
    ],
  },
  pentatonic: {
    verse: [
      [0, 5, 1, 4],
      [0, 0, 5, 4],
    ],
    chorus: [
      [3, 4, 5, 0],
      [5, 3, 4, 0],
    ],
  },
  blues: { verse: [[0, 3, 0, 0]], chorus: [[3, 3, 0, 4]] },
};

/** Semitones above the key for any step of the scale, also below 0 and above 6. */
export const semitonesOf = (scale: ScaleName, step: number): number =>
  STEPS[scale][((step % 7) + 7) % 7]! + 12 * Math.floor(step / 7);

export const isMelodic = (scale: ScaleName, step: number): boolean =>
  MELODIC[scale].includes(((step % 7) + 7) % 7);

export const progressionsOf = (scale: ScaleName) => PROGRESSIONS[scale];
