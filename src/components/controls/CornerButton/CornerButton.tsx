/*
 * Gives two floating buttons their shared corner style, one wrapping `BackButton` and one plain.
 */
import { BackButton, type BackButtonProps } from '@/components/layout/BackButton/BackButton';
import './CornerButton.css';

/** Buttons that float in a corner of the app's column. */
export const CornerBackButton = (props: Pick<BackButtonProps, 'label' | 'fallback'>) => (
  <BackButton className="corner-button corner-button--back" icon="←" {...props} />
);

/**
 * The label is for screen readers, as the button shows just a glyph.
 */
export const ComposeButton = ({ label, onClick }: { label: string; onClick: () => void }) => (
  <button type="button" className="corner-button corner-button--compose" aria-label={label} onClick={onClick}>
    ✎
  </button>
);
