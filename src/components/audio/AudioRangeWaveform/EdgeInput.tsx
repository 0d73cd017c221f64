import { useEffect, useRef, useState } from 'react';
import { useLatest } from '@/lib/react/useLatest';

interface EdgeInputProps {
  label: string;
  /** Seconds, like `max`. */
  value: number;
  max: number;
  disabled: boolean;
  onChange: (seconds: number) => void;
}

const rounded = (seconds: number): number => Math.round(seconds * 10) / 10;

/** A number field for the start or the end of the range. */
export function EdgeInput({ label, value, max, disabled, onChange }: EdgeInputProps) {
  const input = useRef<HTMLInputElement>(null);
  const [typed, setTyped] = useState<string | null>(null);
  const take = useLatest((seconds: number) => {
    setTyped(null);
    if (Number.isFinite(seconds)) onChange(seconds);
  });

  // Waits for the browser's "change" event, which React doesn't expose: "12" begins with a "1", which
  // may be out of range.
  useEffect(() => {
    const field = input.current!;
    const onDone = () => take.current(field.valueAsNumber);
    field.addEventListener('change', onDone);
    return () => field.removeEventListener('change', onDone);
  }, [take]);

  return (
    <label>
      <span>{label}</span>
      <input
        ref={input}
        className="field"
        type="number"
        inputMode="decimal"
        min={0}
        max={max}
        step={0.1}
        value={typed ?? rounded(value)}
        disabled={disabled}
        onChange={(event) => setTyped(event.target.value)}
        // If the typed value equals the old one, there is no "change" event.
        onBlur={() => setTyped(null)}
      />
    </label>
  );
}
