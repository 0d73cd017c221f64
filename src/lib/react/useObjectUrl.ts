import { useLayoutEffect, useState } from 'react';

/** An object URL for `blob`, or empty. It is revoked when `blob` changes or the component unmounts. */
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
