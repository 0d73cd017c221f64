interface LabeledSelectProps<Value> {
  label: string;
  value: Value;
  options: readonly Value[];
  nameOf: (value: Value) => string;
  disabled?: boolean;
  onChange: (value: Value) => void;
}

export function LabeledSelect<Value extends string>({
  label,
  options,
  nameOf,
  onChange,
  ...select
}: LabeledSelectProps<Value>) {
  return (
    <label>
      <span className="field-label">{label}</span>
      <select {...select} className="field" onChange={(event) => onChange(event.target.value as Value)}>
        {options.map((option) => (
          <option key={option} value={option}>
            {nameOf(option)}
          </option>
        ))}
      </select>
    </label>
  );
}
