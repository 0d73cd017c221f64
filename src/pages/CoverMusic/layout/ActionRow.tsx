import { PrimaryButton } from '@/features/audioTools/PricedButton';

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
    <div className="audio-tool-buttons">
      <button type="button" className="button" aria-label={secondaryLabel} onClick={() => onSecondary()}>
        {secondaryLabel}
      </button>
      <PrimaryButton label={label} price={cost} disabled={disabled} onClick={onSubmit} />
    </div>
  );
}
