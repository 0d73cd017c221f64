import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { wait, within } from '@/lib/async/timeLimit';
import { loadMembershipAccount, type MembershipAccount } from '@/services/membership/account';
import { useMembershipAccount, useMembershipRules } from '@/services/membership/hooks';
import { actionPrice } from '@/services/membership/useActionPrice';

const READ_LIMIT_MS = 8000;
const TIP_MS = 4000;
const READING_MS = 800;

/** Whether an order that is still wanted, as `isLive` says, costs what its button has promised. */
export type ConfirmPrice = (isLive: () => boolean) => Promise<boolean>;

const freeUsesOf = (account: MembershipAccount | null): number =>
  account?.music_generation_quota.available ?? 0;

/** What songs cost now, of which the account's free uses pay the first ones. */
export function useSongPrice(action: string, { quantity = 1, hasFreeUses = true } = {}) {
  const { t, i18n } = useTranslation('music');
  const { rules } = useMembershipRules();
  const { account } = useMembershipAccount();
  const [isUnread, setUnread] = useState(false);
  /** Counts until the account has been read again. */
  const [checked, setChecked] = useState({ account, freeUses: 0 });
  const known = checked.account === account ? checked.freeUses : freeUsesOf(account);
  const promised = hasFreeUses ? known : 0;
  const priceWith = (freeUses: number) => actionPrice(rules, action, i18n.language, { quantity, freeUses });
  const price = priceWith(promised);

  /**
   * Whether an order still costs what the button says: another device may have spent the free uses. If not, the button
   * shows the new price, and the user decides. Without an answer that is the price without free uses.
   */
  const confirmPrice: ConfirmPrice = async (isLive) => {
    if (promised === 0) return true;
    const newest = await within(READ_LIMIT_MS, loadMembershipAccount(), () => null);
    if (!isLive()) return false;
    const freeUses = freeUsesOf(newest);
    const newPrice = priceWith(freeUses);
    if (newest && newPrice === price) return true;
    setChecked({ account, freeUses });
    const isKnown = newest && newPrice;
    showPassingTip(isKnown ? t('gen_price_changed', { price: newPrice }) : t('gen_price_unknown'), TIP_MS);
    setUnread(true);
    void wait(READING_MS).then(() => setUnread(false));
    return false;
  };

  return {
    price,
    /** Disables the button: a tap that is already on its way must not confirm a price that nobody has read. */
    isUnread,
    confirmPrice,
  };
}
