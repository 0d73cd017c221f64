/** Each adds the chip that is typed in an open input. */
const openInputs = new Set<() => void>();

/** Returns a cleanup function. */
export function watchChipInput(addTyped: () => void): () => void {
  openInputs.add(addTyped);
  return () => void openInputs.delete(addTyped);
}

/** Call it before the form is sent: a chip that was typed and not added is meant, too. */
export function addTypedChips(): void {
  for (const addTyped of openInputs) addTyped();
}
