import { useEffect, useState } from 'react';
import { onWake } from '../dom/wakeEvents';

/**
 * Imports a module once it is wanted; `load` must keep its identity. Unlike with `lazy`, a failed import doesn't crash
 * the caller, and is repeated when the module is next wanted or the network is back.
 */
export function useLazyModule<Module>(load: () => Promise<Module>, wanted = true): Module | undefined {
  const [module, setModule] = useState<Module>();
  useEffect(() => {
    if (!wanted || module) return;
    const attempt = () =>
      load().then(setModule, (error) => console.error('[useLazyModule] import failed:', error));
    void attempt();
    return onWake(['online'], attempt);
  }, [load, wanted, module]);
  return module;
}
