/*
 * Lets a held press charge a note and a release burst it into flying glyphs, sparkles and rings.
 * The handlers change the note held in a ref, while React state keeps just the phase, which picks
 * the CSS class and mounts the canvas. The canvas then calls `draw`, which steps the note, poses
 * it through CSS variables and paints its pieces without rendering the component again. When the
 * note has settled, `draw` returns to idle, which unmounts the canvas and ends the loop.
 */
import { type PointerEvent, useRef, useState } from 'react';
import { createPortal } from 'react-dom';
import type { CanvasFrame } from '@/lib/canvas/canvasScene';
import { centerOf } from '@/lib/gestures/geometry';
import { discoverHaptics } from '../../haptics';
import { FRAME_MS, times } from '../model/motion';
import { ShowcaseCanvas } from '../ShowcaseCanvas';
import type { ShowcaseProps } from '../showcaseProps';
import { useShowcasePress } from '../useShowcasePress';
import { drawBurst, PALETTE, poseNote, spawnWaveRings } from './effects';
import { hasSettled, releaseNote, restingNote, stepNote, type Tone } from './model/note';
import './MusicShowcase.css';

/**
 * The glyphs double as React keys below, so each may appear once.
 */
const ORBITING_GLYPHS = ['♪', '♫', '♬', '♩'];
/**
 * The charge grows by 0.013 a frame, so a hold of 58 frames (0.754) is the shortest that counts as
 * heavy.
 */
const HEAVY_STRENGTH = 0.75;
const PHASE_CLASSES = { idle: 'dv2-m5-idle', charging: 'dv2-m5-charging', bursting: 'dv2-m5-bursting' };

function EighthNote() {
  return (
    <svg viewBox="0 0 200 260" aria-hidden="true">
      <linearGradient id="dv2-m5-ink" gradientUnits="userSpaceOnUse" x1="160" y1="20" x2="40" y2="240">
        <stop stopColor="var(--dv2-m5-glow)" />
        <stop offset="1" stopColor="var(--dv2-m5-warm)" />
      </linearGradient>
      <g fill="url(#dv2-m5-ink)">
        <path d="M112 84c10 26 56 34 46 92 0-34-22-48-46-56z" opacity="0.45" />
        <path d="M104 22a5 5 0 0 1 10-1c6 42 78 52 54 132 4-46-24-66-54-78v128h-10z" />
        <ellipse cx="73" cy="210" rx="43" ry="30" transform="rotate(-22 73 210)" />
      </g>
      <ellipse cx="62" cy="199" rx="17" ry="6" fill="#fff" opacity="0.5" transform="rotate(-26 62 199)" />
    </svg>
  );
}

export default function MusicShowcase({ active }: ShowcaseProps) {
  const stage = useRef<HTMLDivElement>(null);
  const noteBox = useRef<HTMLDivElement>(null);
  // Its children are added outside React, which is why the JSX gives this element none.
  const waveRings = useRef<HTMLDivElement>(null);
  const note = useRef(restingNote());
  const [phase, setPhase] = useState<keyof typeof PHASE_CLASSES>('idle');
  const beginPress = useShowcasePress();

  function rest(): void {
    note.current = restingNote();
    // Removes the custom properties that `poseNote` wrote, so the last pose doesn't outlast the
    // burst.
    stage.current?.removeAttribute('style');
    setPhase('idle');
  }

  function onPointerDown(event: PointerEvent): void {
    beginPress(event, {
      onStart() {
        // Pieces of an earlier burst stay in flight, because the note is kept and just this flag
        // changes.
        note.current.isCharging = true;
        discoverHaptics.light();
        setPhase('charging');
      },
      onEnd() {
        // The returned strength, not the charge, must drive the haptics and rings, as the charge
        // is 0 after this call.
        const strength = releaseNote(note.current, centerOf(noteBox.current!));
        discoverHaptics[strength >= HEAVY_STRENGTH ? 'heavy' : 'medium']();
        spawnWaveRings(waveRings.current!, strength);
        setPhase('bursting');
      },
      onCancel() {
        // A cancelled press also clears rings still growing from an earlier burst; `rest` drops
        // the flying pieces.
        waveRings.current?.replaceChildren();
        rest();
      },
    });
  }

  function draw(frame: CanvasFrame<Tone>): void {
    // The model counts in frames, so the elapsed time is converted first and the motion keeps its
    // pace at other refresh rates.
    stepNote(note.current, frame.deltaMs / FRAME_MS);
    if (stage.current) poseNote(stage.current, note.current, frame.elapsedMs);
    drawBurst(frame, note.current.pieces);
    // Comes last so that the final pose and pieces are handled before `rest` swaps the note and
    // clears the style.
    if (hasSettled(note.current)) rest();
  }

  return (
    <div ref={stage} className={`dv2-m5 ${PHASE_CLASSES[phase]}`} aria-hidden="true">
      <div className="dv2-m5-staff">
        {times(5, (line) => (
          <i key={line} />
        ))}
      </div>
      <div className="dv2-m5-pulses">
        {times(3, (ring) => (
          <i key={ring} />
        ))}
      </div>
      <svg className="dv2-m5-charge" viewBox="0 0 100 100" aria-hidden="true">
        <circle cx="50" cy="50" r="46" opacity="0.16" />
        <circle className="dv2-m5-charge-arc" cx="50" cy="50" r="46" pathLength={1} />
      </svg>
      <div ref={waveRings} />
      <div className="dv2-m5-orbits">
        {ORBITING_GLYPHS.map((glyph) => (
          <i key={glyph}>
            <b>{glyph}</b>
          </i>
        ))}
      </div>
      <div className="dv2-m5-shadow" />
      <div ref={noteBox} className="dv2-m5-note">
        <EighthNote />
      </div>
      <div className="dv2-touch dv2-m5-touch" onPointerDown={onPointerDown} />
      {phase !== 'idle' &&
        active &&
        createPortal(
          <ShowcaseCanvas
            extent="screen"
            className="dv2-m5-overlay"
            palette={PALETTE}
            maxDeltaMs={3 * FRAME_MS}
            draw={draw}
          />,
          document.body,
        )}
    </div>
  );
}
