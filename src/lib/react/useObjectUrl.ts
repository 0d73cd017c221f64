import { useLayoutEffect, useState } from 'react';

/**
 * An object URL for `blob`, revoked when another one is passed or the component unmounts. Empty without a
 * blob.
 */
export function useObjectUrl(blob: Blob | null): string {
  const [made, setMade] = useState<{ blob: Blob; url: string } | null>(null);

  useLayoutEffect(() => {
    if (!blob) return;
    const url = URL.createObjectURL(blob);
    setMade({ blob, url });
    return () => {
      URL.revokeObjectURL(url);
      setMade(null);
    };
  }, [blob]);

  return made?.blob === blob ? made.url : '';
}
