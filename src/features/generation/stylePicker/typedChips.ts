import { listenerList } from '@/lib/async/listeners';

const openInputs = listenerList();

/** `addTyped` adds the chip that is typed in an open input. Returns a cleanup function. */
export const watchChipInput = openInputs.subscribe;

/** Call it before the form is sent: a chip that was typed and not added is meant, too. */
export const addTypedChips = openInputs.notify;
