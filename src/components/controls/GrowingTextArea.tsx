import { type ComponentProps, useImperativeHandle, useLayoutEffect, useRef } from 'react';

export interface GrowingTextAreaProps extends ComponentProps<'textarea'> {
  value: string;
  minHeightPx?: number;
  /** Longer texts scroll. */
  maxHeightPx?: number;
}

/** A text area that grows with its text. The caller's class styles it. */
export function GrowingTextArea({
  ref,
  minHeightPx = 0,
  maxHeightPx = Infinity,
  ...attributes
}: GrowingTextAreaProps) {
  const element = useRef<HTMLTextAreaElement>(null);
  useImperativeHandle(ref, () => element.current!, []);

  // biome-ignore lint/correctness/useExhaustiveDependencies: the text changes the height.
  useLayoutEffect(() => {
    const field = element.current!;
    field.style.height = 'auto';
    // A hidden field can't be measured.
    if (field.scrollHeight === 0) return;
    const borders = field.offsetHeight - field.clientHeight;
    const needed = Math.max(minHeightPx, field.scrollHeight + borders);
    field.style.height = `${Math.min(needed, maxHeightPx)}px`;
  }, [attributes.value, minHeightPx, maxHeightPx]);

  return <textarea rows={1} {...attributes} ref={element} />;
}
