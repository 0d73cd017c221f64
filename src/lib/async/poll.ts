export interface PollOptions {
  everyMs: number;
  /** Also run when the window gets the focus or the page becomes visible again. */
  onReturn?: boolean;
}

const whenVisible = (task: () => void) => () => {
  if (!document.hidden) task();
};

/** Runs `task` again and again while the page is visible; gives the way to stop. */
export function startPoll(task: () => void, { everyMs, onReturn = false }: PollOptions): () => void {
  const timer = setInterval(whenVisible(task), everyMs);
  const stopReturns = onReturn ? onPageReturn(task) : undefined;
  return () => {
    clearInterval(timer);
    stopReturns?.();
  };
}

/** Calls `task` whenever the user comes back to the page: window focus, or the page visible again. */
export function onPageReturn(task: () => void): () => void {
  const run = whenVisible(task);
  window.addEventListener('focus', run);
  document.addEventListener('visibilitychange', run);
  return () => {
    window.removeEventListener('focus', run);
    document.removeEventListener('visibilitychange', run);
  };
}
