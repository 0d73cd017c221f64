export const BEAT_MS = 620;
export const PHRASE_LENGTH = 8;
const PERFECT_WITHIN_MS = 70;
const GOOD_WITHIN_MS = 150;
const SWING_RADIANS = Math.PI / 6;
const PHRASE_PAUSE_MS = 1100;
const CELEBRATION_PAUSE_MS = 2200;

export type Judgement = 'perfect' | 'good' | 'miss';

export interface CaughtNote {
  kind: Exclude<Judgement, 'miss'>;
  caughtAt: number;
  /** Of the pendulum at that moment. */
  angle: number;
}

/** Times are in milliseconds of one clock, and -Infinity for what hasn't happened yet. */
export const createGame = (startedAt: number) => ({
  startedAt,
  notes: [] as CaughtNote[],
  combo: 0,
  hitAt: -Infinity,
  missedAt: -Infinity,
  completedAt: -Infinity,
  celebratedAt: -Infinity,
});

export type Game = ReturnType<typeof createGame>;

const beatsAt = (game: Game, now: number) => (now - game.startedAt) / BEAT_MS;

export const pendulumAngle = (game: Game, now: number): number =>
  Math.sin(beatsAt(game, now) * Math.PI) * SWING_RADIANS;

export const swingDirection = (game: Game, now: number): number =>
  Math.sign(Math.cos(beatsAt(game, now) * Math.PI));

function judge(game: Game, now: number): Judgement {
  const errorMs = Math.abs(now - game.startedAt - Math.round(beatsAt(game, now)) * BEAT_MS);
  if (errorMs <= PERFECT_WITHIN_MS) return 'perfect';
  return errorMs <= GOOD_WITHIN_MS ? 'good' : 'miss';
}

export const isAllPerfect = ({ notes }: Game): boolean =>
  notes.length === PHRASE_LENGTH && notes.every(({ kind }) => kind === 'perfect');

/** Returns null while a completed phrase is still shown. */
export function tap(game: Game, now: number): Judgement | null {
  if (game.notes.length === PHRASE_LENGTH) return null;
  const kind = judge(game, now);
  if (kind === 'miss') {
    game.combo = 0;
    game.missedAt = now;
    return kind;
  }
  game.notes.push({ kind, caughtAt: now, angle: pendulumAngle(game, now) });
  game.combo += 1;
  game.hitAt = now;
  if (game.notes.length === PHRASE_LENGTH) game.completedAt = now;
  if (isAllPerfect(game)) game.celebratedAt = now;
  return kind;
}

/** Clears a completed phrase once it was shown long enough, and returns whether it did. */
export function reopenPhrase(game: Game, now: number): boolean {
  const pauseMs = isAllPerfect(game) ? CELEBRATION_PAUSE_MS : PHRASE_PAUSE_MS;
  if (game.notes.length < PHRASE_LENGTH || now - game.completedAt < pauseMs) return false;
  game.notes = [];
  game.combo = 0;
  return true;
}
