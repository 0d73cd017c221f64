/** For `catch`: leaves the failure in the log under the label, and passes it on. */
export const logAndRethrow =
  (label: string) =>
  (error: unknown): never => {
    console.error(label, error);
    throw error;
  };
