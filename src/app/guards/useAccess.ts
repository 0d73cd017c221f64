import { useEffect, useState } from 'react';

interface Decision {
  key: string;
  isAllowed: boolean;
}

/**
 * Asks whether the key's page may be opened, on mount and for each new key. Null while that is open; a check
 * that fails refuses.
 */
export function useAccess<Key extends string>(
  key: Key,
  check: (key: Key) => Promise<boolean>,
  guardName: string,
): boolean | null {
  const [decision, setDecision] = useState<Decision | null>(null);

  useEffect(() => {
    let isCurrent = true;
    const decide = (isAllowed: boolean) => {
      if (isCurrent) setDecision({ key, isAllowed });
    };
    check(key).then(decide, (error: unknown) => {
      console.error(`[${guardName}] check failed:`, error);
      decide(false);
    });
    return () => {
      isCurrent = false;
    };
  }, [key, check, guardName]);

  // The answer for one page says nothing about the next one.
  return decision?.key === key ? decision.isAllowed : null;
}
