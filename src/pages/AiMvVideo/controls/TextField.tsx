/*
 * Renders a labelled text field, either a single-line input or a growing text area, and passes the
 * new text rather than the event to `onChange`.
 */
import { type ChangeEvent, useId } from 'react';
import { GrowingTextArea } from '@/components/controls/GrowingTextArea';

interface TextFieldProps {
  label: string;
  value: string;
  maxLength: number;
  oneLine?: boolean;
  /** For a field that is explained by the label of the field above. */
  hidesLabel?: boolean;
  disabled?: boolean;
  onChange(value: string): void;
}

export function TextField({ label, oneLine, hidesLabel, onChange, ...attributes }: TextFieldProps) {
  // Ties the visible label to its control, and stays unique when several fields are on the page.
  const id = useId();
  const Control = oneLine ? 'input' : GrowingTextArea;
  const change = (event: ChangeEvent<HTMLInputElement | HTMLTextAreaElement>) => onChange(event.target.value);
  // Without a visible label, `aria-label` still names the field for screen readers.
  if (hidesLabel) return <Control aria-label={label} className="field" onChange={change} {...attributes} />;
  return (
    <div>
      <label className="field-label" htmlFor={id}>
        {label}
      </label>
      <Control id={id} className="field" onChange={change} {...attributes} />
    </div>
  );
}
