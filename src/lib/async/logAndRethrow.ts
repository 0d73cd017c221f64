/** For `catch`: logs the error under the label and throws it again. */
export const logAndRethrow =
  (label: string) =>
  (error: unknown): never => {
    console.error(label, error);
    throw error;
  };
