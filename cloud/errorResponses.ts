import type { Context } from 'hono';
import { AuthError } from './auth/authError';
import { type CloudEnv, HttpError } from './contract';

/** Each service has its own error format, which its clients rely on. */
const formats: Record<string, (status: number, message: string) => object> = {
  auth: (code, msg) => ({ code, error_code: code === 404 ? 'not_found' : 'validation_failed', msg }),
  rest: (_status, message) => ({ code: 'PGRST125', details: null, hint: null, message }),
  storage: (status, message) => ({ statusCode: String(status), error: 'InvalidRequest', message }),
};

export const unknownRoute = (): never => {
  throw new HttpError(404, '接口不存在');
};

/** The response to a failed call; `log` receives unexpected errors. */
export function replyToError(error: Error, c: Context<CloudEnv>, log: (line: string) => void): Response {
  const service = c.req.path.split('/')[1]!;
  if (error instanceof AuthError && service === 'auth') return c.json(error.body, error.status);
  const httpError = toHttpError(error);
  if (httpError.status === 500) log(`${c.req.method} ${c.req.path} failed: ${error.stack}`);
  const format = formats[service];
  const { status, message, code, detail } = httpError;
  return c.json(format ? format(status, message) : { ok: false, code, detail }, status);
}

function toHttpError(error: Error): HttpError {
  if (error instanceof HttpError) return error;
  if (error instanceof AuthError) return new HttpError(error.status, error.message);
  // Postgres rejects invalid values (class 22) and oversized ones (class 54); both came with the request.
  const code = 'code' in error ? String(error.code) : '';
  if (code.startsWith('54')) return new HttpError(400, '请求内容过长');
  return code.startsWith('22')
    ? new HttpError(400, '请求格式错误')
    : new HttpError(500, '服务暂时不可用，请稍后重试');
}
