import { useEffect, useState } from 'react';
import { releaseUrl } from '@/lib/media/objectUrls';
import { useFileChooser } from '@/lib/react/useFileChooser';
import { resolveImageUrl } from '@/services/api/storageUrls';

/** An image field: it previews the stored image until a file is chosen. */
export function useImageChoice(storedUrl: unknown) {
  const [chosen, setChosen] = useState<{ file: File; url: string }>();
  const chooser = useFileChooser({
    accept: 'image/*',
    onChoose: ([file]) => setChosen({ file, url: URL.createObjectURL(file) }),
  });
  useEffect(() => () => releaseUrl(chosen?.url), [chosen]);

  return { ...chooser, file: chosen?.file, previewUrl: chosen?.url ?? resolveImageUrl(storedUrl) };
}
