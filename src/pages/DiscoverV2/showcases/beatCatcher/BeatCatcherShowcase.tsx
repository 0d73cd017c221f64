/*
 * Runs a tapping game on a canvas with its texts above it. `game` and `effects` are mutable
 * objects that live as long as the component: a tap changes the game, and each frame moves the
 * effects and draws both. React doesn't see those changes, so the combo, the banner and the last
 * judgement are copied into state when they change.
 */
import { type PointerEvent, useEffect, useState } from 'react';
import { classNames } from '@/lib/dom/classNames';
import { holdWithin } from '@/lib/gestures/dragIntent';
import { usePointerDrag } from '@/lib/gestures/usePointerDrag';
import { discoverHaptics } from '../../haptics';
import { ShowcaseCanvas } from '../ShowcaseCanvas';
import type { ShowcaseProps } from '../showcaseProps';
import { drawGame, type GameFrame, PALETTE } from './drawGame';
import { createEffects, layOutStage, stepEffects } from './model/effects';
import { createGame, isAllPerfect, type Judgement, PHRASE_LENGTH, reopenPhrase, tap } from './model/game';
import './BeatCatcherShowcase.css';

const JUDGEMENTS = {
  perfect: { text: 'PERFECT · 完美', haptic: 'light' },
  good: { text: 'GOOD · 良', haptic: 'medium' },
  miss: { text: 'MISS · 失', haptic: 'warning' },
} as const;

const TAP_SLOP_PX = 12;
const CELEBRATION_HAPTIC_MS = 1200;
const SHAKE_MS = 320;
/**
 * The tilt follows the shift, so -4 px goes with -0.4 degrees. The last step is 0, which leaves
 * the stage where it was.
 */
const SHAKE = [0, -4, 4, -3, 2, 0].map((px) => ({ transform: `translateX(${px}px) rotate(${px / 10}deg)` }));

export default function BeatCatcherShowcase({ active }: ShowcaseProps) {
  const [game] = useState(() => createGame(performance.now()));
  const [effects] = useState(createEffects);
  const [lastTap, setLastTap] = useState<{ judgement: Judgement; at: number } | null>(null);
  const [score, setScore] = useState({ combo: 0, isCelebrated: false });
  const drag = usePointerDrag();
  // Has to follow whatever may change the combo or complete the phrase, or the texts keep the old
  // score.
  const showScore = () => setScore({ combo: game.combo, isCelebrated: isAllPerfect(game) });

  useEffect(() => {
    if (!active) return;
    // Restarts the clock whenever the card becomes active, so the time spent paused doesn't count.
    game.startedAt = performance.now();
    effects.direction = 0;
  }, [active, game, effects]);

  function onPointerDown(event: PointerEvent): void {
    // Both are read now because the callback runs later. The tap is judged by the moment of touch,
    // however long the finger stays down, and `currentTarget` is only valid during the event.
    const touchedAt = performance.now();
    const stage = event.currentTarget;
    // Judged only when the finger is lifted, because a swipe that scrolls the page is no tap.
    drag.begin(event, { intent: holdWithin(TAP_SLOP_PX), onTap: () => judgeTap(stage, touchedAt) });
  }

  function judgeTap(stage: Element, touchedAt: number): void {
    const judgement = tap(game, touchedAt);
    // A tap without a judgement leaves the score and the texts as they are.
    if (!judgement) return;
    discoverHaptics[JUDGEMENTS[judgement].haptic]();
    if (isAllPerfect(game)) discoverHaptics.allPerfect(PHRASE_LENGTH, CELEBRATION_HAPTIC_MS);
    if (judgement === 'miss') stage.animate(SHAKE, SHAKE_MS);
    // The time also serves as the key of the text, so two equal judgements in a row give a new
    // element, and an animation on it starts afresh.
    setLastTap({ judgement, at: touchedAt });
    showScore();
  }

  function draw(frame: GameFrame): void {
    const now = performance.now();
    const stage = layOutStage(frame);
    // State is set only when a phrase reopens, not in every frame, which would render the
    // component all the time.
    if (reopenPhrase(game, now)) showScore();
    // A frame in which no time has passed is drawn without moving the effects. The same `now` goes
    // to every step, so the game and its effects agree.
    if (frame.deltaMs > 0) stepEffects(effects, game, stage, now);
    drawGame({ ...frame, game, effects, stage, now });
  }

  return (
    <div className="dv2-touch dv2-m6" aria-hidden="true" onPointerDown={onPointerDown}>
      <ShowcaseCanvas extent="area" palette={PALETTE} animate={active} draw={draw} />
      <p className={classNames('dv2-m6-combo', score.combo > 1 && 'visible')}>
        <b>{score.combo}</b> COMBO
      </p>
      {lastTap && (
        <p key={lastTap.at} className={`dv2-m6-judgement is-${lastTap.judgement}`}>
          {JUDGEMENTS[lastTap.judgement].text}
        </p>
      )}
      {score.isCelebrated && <p className="dv2-m6-banner">ALL PERFECT · 全完美</p>}
    </div>
  );
}
