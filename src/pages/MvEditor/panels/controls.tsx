import { type ReactNode, useState } from 'react';
import { Slider, type SliderProps } from '@/components/controls/Slider/Slider';
import './controls.css';

interface OptionsProps<Value> {
  label: string;
  options: readonly Value[];
  value: Value;
  onChange: (value: Value) => void;
}

export function ChoiceButtons<Value extends string | number>({
  label,
  options,
  value,
  onChange,
  render,
  isLabelHidden,
}: OptionsProps<Value> & { render: (option: Value) => ReactNode; isLabelHidden?: boolean }) {
  return (
    <fieldset className="mv-editor-field">
      <legend className={isLabelHidden ? 'sr-only' : undefined}>{label}</legend>
      <div className="mv-editor-choices">
        {options.map((option) => (
          <button key={option} type="button" aria-pressed={option === value} onClick={() => onChange(option)}>
            {render(option)}
          </button>
        ))}
      </div>
    </fieldset>
  );
}

export function Picker<Value>({
  label,
  options,
  value,
  onChange,
  nameOf,
}: OptionsProps<Value> & { nameOf: (option: Value, index: number) => string }) {
  return (
    <label className="mv-editor-field mv-editor-picker">
      <span>{label}</span>
      <select
        className="field"
        value={options.indexOf(value)}
        onChange={(event) => onChange(options[event.target.selectedIndex]!)}
      >
        {options.map((option, index) => (
          <option key={index} value={index}>
            {nameOf(option, index)}
          </option>
        ))}
      </select>
    </label>
  );
}

export function LabelledSlider(props: SliderProps & { valueText: string }) {
  return (
    <div className="mv-editor-field">
      <span>
        {props.label} <b>{props.valueText}</b>
      </span>
      <Slider {...props} />
    </div>
  );
}

interface SecondsFieldProps {
  label: string;
  value: number;
  min: number;
  onChange: (seconds: number) => void;
}

export function SecondsField({ label, value, min, onChange }: SecondsFieldProps) {
  // The typed text. The editor clamps the value at every keystroke: showing that would change the "1" of
  // "15".
  const [typed, setTyped] = useState<string | null>(null);
  return (
    <label className="mv-editor-field">
      <span>{label}</span>
      <input
        className="field"
        type="number"
        inputMode="decimal"
        min={min}
        step={0.1}
        // Times between two steps are valid, too.
        aria-invalid={false}
        value={typed ?? Number(value.toFixed(2))}
        onChange={({ target }) => {
          setTyped(target.value);
          if (target.value) onChange(Number(target.value));
        }}
        onBlur={() => setTyped(null)}
      />
    </label>
  );
}

export const EmptyPanel = ({ children }: { children: string }) => (
  <p className="mv-editor-panel-empty">{children}</p>
);

export const FieldPair = ({ children }: { children: ReactNode }) => (
  <div className="mv-editor-field-pair">{children}</div>
);
