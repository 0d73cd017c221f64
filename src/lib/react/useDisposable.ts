import { useLayoutEffect, useState } from 'react';

/**
 * An object that lives as long as the component, and is made anew when `create` changes. Null only in the first
 * render, which is never painted. No instance is revived after its end, not even by strict mode.
 */
export function useDisposable<Value extends { dispose(): void }>(create: () => Value): Value | null {
  const [value, setValue] = useState<Value | null>(null);
  useLayoutEffect(() => {
    const created = create();
    setValue(created);
    return () => created.dispose();
  }, [create]);
  return value;
}
