/** Whether the work comes to a good end; for callers to whom the reason of a failure says nothing. */
export const succeeds = (work: Promise<unknown>): Promise<boolean> =>
  work.then(
    () => true,
    () => false,
  );
