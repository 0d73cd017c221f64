/** While the overlay lies over a page, a sentinel entry in the history takes the system's back for it. */

let activeTraps = 0;

export const isAtSentinel = (): boolean => window.history.state?.vaultSentinel === true;

/** The router's own state stays in the entry. */
function pushSentinel(): void {
  if (!isAtSentinel()) window.history.pushState({ ...window.history.state, vaultSentinel: true }, '');
}

/** A sheet has pushed another page over the sentinel; the way back must not stop on it. */
function skipBuriedSentinel(): void {
  if (activeTraps === 0 && isAtSentinel()) window.history.back();
}

/** `onBack` answers whether the trap is to stay. Returns a cleanup function that leaves no entry behind. */
export function trapBack(onBack: () => 'stay' | 'leave'): () => void {
  const onPop = () => {
    if (!isAtSentinel() && onBack() === 'stay') pushSentinel();
  };
  activeTraps += 1;
  pushSentinel();
  window.addEventListener('popstate', onPop);
  window.addEventListener('popstate', skipBuriedSentinel);

  return () => {
    activeTraps -= 1;
    window.removeEventListener('popstate', onPop);
    // Going back is asynchronous, so it waits for a trap that is set again at once and can reuse the entry.
    setTimeout(skipBuriedSentinel);
  };
}
