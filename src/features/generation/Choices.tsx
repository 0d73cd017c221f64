import type { ReactNode } from 'react';
import './Choices.css';

interface Choice<Value> {
  value: Value;
  label: string;
  description?: string;
  disabled?: boolean;
  /** Shown in the corner of the option. */
  mark?: ReactNode;
}

interface ChoicesProps<Value> {
  label: string;
  value: Value;
  options: readonly Choice<Value>[];
  onChange: (value: Value) => void;
  kind?: 'radios' | 'tabs';
  variant?: 'segments' | 'cards';
}

/** A choice of one among a few options: a segmented row, or large buttons with descriptions. */
export function Choices<Value extends string>({
  label,
  value,
  options,
  onChange,
  kind = 'radios',
  variant = 'segments',
}: ChoicesProps<Value>) {
  const group = { role: kind === 'tabs' ? 'tablist' : 'radiogroup', 'aria-label': label };
  const member = (chosen: boolean) =>
    kind === 'tabs' ? { role: 'tab', 'aria-selected': chosen } : { role: 'radio', 'aria-checked': chosen };

  return (
    <div className={variant === 'cards' ? 'form-choice-cards' : 'form-segments'} {...group}>
      {options.map((option) => (
        <button
          key={option.value}
          type="button"
          {...member(option.value === value)}
          data-chosen={option.value === value}
          disabled={option.disabled}
          onClick={() => onChange(option.value)}
        >
          <span>{option.label}</span>
          {option.description && <small>{option.description}</small>}
          {option.mark}
        </button>
      ))}
    </div>
  );
}
