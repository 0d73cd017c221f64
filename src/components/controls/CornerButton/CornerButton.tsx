import './CornerButton.css';

const GLYPHS = { back: '←', compose: '✎' };

interface CornerButtonProps {
  kind: keyof typeof GLYPHS;
  label: string;
  onClick: () => void;
}

/** Floats in a corner of the app's column. */
export function CornerButton({ kind, label, onClick }: CornerButtonProps) {
  return (
    <button
      type="button"
      className={`corner-button corner-button--${kind}`}
      aria-label={label}
      onClick={onClick}
    >
      {GLYPHS[kind]}
    </button>
  );
}
