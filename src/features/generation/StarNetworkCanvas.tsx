import { type PointerEvent, useRef } from 'react';
import { useCanvas } from '@/lib/canvas/useCanvas';
import type { Point } from '@/lib/gestures/geometry';
import { drawStarNetwork } from './model/drawStarNetwork';
import { createNetwork, nodeAt, resizeNetwork, type StarNetwork, stepNetwork } from './model/starNetwork';

const MAX_PIXEL_RATIO = 1.5;

function cursorOf({ dragged, hovered }: StarNetwork): string {
  if (dragged) return 'grabbing';
  return hovered ? 'grab' : 'default';
}

function movePointer(network: StarNetwork, point: Point): void {
  if (network.dragged) Object.assign(network.dragged, point, { vx: 0, vy: 0 });
  else network.hovered = nodeAt(network, point);
}

/** Drifting, linked stars that the user can drag around while waiting. Each mount creates new ones. */
export function StarNetworkCanvas({ className }: { className: string }) {
  const network = useRef<StarNetwork | null>(null);
  const { ref, canvas } = useCanvas({
    maxPixelRatio: MAX_PIXEL_RATIO,
    onResize(size) {
      if (network.current) resizeNetwork(network.current, size);
      else network.current = createNetwork(size);
    },
    draw({ context, elapsedMs }) {
      if (!network.current) return;
      stepNetwork(network.current);
      drawStarNetwork(context, network.current, elapsedMs);
    },
  });

  const handle =
    (update: (network: StarNetwork, point: Point, pointerId: number) => void) =>
    ({ currentTarget, clientX, clientY, pointerId }: PointerEvent<HTMLCanvasElement>) => {
      if (!network.current) return;
      const { left, top } = currentTarget.getBoundingClientRect();
      update(network.current, { x: clientX - left, y: clientY - top }, pointerId);
      currentTarget.style.cursor = cursorOf(network.current);
    };
  const grab = handle((stars, point, pointerId) => {
    stars.dragged = nodeAt(stars, point);
    if (stars.dragged) canvas?.setPointerCapture(pointerId);
  });
  const release = handle((stars) => {
    stars.dragged = null;
  });
  const leave = handle((stars) => {
    stars.hovered = null;
  });

  return (
    <canvas
      ref={ref}
      className={className}
      onPointerDown={grab}
      onPointerMove={handle(movePointer)}
      onPointerUp={release}
      onPointerCancel={release}
      onPointerLeave={leave}
    />
  );
}
