import { useRef, useState } from 'react';

export interface ToggleState {
  active: boolean;
  count: number;
}

const flipToggle = ({ active, count }: ToggleState): ToggleState => ({
  active: !active,
  count: Math.max(0, count + (active ? -1 : 1)),
});

/**
 * A like or a follow with its count. A tap shows at once, a failure restores both, and taps during the request are
 * ignored. Whenever `loaded` or the `subject` (the id of what is liked) changes, `loaded` shows again.
 */
export function useOptimisticToggle(loaded: ToggleState, subject = '') {
  const basis = `${subject}:${loaded.active}:${loaded.count}`;
  const [change, setChange] = useState<{ basis: string; state: ToggleState } | null>(null);
  const [busySubjects, setBusySubjects] = useState<readonly string[]>([]);
  const inFlight = useRef(new Set<string>());

  if (change && change.basis !== basis) setChange(null);
  const { active, count } = change?.basis === basis ? change.state : loaded;

  /** `save` gets the wanted state; the server's `active` and `count`, if it returns them, win. */
  async function toggle(
    save: (active: boolean) => Promise<Partial<ToggleState> | undefined>,
    onFailure?: (error: unknown) => void,
  ): Promise<void> {
    if (inFlight.current.has(subject)) return;
    inFlight.current.add(subject);
    setBusySubjects([...inFlight.current]);

    const before = { active, count };
    const wanted = flipToggle(before);
    const settle = (state: ToggleState) =>
      setChange((current) => (current && current.basis !== basis ? current : { basis, state }));
    setChange({ basis, state: wanted });
    try {
      const reply = await save(wanted.active);
      const accepted = reply?.active === before.active ? before : wanted;
      settle({ active: accepted.active, count: reply?.count ?? accepted.count });
    } catch (error) {
      settle(before);
      onFailure?.(error);
    } finally {
      inFlight.current.delete(subject);
      setBusySubjects([...inFlight.current]);
    }
  }

  return { active, count, isBusy: busySubjects.includes(subject), toggle };
}
