import './TextBox.css';

interface TextBoxProps {
  label: string;
  placeholder: string;
  value: string;
  maxLength: number;
  rows: number;
  showCounter?: boolean;
  /** Follows the counter. */
  counterSuffix?: string;
  onChange: (value: string) => void;
}

export function TextBox({ label, showCounter = true, counterSuffix, onChange, ...field }: TextBoxProps) {
  return (
    <div className="cm-text-box">
      <textarea
        {...field}
        className="field"
        aria-label={label}
        onChange={(event) => onChange(event.target.value)}
      />
      {showCounter && (
        <small>
          {field.value.length}/{field.maxLength}
          {counterSuffix && ` · ${counterSuffix}`}
        </small>
      )}
    </div>
  );
}
