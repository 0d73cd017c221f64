import { useState } from 'react';

interface NumberFieldProps {
  label: string;
  value: number;
  decimals?: number;
  min?: number;
  max?: number;
  step: number;
  onCommit(entered: number): void;
}

/** Commits at Enter or on leaving: clamping each keystroke would turn the "1" of "15" into the minimum. */
export function NumberField({ label, value, decimals, min, max, step, onCommit }: NumberFieldProps) {
  const [draft, setDraft] = useState<string | null>(null);

  function commit(): void {
    if (draft !== null) onCommit(Number(draft));
    setDraft(null);
  }

  return (
    <label>
      <span className="field-label">{label}</span>
      <input
        type="number"
        className="field"
        min={min}
        max={max}
        step={step}
        value={draft ?? (decimals === undefined ? value : value.toFixed(decimals))}
        onChange={(event) => setDraft(event.target.value)}
        onBlur={commit}
        onKeyDown={({ key }) => key === 'Enter' && commit()}
      />
    </label>
  );
}
