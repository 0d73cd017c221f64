import { listenerList } from '../async/listeners';

/** Something that should outlive the page couldn't be written, because the device's storage is full or blocked. */
export const { subscribe: onStorageFull, notify: reportStorageFull } = listenerList();
