/*
 * Connects the darkroom model to a canvas and to presses: holding charges, letting go either
 * develops the photo or dissolves the dust. Room and particles are plain objects, changed in place
 * and read by each frame, so the animation causes no React renders.
 */
import { type PointerEvent, useEffect, useState } from 'react';
import { useLatestLoad } from '@/lib/react/useLatestLoad';
import { discoverHaptics } from '../../haptics';
import { ShowcaseCanvas } from '../ShowcaseCanvas';
import type { ShowcaseProps } from '../showcaseProps';
import { useShowcasePress } from '../useShowcasePress';
import { drawDarkroom, PALETTE } from './drawDarkroom';
import { createDarkroom, enterPhase, releaseCharge, stepDarkroom } from './model/darkroom';
import { createDevelopParticles } from './model/particles';
import { loadDevelopPhoto } from './photo';
import './DevelopShowcase.css';

export default function DevelopShowcase({ active }: ShowcaseProps) {
  const [room] = useState(createDarkroom);
  const [particles] = useState(createDevelopParticles);
  const { data: photo } = useLatestLoad('photo', loadDevelopPhoto);
  const beginPress = useShowcasePress();

  useEffect(() => {
    // Without targets the particles keep the disc they were created with.
    photo?.targets.forEach((target, index) => {
      particles[index]!.target = target;
    });
  }, [photo, particles]);

  function onPointerDown(event: PointerEvent): void {
    // A press during a reveal or dissolve is ignored, so that phase runs to its end.
    if (room.phase !== 'idle') return;
    beginPress(event, {
      onStart() {
        enterPhase(room, 'charging');
        discoverHaptics.light();
      },
      onEnd: () => discoverHaptics[releaseCharge(room) ? 'success' : 'light'](),
      onCancel() {
        // With no charge, releaseCharge can't develop the photo, so a cancelled press always
        // dissolves.
        room.charge = 0;
        releaseCharge(room);
      },
    });
  }

  return (
    <div className="dv2-touch dv2-m7" onPointerDown={onPointerDown}>
      <ShowcaseCanvas
        extent="card"
        className="dv2-m7-dust"
        palette={PALETTE}
        maxPixelRatio={2}
        maxDeltaMs={100}
        animate={active}
        draw={(frame) => {
          // A step adds charge however little time has passed, so frames without elapsed time must
          // not take one.
          if (frame.deltaMs > 0) stepDarkroom(room, frame.deltaMs / 1000);
          drawDarkroom(frame, room, particles, photo?.image ?? null);
        }}
      />
    </div>
  );
}
