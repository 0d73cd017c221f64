/**
 * While a layer is open, an extra history entry, the sentinel, lies above the page's own entry, so that the
 * browser's back closes the layer and not the page:
 *
 * - It copies the page's URL and state, and the router doesn't see navigation between the two.
 * - Back leads to the page's entry. If layers are still open, `forward()` returns to the sentinel. A new one
 *   can't be pushed: browsers skip entries that were pushed without a user gesture, and so the next back
 *   would leave the page.
 * - Without open layers the sentinel is left at once, also if a reload or the browser's forward has led
 *   there.
 * - A page that is pushed replaces the sentinel, so that none stays in the middle of the history. A page that
 *   replaces the current one replaces the sentinel at once, and the page's own entry when the user gets
 *   there.
 */
interface Layers {
  areOpen(): boolean;
  closeTop(): void;
}

type Entry = [state: unknown, unused: string, url?: string | URL | null];

const MARK = 'layerSentinel';

const isAtSentinel = (): boolean => window.history.state?.[MARK] === true;
const asSentinel = ([state, ...rest]: Entry): Entry => [{ ...(state as object), [MARK]: true }, ...rest];
/** The router stores a page's index in the history state. */
const currentEntry = () => ({ page: window.history.state?.idx, isSentinel: isAtSentinel() });

export function createBackEntry(layers: Layers) {
  let shown = { page: undefined, isSentinel: false };
  /** The navigation that this module has started, until its "popstate" event. */
  let move: 'leave' | 'return' | undefined;
  /** The router's navigation that was requested while the sentinel was being left. */
  let afterLeaving: (() => void) | undefined;
  /** True right after a back, when the sentinel is the next entry. */
  let isAhead = false;
  let replacement: { page: unknown; entry: Entry } | undefined;
  let tellRouter: ((event: PopStateEvent) => void) | undefined;
  /** Another document is loading, and a navigation of ours would cancel that. */
  let isUnloading = false;

  function write(how: 'pushState' | 'replaceState', entry: Entry): void {
    window.history[how](...entry);
    shown = currentEntry();
  }

  /** Adds, leaves or returns to the sentinel, depending on the open layers. */
  function update(): void {
    // Adding the same listener again changes nothing.
    window.addEventListener('popstate', onPop);
    const isNeeded = layers.areOpen();
    if (!move && isNeeded !== isAtSentinel()) {
      if (isNeeded && !isAhead) {
        // Going back must not scroll the page to where it was when the layer opened.
        window.history.scrollRestoration = 'manual';
        write('pushState', asSentinel([window.history.state, '']));
      } else if (!isUnloading) {
        move = isNeeded ? 'return' : 'leave';
        window.history.go(isNeeded ? 1 : -1);
      }
    }
    isAhead = false;
  }

  function onPop(event: PopStateEvent): void {
    const before = shown;
    const isOurs = Boolean(move);
    const next = afterLeaving;
    shown = currentEntry();
    move = undefined;
    afterLeaving = undefined;

    if (!shown.isSentinel) {
      window.history.scrollRestoration = 'auto';
      if (replacement && replacement.page === shown.page) {
        write('replaceState', replacement.entry);
        replacement = undefined;
      }
    }
    const isSamePage = before.page === shown.page && before.isSentinel !== shown.isSentinel;
    isAhead = isSamePage && !shown.isSentinel;
    if (next) next();
    else if (!isSamePage) tellRouter?.(event);
    else if (isAhead && !isOurs) layers.closeTop();
    // After React has closed the layers that this navigation closes.
    queueMicrotask(update);
  }

  /** The router's view of the history, which has no sentinel. */
  const routerHistory = {
    get state(): unknown {
      return window.history.state;
    },
    pushState(...entry: Entry): void {
      const isCovered = isAtSentinel() || Boolean(afterLeaving);
      write(isCovered ? 'replaceState' : 'pushState', entry);
      window.history.scrollRestoration = 'auto';
      if (move === 'leave') afterLeaving = () => write('pushState', entry);
      else move = undefined;
      // For layers that outlive the page.
      setTimeout(update);
    },
    replaceState(...entry: Entry): void {
      if (isAtSentinel()) {
        replacement = { page: shown.page, entry };
        write('replaceState', asSentinel(entry));
      } else {
        write('replaceState', entry);
        if (afterLeaving) afterLeaving = () => write('pushState', entry);
      }
    },
    go(delta: number): void {
      if (move === 'leave') {
        afterLeaving = () => window.history.go(delta);
        return;
      }
      const isCovered = isAtSentinel() && delta < 0;
      if (isCovered) move = 'leave';
      window.history.go(isCovered ? delta - 1 : delta);
    },
  };

  const routerWindow = {
    history: routerHistory,
    document: window.document,
    location: window.location,
    addEventListener(_type: 'popstate', listener: (event: PopStateEvent) => void): void {
      tellRouter = listener;
      shown = currentEntry();
      setTimeout(update);
    },
    removeEventListener(): void {
      tellRouter = undefined;
    },
  };

  window.addEventListener('beforeunload', () => {
    isUnloading = true;
  });
  // No other document was loaded, as after a "mailto:" link.
  const stay = () => {
    isUnloading = false;
  };
  window.addEventListener('pointerdown', stay, true);
  window.addEventListener('keydown', stay, true);

  return { update, routerWindow: routerWindow as unknown as Window };
}
