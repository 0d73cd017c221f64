import { type ReactNode, useId } from 'react';
import './Switch.css';

interface SwitchProps {
  label: string;
  /** An explanation under the label. */
  hint?: ReactNode;
  checked: boolean;
  disabled?: boolean;
  onChange: (checked: boolean) => void;
}

/** A labelled on/off switch. The whole row can be tapped. */
export function Switch({ label, hint, checked, disabled, onChange }: SwitchProps) {
  const hintId = useId();
  return (
    <button
      type="button"
      role="switch"
      className="switch-row"
      aria-label={label}
      aria-checked={checked}
      aria-describedby={hint ? hintId : undefined}
      disabled={disabled}
      onClick={() => onChange(!checked)}
    >
      <span className="switch-row-text">
        {label}
        {hint && <small id={hintId}>{hint}</small>}
      </span>
      <span className="switch-row-track" />
    </button>
  );
}
