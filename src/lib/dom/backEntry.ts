/**
 * The history entry that takes the browser's back for the open layers, the sentinel. It lies over the page's
 * own entry while there is a layer:
 *
 * - It copies the page's URL and state, and the router isn't told of moves between the two.
 * - Back leads to the page's entry. While layers are left, the way goes forward to the sentinel again: browsers
 *   skip an entry that adds another one without a tap, and so the next back would leave the page.
 * - Without layers the sentinel is left at once, also where a reload or the browser's forward has led there.
 * - A page that opens takes the sentinel's place, so that none is ever buried. What replaces the page replaces
 *   the sentinel, and the page's entry as soon as the way leads there.
 */
interface Layers {
  areOpen(): boolean;
  closeTop(): void;
}

type Entry = [state: unknown, unused: string, url?: string | URL | null];

const MARK = 'layerSentinel';

const isAtSentinel = (): boolean => window.history.state?.[MARK] === true;
const asSentinel = ([state, ...rest]: Entry): Entry => [{ ...(state as object), [MARK]: true }, ...rest];
/** The router numbers its pages. */
const currentEntry = () => ({ page: window.history.state?.idx, isSentinel: isAtSentinel() });

export function createBackEntry(layers: Layers) {
  let shown = { page: undefined, isSentinel: false };
  /** Our own move, until it arrives. */
  let move: 'leave' | 'return' | undefined;
  /** What the router asked for while the sentinel was being left. */
  let afterLeaving: (() => void) | undefined;
  /** Right after a back, the sentinel is the next entry. */
  let isAhead = false;
  let replacement: { page: unknown; entry: Entry } | undefined;
  let tellRouter: ((event: PopStateEvent) => void) | undefined;
  /** Another document is on its way, and a move would call it off. */
  let isUnloading = false;

  function write(how: 'pushState' | 'replaceState', entry: Entry): void {
    window.history[how](...entry);
    shown = currentEntry();
  }

  /** Puts the sentinel where the layers need it. */
  function update(): void {
    // Adding the same listener again changes nothing.
    window.addEventListener('popstate', onPop);
    const isNeeded = layers.areOpen();
    if (!move && isNeeded !== isAtSentinel()) {
      if (isNeeded && !isAhead) {
        // The way back must not scroll the page to where it was when the layer opened.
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
    // By then React has closed what it closes.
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
  // None came, as after a link to the mail app.
  const stay = () => {
    isUnloading = false;
  };
  window.addEventListener('pointerdown', stay, true);
  window.addEventListener('keydown', stay, true);

  return { update, routerWindow: routerWindow as unknown as Window };
}
