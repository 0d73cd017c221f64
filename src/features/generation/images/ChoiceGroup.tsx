import { type ReactNode, useId } from 'react';
import './ChoiceGroup.css';

interface ChoiceGroupProps<Value> {
  label: string;
  options: readonly Value[];
  value: Value;
  /** Without it, all options share one row equally. */
  columns?: number;
  renderOption?(option: Value): ReactNode;
  onChange(value: Value): void;
}

/** Tiles, one of which is selected. They are real radio buttons, for the keyboard handling. */
export function ChoiceGroup<Value extends string | number>({
  label,
  options,
  value,
  columns = options.length,
  renderOption = String,
  onChange,
}: ChoiceGroupProps<Value>) {
  const name = useId();
  return (
    <div
      className="image-choices"
      role="radiogroup"
      aria-label={label}
      style={{ gridTemplateColumns: `repeat(${columns}, minmax(0, 1fr))` }}
    >
      {options.map((option) => (
        <label key={option} className="image-choice" data-chosen={option === value}>
          <input
            type="radio"
            name={name}
            checked={option === value}
            onChange={() => onChange(option)}
            onKeyDown={({ key }) => key === 'Enter' && onChange(option)}
          />
          {renderOption(option)}
        </label>
      ))}
    </div>
  );
}
