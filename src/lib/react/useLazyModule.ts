import { useEffect, useState } from 'react';

/**
 * Imports a module once it is wanted; `load` must keep its identity. Unlike `lazy`, a failed import leaves the
 * caller standing, and is tried again when the module is next wanted.
 */
export function useLazyModule<Module>(load: () => Promise<Module>, wanted = true): Module | undefined {
  const [module, setModule] = useState<Module>();
  useEffect(() => {
    if (!wanted || module) return;
    load().then(setModule, (error) => console.error('[useLazyModule] import failed:', error));
  }, [load, wanted, module]);
  return module;
}
