import { type ComponentProps, useRef } from 'react';

export interface FileChooserOptions {
  accept?: string;
  multiple?: boolean;
  /** Never called without a file. */
  onChoose(files: [File, ...File[]]): void;
  /**
   * Called if files of another kind than those in `accept` were chosen, since some devices offer all files. Without it,
   * `onChoose` gets them, too.
   */
  onRefuse?(): void;
}

/** Some devices name no format, or this one for any file. */
const UNKNOWN_FORMATS = ['', 'application/octet-stream'];

/** Formats that `accept` doesn't list may still be readable, so only the kind counts, such as "image". */
function isOfKind({ name, type }: File, accept: string): boolean {
  const [kind] = type.split('/');
  return (
    UNKNOWN_FORMATS.includes(type) ||
    accept
      .split(',')
      .some((entry) =>
        entry.startsWith('.')
          ? name.toLowerCase().endsWith(entry)
          : entry.startsWith(`${kind}/`) && !UNKNOWN_FORMATS.includes(entry),
      )
  );
}

/** Render `<input {...inputProps} />` anywhere and call `open` from a tap. */
export function useFileChooser({ accept, multiple, onChoose, onRefuse }: FileChooserOptions) {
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
      const chosen = [...(currentTarget.files ?? [])];
      const usable = chosen.filter((file) => !accept || !onRefuse || isOfKind(file, accept));
      const [first, ...others] = usable;
      // Otherwise choosing the same file again fires no change event.
      currentTarget.value = '';
      if (first) onChoose([first, ...others]);
      if (usable.length < chosen.length) onRefuse?.();
    },
  } satisfies ComponentProps<'input'>;

  return { open: () => input.current?.click(), inputProps };
}
