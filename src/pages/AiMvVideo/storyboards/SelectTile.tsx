import './SelectTile.css';

export interface SelectOption<Value> {
  value: Value;
  label: string;
  disabled?: boolean;
}

interface SelectTileProps<Value> {
  label: string;
  value: Value;
  options: SelectOption<Value>[];
  disabled?: boolean;
  onChange?(value: Value): void;
}

/** Select options from a table that maps values to text keys. */
export const optionsOf = <Value extends string, Key>(
  labels: Record<Value, Key>,
  translate: (key: Key) => string,
): SelectOption<Value>[] =>
  (Object.keys(labels) as Value[]).map((value) => ({ value, label: translate(labels[value]) }));

/**
 * A compact select. The native one is invisible on top of it, so that the shown value can wrap and be small.
 */
export function SelectTile<Value extends string | number>({
  label,
  value,
  options,
  disabled,
  onChange,
}: SelectTileProps<Value>) {
  return (
    <div className="mv-select-tile">
      <select
        aria-label={label}
        value={value}
        disabled={disabled}
        onChange={(event) => onChange?.(options[event.target.selectedIndex]!.value)}
      >
        {options.map((option) => (
          <option key={option.value} value={option.value} disabled={option.disabled}>
            {option.label}
          </option>
        ))}
      </select>
      <span aria-hidden="true">
        <small>{label}</small>
        {options.find((option) => option.value === value)?.label ?? '–'}
      </span>
    </div>
  );
}
