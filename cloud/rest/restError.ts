/** A refused request, with the code that the backend's client passes on to its callers. */
export class RestError extends Error {
  constructor(
    readonly status: 300 | 400 | 401 | 403 | 404 | 406 | 409 | 416 | 500,
    readonly code: string,
    message: string,
    readonly details: string | null = null,
    readonly hint: string | null = null,
  ) {
    super(message);
  }
}

export const badRequest = (message: string) => new RestError(400, 'PGRST100', message);

/** Maps a Postgres error to its HTTP status. */
export function toRestError(error: unknown, signedIn: boolean): RestError {
  if (error instanceof RestError) return error;
  const { code, message, detail, hint } = error as {
    code?: string;
    message?: string;
    detail?: string;
    hint?: string;
  };
  if (typeof code !== 'string' || !/^[0-9A-Z]{5}$/.test(code)) {
    console.error('[rest]', error);
    return new RestError(500, 'XX000', 'Internal error');
  }
  return new RestError(statusOf(code, signedIn), code, message ?? '', detail ?? null, hint ?? null);
}

function statusOf(code: string, signedIn: boolean) {
  if (code === '42501') return signedIn ? 403 : 401;
  if (code === '23505' || code === '23503') return 409;
  return code.startsWith('XX') ? 500 : 400;
}
