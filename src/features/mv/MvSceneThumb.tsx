import './MvSceneThumb.css';

export type MvSceneTone = 'rain' | 'shore' | 'signal' | 'orbit';

/** An abstract scene that stands in for an image. It fills its parent, and is 16:9 where that has no height. */
export function MvSceneThumb({ tone, large = false }: { tone: MvSceneTone; large?: boolean }) {
  return (
    <span className={`mv-scene-thumb tone-${tone}${large ? ' large' : ''}`} aria-hidden="true">
      <span className="mv-scene-thumb-sun" />
      <span className="mv-scene-thumb-horizon" />
      <span className="mv-scene-thumb-ripple" />
      <span className="mv-scene-thumb-shadow" />
      <span className="mv-scene-thumb-person" />
      <span className="mv-scene-thumb-star" />
      <span className="mv-scene-thumb-star" />
    </span>
  );
}
