import type { Context } from 'hono';
import { AuthError } from './auth/authError';
import { type CloudEnv, HttpError } from './contract';

/** Each service words its refusals in its own way, and its callers look for just those fields. */
const forms: Record<string, (status: number, message: string) => object> = {
  auth: (code, msg) => ({ code, error_code: code === 404 ? 'not_found' : 'validation_failed', msg }),
  rest: (_status, message) => ({ code: 'PGRST125', details: null, hint: null, message }),
  storage: (status, message) => ({ statusCode: String(status), error: 'InvalidRequest', message }),
};

export const unknownRoute = (): never => {
  throw new HttpError(404, '接口不存在');
};

/** The reply to a call that failed; `log` tells the developer of what shouldn't happen. */
export function replyToError(error: Error, c: Context<CloudEnv>, log: (line: string) => void): Response {
  const service = c.req.path.split('/')[1]!;
  if (error instanceof AuthError && service === 'auth') return c.json(error.body, error.status);
  const refusal = refusalOf(error);
  if (refusal.status === 500) log(`${c.req.method} ${c.req.path} failed: ${error.stack}`);
  const form = forms[service];
  return c.json(
    form ? form(refusal.status, refusal.message) : { ok: false, detail: refusal.detail },
    refusal.status,
  );
}

function refusalOf(error: Error): HttpError {
  if (error instanceof HttpError) return error;
  if (error instanceof AuthError) return new HttpError(error.status, error.message);
  // The database refuses values that no column can hold (class 22); they came with the request.
  const isBadValue = 'code' in error && String(error.code).startsWith('22');
  return isBadValue ? new HttpError(400, '请求格式错误') : new HttpError(500, '服务暂时不可用，请稍后重试');
}
