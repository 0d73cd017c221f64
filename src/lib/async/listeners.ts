/** Subscribers to the changes of something that lives outside React. */
export function listenerList<Change = void>() {
  const listeners = new Set<(change: Change) => void>();
  return {
    subscribe(listener: (change: Change) => void): () => void {
      listeners.add(listener);
      return () => listeners.delete(listener);
    },
    notify(change: Change): void {
      for (const listener of listeners) listener(change);
    },
  };
}
