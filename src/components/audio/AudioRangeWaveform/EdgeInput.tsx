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

/** One edge of the range as a number. */
export function EdgeInput({ label, value, max, disabled, onChange }: EdgeInputProps) {
  const input = useRef<HTMLInputElement>(null);
  const [typed, setTyped] = useState<string | null>(null);
  const take = useLatest((seconds: number) => {
    setTyped(null);
    if (Number.isFinite(seconds)) onChange(seconds);
  });

  // The browser's own event tells when typing is done: "12" begins with a "1", which may be out of range.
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
        // Typing that ends on the old value brings no change event.
        onBlur={() => setTyped(null)}
      />
    </label>
  );
}
