import { type ComponentProps, useRef } from 'react';

export interface FileChooserOptions {
  accept?: string;
  multiple?: boolean;
  /** Never called without a file. */
  onChoose(files: [File, ...File[]]): void;
}

/** Render `<input {...inputProps} />` anywhere and call `open` from a tap. */
export function useFileChooser({ accept, multiple, onChoose }: FileChooserOptions) {
  const input = useRef<HTMLInputElement>(null);

  const inputProps = {
    ref: input,
    type: 'file',
    hidden: true,
    accept,
    multiple,
    // The click that `open` triggers must not reach the elements around the input.
    onClick: (event) => event.stopPropagation(),
    onChange({ currentTarget }) {
      const [first, ...others] = currentTarget.files ?? [];
      // Otherwise choosing the same file again fires no change event.
      currentTarget.value = '';
      if (first) onChoose([first, ...others]);
    },
  } satisfies ComponentProps<'input'>;

  return { open: () => input.current?.click(), inputProps };
}
