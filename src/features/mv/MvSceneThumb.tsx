import './MvSceneThumb.css';

export type MvSceneTone = 'rain' | 'shore' | 'signal' | 'orbit';

/**
 * An abstract scene as a placeholder for an image. It fills its parent; without a given height it is 16:9.
 */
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
