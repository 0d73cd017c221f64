/*
 * Two controlled form fields, one for a work's text and one for its visibility. Neither keeps a
 * copy of its value: each shows what the caller passes and reports a change through `onChange`, so
 * nothing changes on the screen until the caller hands the new value back.
 */
import { useId } from 'react';
import type { WorkVisibility } from '@/services/works/profileWorks';
import './WorkFields.css';

interface WorkTextFieldProps {
  label: string;
  value: string;
  maxLength: number;
  /** If given, the field is a text area with a counter. */
  rows?: number;
  placeholder?: string;
  disabled?: boolean;
  onChange: (value: string) => void;
}

/**
 * `onChange` is taken out of `field`, because the spread comes last on the control and would
 * replace the handler that turns the event into a string. The counter and the browser's
 * `maxLength` both count UTF-16 units, so an emoji can take two or more.
 */
export function WorkTextField({ label, rows, onChange, ...field }: WorkTextFieldProps) {
  const id = useId();
  const Control = rows ? 'textarea' : 'input';
  return (
    <div>
      <div className="work-field-head">
        <label className="field-label" htmlFor={id}>
          {label}
        </label>
        {rows && <small>{`${field.value.length}/${field.maxLength}`}</small>}
      </div>
      <Control
        id={id}
        className="field"
        rows={rows}
        onChange={(event) => onChange(event.target.value)}
        {...field}
      />
    </div>
  );
}

interface VisibilityFieldProps {
  label: string;
  optionLabels: Record<WorkVisibility, string>;
  value: WorkVisibility;
  disabled?: boolean;
  onChange: (value: WorkVisibility) => void;
}

/**
 * The order of the buttons.
 */
const VISIBILITIES = ['public', 'private'] as const;

export function VisibilityField({ label, optionLabels, value, disabled, onChange }: VisibilityFieldProps) {
  return (
    <fieldset className="work-visibility">
      <legend className="field-label">{label}</legend>
      <div className="work-visibility-options">
        {VISIBILITIES.map((option) => (
          <button
            key={option}
            type="button"
            aria-pressed={option === value}
            disabled={disabled}
            onClick={() => onChange(option)}
          >
            {optionLabels[option]}
          </button>
        ))}
      </div>
    </fieldset>
  );
}
