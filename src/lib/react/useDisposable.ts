import { useLayoutEffect, useState } from 'react';

/**
 * An object that lives as long as the component, and is created anew when `create` changes. It is null only in the
 * first render, which is never painted. A disposed instance is never used again, not even in strict mode.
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
