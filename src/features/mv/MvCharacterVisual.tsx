import type { MvCharacterPalette } from '@/services/mv/model/generation/characterSlots';
import './MvCharacterVisual.css';

const BODY_STYLE_COUNT = 4;

interface MvCharacterVisualProps {
  palette: MvCharacterPalette;
  /** Changes the figure, so that a rewritten character looks different. */
  revision?: number;
  large?: boolean;
}

/**
 * An abstract figure as a placeholder for a character's image. It fills its parent; without a given size it
 * is square.
 */
export function MvCharacterVisual({ palette, revision = 0, large = false }: MvCharacterVisualProps) {
  return (
    <span className={`mv-character-visual palette-${palette}${large ? ' large' : ''}`} aria-hidden="true">
      <span className="mv-character-visual-glow" />
      <span className="mv-character-visual-orbit" />
      <span className="mv-character-visual-orbit" />
      <span className="mv-character-visual-body" data-revision={revision % BODY_STYLE_COUNT} />
      <span className="mv-character-visual-head" />
    </span>
  );
}
