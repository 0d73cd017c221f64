/*
 * Provides labelled form controls whose values belong to the parent: an edit goes out through
 * `onChange` and comes back as `value`. The text, number and select inputs share a frame that
 * creates an id and hands it to a render function, which links the control to its label and hint.
 * Only the number input has state of its own, the text being typed.
 */
import { type ReactNode, useId, useState } from 'react';
import { useTranslation } from 'react-i18next';
import './FormFields.css';

interface FieldProps<Value> {
  label: string;
  value: Value;
  hint?: string;
  disabled?: boolean;
  onChange(value: Value): void;
}

interface FrameProps {
  label: string;
  hint?: string;
  counter?: string;
  /** Takes half a row of `mv-form-grid`. */
  half?: boolean;
  /**
   * Has to spread the attributes onto the control; otherwise the label and the hint belong to
   * nothing.
   */
  children(attributes: { id: string; className: string; 'aria-describedby'?: string }): ReactNode;
}

function FieldFrame({ label, hint, counter, half, children }: FrameProps) {
  const id = useId();
  // Without a hint there is no paragraph to refer to, so no id is made.
  const hintId = hint && `${id}-hint`;
  return (
    <div className="mv-form-field" data-half={half}>
      <div className="mv-form-label">
        <label htmlFor={id}>{label}</label>
        {counter && <small>{counter}</small>}
      </div>
      {children({ id, className: 'field', 'aria-describedby': hintId })}
      {hint && (
        <p id={hintId} className="mv-form-hint">
          {hint}
        </p>
      )}
    </div>
  );
}

interface TextInputProps extends FieldProps<string> {
  maxLength?: number;
  placeholder?: string;
  /** If set, the field is a text area with this many rows. */
  rows?: number;
  /**
   * Shows the length and the limit, such as `12/200`, and therefore needs `maxLength`. The length
   * is in UTF-16 units, so many an emoji counts as 2.
   */
  counted?: boolean;
}

export function TextInput({ label, hint, counted, rows, onChange, ...input }: TextInputProps) {
  const counter = counted ? `${input.value.length}/${input.maxLength}` : undefined;
  return (
    <FieldFrame label={label} hint={hint} counter={counter}>
      {(field) =>
        rows ? (
          <textarea {...field} {...input} rows={rows} onChange={(event) => onChange(event.target.value)} />
        ) : (
          <input {...field} {...input} onChange={(event) => onChange(event.target.value)} />
        )
      }
    </FieldFrame>
  );
}

interface NumberInputProps extends FieldProps<number> {
  min: number;
  max: number;
  step?: number;
}

/**
 * The limits only apply to the browser's stepper; for a value outside them, a hint shows the range. An empty
 * field counts as 0, but stays empty during editing.
 */
export function NumberInput({ label, hint, value, onChange, ...input }: NumberInputProps) {
  const { t } = useTranslation('common');
  // The raw text until the field loses focus; null means that `value` is shown. Clearing the field
  // stores an empty string here and reports 0, and the 0 only appears on blur.
  const [typed, setTyped] = useState<string | null>(null);
  const { min, max } = input;
  // Both limits are included: for 1 to 10, 10 is possible and 11 is not. NaN fails both
  // comparisons and is not possible, either.
  const isPossible = value >= min && value <= max;
  return (
    <FieldFrame label={label} hint={isPossible ? hint : t('hint.number_range', { min, max })} half>
      {(field) => (
        <input
          {...field}
          {...input}
          type="number"
          aria-invalid={!isPossible}
          inputMode="decimal"
          value={typed ?? value}
          onBlur={() => setTyped(null)}
          onChange={({ target }) => {
            setTyped(target.value);
            // Numbers outside the limits are reported, too, so the parent has to expect them.
            onChange(Number(target.value));
          }}
        />
      )}
    </FieldFrame>
  );
}

interface SelectOption {
  /**
   * Also serves as the React key, so it must be unique among the options.
   */
  value: string;
  /** Defaults to the value. */
  label?: string;
  disabled?: boolean;
}

interface SelectInputProps extends FieldProps<string> {
  options: readonly SelectOption[];
  half?: boolean;
}

export function SelectInput({ label, hint, half, options, onChange, ...select }: SelectInputProps) {
  return (
    <FieldFrame label={label} hint={hint} half={half}>
      {(field) => (
        <select {...field} {...select} onChange={(event) => onChange(event.target.value)}>
          {options.map((option) => (
            <option key={option.value} value={option.value} disabled={option.disabled}>
              {option.label ?? option.value}
            </option>
          ))}
        </select>
      )}
    </FieldFrame>
  );
}

/**
 * The label encloses the checkbox, which links the two without an id.
 */
export function CheckInput({ label, value, disabled, onChange }: Omit<FieldProps<boolean>, 'hint'>) {
  return (
    <label className="mv-form-check" data-half>
      <input
        type="checkbox"
        checked={value}
        disabled={disabled}
        onChange={(event) => onChange(event.target.checked)}
      />
      <span>{label}</span>
    </label>
  );
}
