import { useActionPrice } from '@/services/membership/useActionPrice';
import './PricedButton.css';

interface PrimaryButtonProps {
  label: string;
  /** Empty while it is unknown. */
  price: string;
  disabled: boolean;
  onClick: () => void;
}

/** On a narrow phone the price gets a line of its own. */
export const PrimaryButton = ({ label, price, disabled, onClick }: PrimaryButtonProps) => (
  <button
    type="button"
    className="button button--primary priced-button"
    disabled={disabled}
    onClick={() => onClick()}
  >
    {label} {price && <small>{price}</small>}
  </button>
);

interface PricedButtonProps extends Omit<PrimaryButtonProps, 'price'> {
  action: 'audio.export' | 'audio.separate';
  showPrice?: boolean;
  /** The unit that the price refers to, shown after a slash. */
  unit?: string;
}

/** The main button of a paid action. The price is hidden until its pricing rule is known. */
export function PricedButton({ action, showPrice = true, unit, ...button }: PricedButtonProps) {
  const price = useActionPrice(action);
  const priceText = price && unit ? `${price}/${unit}` : price;
  return <PrimaryButton {...button} price={showPrice ? priceText : ''} />;
}
