/** An error in the format of the hosted backend's client, which shows the message and evaluates the code. */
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
