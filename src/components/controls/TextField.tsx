import { type InputHTMLAttributes, type Ref, useId } from 'react';

export type TextFieldProps = Omit<InputHTMLAttributes<HTMLInputElement>, 'onChange' | 'value'> & {
  label: string;
  value: string;
  onType: (text: string) => void;
  inputRef?: Ref<HTMLInputElement>;
};

/** A labelled single-line field for the account's forms. */
export function TextField({ label, value, onType, inputRef, ...input }: TextFieldProps) {
  const id = useId();
  return (
    <div>
      <label className="field-label" htmlFor={id}>
        {label}
      </label>
      <input
        {...input}
        className="field"
        id={id}
        ref={inputRef}
        value={value}
        onChange={(event) => onType(event.currentTarget.value)}
      />
    </div>
  );
}
