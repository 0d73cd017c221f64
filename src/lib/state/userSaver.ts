import { type DebouncedSave, debouncedSave, type SaveOptions } from '../async/debouncedSave';
import { userStore } from './userStore';

/** A saver that all pages share, one for each user: saves of two visits would compete. It ends when the user leaves. */
export function userSaver<Value = void>(
  save: (value: Value) => unknown,
  delayMs: number,
  options: Omit<SaveOptions<Value>, 'signal'> = {},
): (userId: string) => DebouncedSave<Value> {
  const storeOf = userStore<{ saver: DebouncedSave<Value> }>(({ signal }) => ({
    saver: debouncedSave(save, delayMs, { ...options, signal }),
  }));
  return (userId) => storeOf(userId).getState().saver;
}
