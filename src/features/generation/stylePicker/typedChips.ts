import { listenerList } from '@/lib/async/listeners';

const openInputs = listenerList();

/** `addTyped` must add the text that is typed in an open input. Returns a cleanup function. */
export const watchChipInput = openInputs.subscribe;

/** Call it before the form is submitted, to include texts that were typed but not added. */
export const addTypedChips = openInputs.notify;
