/*
 * Supplies components with membership prices and with the account's balance, and keeps both up to
 * date while they are mounted. Prices are loaded once and then polled. The account is reloaded
 * after a window event, when the page returns, and shortly after its quota resets. Account
 * requests may overlap, so they are numbered, and a reply counts only if no newer one has been
 * shown.
 */
import { useCallback, useEffect, useRef, useState } from 'react';
import { startPoller } from '@/lib/async/poller';
import { onWake, PAGE_RETURN } from '@/lib/dom/wakeEvents';
import { clamp } from '@/lib/numbers';
import {
  hasMembershipRules,
  loadMembershipAccount,
  loadMembershipRules,
  type MembershipAccount,
  type MembershipActionRule,
  type MembershipRules,
} from './account';

const ACCOUNT_CHANGED = 'vesaro:membership-account-changed';
const RULES_POLL_MS = 30_000;
/** The longest delay that browser timers support. */
const LONGEST_DELAY_MS = 2_147_000_000;

/** Call it when points, quotas or the vault's capacity have changed: all displayed balances are reloaded. */
export function notifyMembershipAccountChanged(): void {
  // Without a window, as in server-side code, there is nobody to tell and the call does nothing.
  if (typeof window !== 'undefined') window.dispatchEvent(new Event(ACCOUNT_CHANGED));
}

export function useMembershipRules() {
  const [rules, setRules] = useState<MembershipRules | null>(null);
  const [loading, setLoading] = useState(true);

  useEffect(() => {
    let mounted = true;
    const load = async (force: boolean) => {
      const loaded = await loadMembershipRules(force);
      // The reply may come after unmounting, when the state must be left alone.
      if (!mounted) return;
      // A failed reload keeps the prices that are shown.
      if (loaded || !hasMembershipRules()) setRules(loaded);
      setLoading(false);
    };
    void load(false);
    const { stop } = startPoller(() => load(true), {
      intervalMs: RULES_POLL_MS,
      visibleOnly: true,
      wakeOn: PAGE_RETURN,
    });
    return () => {
      mounted = false;
      stop();
    };
  }, []);

  const getActionRule = useCallback(
    (actionKey: string): MembershipActionRule | undefined =>
      rules?.actions.find((rule) => rule.action_key === actionKey),
    [rules],
  );
  // Gives undefined both before the rules are loaded and for an action without a rule, so callers
  // can't take a missing price for zero.
  const getUnitPoints = useCallback(
    (actionKey: string): number | undefined => getActionRule(actionKey)?.unit_points,
    [getActionRule],
  );
  return { rules, getUnitPoints, getActionRule, loading };
}

export function useMembershipAccount({ enabled = true }: { enabled?: boolean } = {}) {
  const [account, setAccount] = useState<MembershipAccount | null>(null);
  const [loading, setLoading] = useState(enabled);
  // Set by the effect and not by the initial value, because the cleanup clears it and the effect
  // may run again when `enabled` changes.
  const mounted = useRef(false);
  // Numbers of the latest request and of the latest reply on display. With 2 and 3 under way,
  // reply 3 sets `shown` to 3, and reply 2 is then ignored. A ref, since changing them needs no
  // render.
  const rounds = useRef({ asked: 0, shown: 0 });

  const refresh = useCallback(async () => {
    if (!enabled) return;
    const { current } = rounds;
    current.asked += 1;
    const round = current.asked;
    const loaded = await loadMembershipAccount();
    if (!mounted.current) return;
    setLoading(false);
    // An older answer that arrives late would show an outdated balance.
    if (!loaded || round < current.shown) return;
    current.shown = round;
    setAccount(loaded);
  }, [enabled]);

  useEffect(() => {
    mounted.current = true;
    setLoading(enabled);
    if (!enabled) return;
    const refreshVisible = () => {
      // A hidden page skips the reload; it catches up through the page-return listener.
      if (!document.hidden) void refresh();
    };
    void refresh();
    window.addEventListener(ACCOUNT_CHANGED, refreshVisible);
    const stopReturns = onWake(PAGE_RETURN, refreshVisible);
    return () => {
      mounted.current = false;
      window.removeEventListener(ACCOUNT_CHANGED, refreshVisible);
      stopReturns();
    };
  }, [enabled, refresh]);

  // Without an account or a reset time this is NaN, and no timer is set. As a number it also
  // compares by value, so a reply that repeats the same time doesn't start the timer again.
  const resetAt = Date.parse(account?.music_generation_quota.next_reset_at ?? '');
  useEffect(() => {
    if (Number.isNaN(resetAt)) return;
    // Asks one second after the reset: 60 s ahead gives 61,000 ms. A time already past gives 250
    // ms, and a very distant one is cut to what a timer can hold.
    const delay = clamp(resetAt - Date.now() + 1000, 250, LONGEST_DELAY_MS);
    const timer = setTimeout(() => void refresh(), delay);
    return () => clearTimeout(timer);
  }, [resetAt, refresh]);

  return { account, loading, refresh };
}
