import { type DebouncedSave, debouncedSave, type SaveOptions } from '../async/debouncedSave';
import { userStore } from './userStore';

/** One saver for each user, shared by all pages, so that the saves of two visits don't compete. It ends at sign-out. */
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
