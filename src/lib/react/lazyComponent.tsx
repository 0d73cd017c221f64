import { type ComponentType, type FunctionComponent, lazy } from 'react';

export type ComponentModule<Props> = () => Promise<{ default: ComponentType<Props> }>;

/** React renders again after a failure. If that were forgotten by then, it would fetch for ever. */
const FAILURE_KEPT_MS = 1000;

/** A component's module, or something that it needs, could not be fetched. */
export class ModuleFetchError extends Error {
  constructor(
    cause: unknown,
    /** The user has already seen an earlier attempt fail. */
    readonly isRepeated: boolean,
    readonly fetchAgain: () => Promise<unknown>,
    /** Called by the error boundary. The next render then fetches the module again. */
    readonly markShown: () => void,
  ) {
    super('module_fetch_failed', { cause });
  }
}

/** Like React's `lazy`, but fetches again after a failure, which `lazy` would keep for as long as the app runs. */
export function lazyComponent<Props extends object = object>(
  load: ComponentModule<Props>,
): FunctionComponent<Props> {
  let hasShownFailure = false;

  function newAttempt(): ComponentType<Props> {
    const attempt: ComponentType<Props> = lazy(() => load().catch(fail));
    function forget(): void {
      if (Component === attempt) Component = newAttempt();
    }
    function fail(cause: unknown): never {
      // If the user has already left, there is no error boundary to call `markShown`.
      setTimeout(forget, FAILURE_KEPT_MS);
      throw new ModuleFetchError(cause, hasShownFailure, load, () => {
        hasShownFailure = true;
        forget();
      });
    }
    return attempt;
  }

  let Component = newAttempt();
  // biome-ignore lint/correctness/noComponentHookFactories: made once for each module, while the modules load.
  return function LazyComponent(props: Props) {
    return <Component {...props} />;
  };
}
