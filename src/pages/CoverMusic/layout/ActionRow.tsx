import './ActionRow.css';

interface ActionRowProps {
  secondaryLabel: string;
  onSecondary: () => void;
  label: string;
  /** Empty while it is unknown. */
  cost: string;
  disabled: boolean;
  onSubmit: () => void;
}

/** Reset or cancel, beside the button that starts a paid job. */
export function ActionRow({ secondaryLabel, onSecondary, label, cost, disabled, onSubmit }: ActionRowProps) {
  return (
    <div className="cm-actions">
      <button type="button" className="button button--small" onClick={() => onSecondary()}>
        {secondaryLabel}
      </button>
      <button type="button" className="button button--primary" disabled={disabled} onClick={() => onSubmit()}>
        <span>
          <span>{cost ? `${label}\u00a0\u00a0` : label}</span>
          {cost && <small>{cost}</small>}
        </span>
      </button>
    </div>
  );
}
