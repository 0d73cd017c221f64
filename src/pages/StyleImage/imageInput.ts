import { type DragEvent, useEffect, useState } from 'react';
import { useLatest } from '@/lib/react/useLatest';

/** Spread the result onto the element that takes dropped files. */
export function useDropTarget(onFile: (file: File) => void) {
  const [isOver, setOver] = useState(false);
  return {
    'data-drag-over': isOver,
    onDragOver(event: DragEvent): void {
      event.preventDefault();
      setOver(true);
    },
    onDragLeave: () => setOver(false),
    onDrop(event: DragEvent): void {
      event.preventDefault();
      setOver(false);
      const [file] = event.dataTransfer.files;
      if (file) onFile(file);
    },
  };
}

/** An image that is pasted anywhere on the page. */
export function usePastedImage(onFile: (file: File) => void): void {
  const latest = useLatest(onFile);
  useEffect(() => {
    const onPaste = ({ clipboardData }: ClipboardEvent) => {
      const file = [...(clipboardData?.items ?? [])]
        .find((item) => item.type.startsWith('image/'))
        ?.getAsFile();
      if (file) latest.current(file);
    };
    document.addEventListener('paste', onPaste);
    return () => document.removeEventListener('paste', onPaste);
  }, [latest]);
}
