/** An error in the format that the hosted backend's client reads: it shows the message and tests the code. */
export class AuthError extends Error {
  constructor(
    readonly status: 400 | 401 | 403 | 404 | 422 | 429,
    readonly code: string,
    message: string,
  ) {
    super(message);
  }

  get body() {
    return { code: this.status, error_code: this.code, msg: this.message };
  }
}
