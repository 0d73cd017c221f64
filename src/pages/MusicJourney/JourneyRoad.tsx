/*
 * Draws the road in board units: the travelled segments and, at rest, the way ahead. The trail has
 * no path and the needle no position here, because the stage finds both by class and writes them
 * on each frame of a walk.
 */
import { BOARD_HEIGHT, BOARD_WIDTH, segmentPath } from './journeyNodes';

export function JourneyRoad({ current, isResting }: { current: number; isResting: boolean }) {
  // At current 2, segments 0 and 1 are travelled; at rest, segment 2 is the guide and 3 the fading
  // road ahead. Past the last node the paths are empty.
  const travelled = Array.from({ length: current }, (_, index) => segmentPath(index)).join(' ');
  return (
    <svg className="mj-road" viewBox={`0 0 ${BOARD_WIDTH} ${BOARD_HEIGHT}`} aria-hidden="true">
      <linearGradient id="mj-road-fade" x2="0" y2="1">
        <stop stopOpacity={0.5} />
        <stop offset={0.55} stopOpacity={0.18} />
        <stop offset={1} stopOpacity={0} />
      </linearGradient>
      {isResting && (
        <>
          <path className="mj-road-ahead" d={segmentPath(current + 1)} stroke="url(#mj-road-fade)" />
          <path className="mj-road-guide" d={segmentPath(current)} />
        </>
      )}
      <path className="mj-trail" />
      <path className="mj-road-travelled" d={travelled} />
      <path className="mj-road-groove" d={travelled} />
      <g className="mj-needle">
        <circle r={20} opacity={0.25} />
        <circle r={11} />
        <circle r={4} fill="#fff8e8" />
      </g>
    </svg>
  );
}
