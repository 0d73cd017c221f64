import { useTranslation } from 'react-i18next';
import type { MembershipRules } from './account';
import { useMembershipRules } from './hooks';
import { formatUsesAndPoints } from './prices';

interface ActionPriceOptions {
  quantity?: number;
  freeUses?: number;
  /** The price of one, for an action whose price depends on the chosen model; null while unknown. */
  unitPoints?: number | null;
}

/** A text without the points is never shown: it is empty until `rules` have been read, unless free uses suffice. */
export function actionPrice(
  rules: MembershipRules | null,
  action: string,
  language: string,
  { quantity = 1, freeUses = 0, unitPoints }: ActionPriceOptions = {},
): string {
  const rule = rules?.actions.find(({ action_key }) => action_key === action);
  const points = unitPoints === undefined ? rule?.unit_points : rules && unitPoints;
  return formatUsesAndPoints(quantity, freeUses, points, language, rule?.pricing_multiplier);
}

/** What an action costs now, as "30积分". Empty while that is unknown: the service charges its own price anyway. */
export function useActionPrice(action: string, options?: ActionPriceOptions): string {
  const { language } = useTranslation('common').i18n;
  return actionPrice(useMembershipRules().rules, action, language, options);
}
