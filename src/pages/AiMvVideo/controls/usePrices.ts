import { useTranslation } from 'react-i18next';
import { useImageQueuePricing } from '@/features/generation/useImageQueuePricing';
import type { ImageQueue } from '@/services/media/model/imageQueues';
import { useMembershipRules } from '@/services/membership/hooks';
import { actionPrice } from '@/services/membership/useActionPrice';

/**
 * Price texts. Each call of this hook loads the prices, so a panel calls it once and passes the result on.
 */
export function usePrices() {
  const { t, i18n } = useTranslation('aiMvVideo');
  const { rules, getActionRule } = useMembershipRules();
  const imagePoints = useImageQueuePricing();

  return {
    /** Empty while the price isn't known. */
    ofAction: (action: string): string => actionPrice(rules, action, i18n.language),
    /** While the model's price isn't known, a text that says so. */
    ofImages: (action: string, model: ImageQueue, quantity = 1): string =>
      actionPrice(rules, action, i18n.language, { quantity, unitPoints: imagePoints[model] ?? null }) ||
      t('video_cost_pending'),
    /** Undefined while it isn't known. */
    multiplierOf: (action: string): number | undefined =>
      rules ? (getActionRule(action)?.pricing_multiplier ?? 1) : undefined,
    knowsImagePrice: (model: ImageQueue): boolean => rules !== null && imagePoints[model] !== undefined,
  };
}

export type Prices = ReturnType<typeof usePrices>;
