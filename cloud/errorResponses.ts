import type { Context } from 'hono';
import type { ContentfulStatusCode } from 'hono/utils/http-status';
import { AuthError } from './auth/authError';
import { type CloudEnv, HttpError } from './contract';

/** The tables' codes for an expired token and for outages. */
const restCodes: Record<number, string> = { 401: 'PGRST301', 500: '57014', 503: 'PGRST002', 504: 'PGRST003' };

/** Each service has its own error format, which its clients rely on. */
const formats: Record<string, (status: number, message: string) => object> = {
  auth: (code, msg) => ({ code, error_code: code === 404 ? 'not_found' : 'validation_failed', msg }),
  rest: (status, message) => ({ code: restCodes[status] ?? 'PGRST125', details: null, hint: null, message }),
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
  const { status, message, code, detail } = httpError;
  return formats[service] ? refuse(c, status, message) : c.json({ ok: false, code, detail }, status);
}

/** The response in the format of the called service of the hosted backend. */
export function refuse(c: Context, status: number, message: string): Response {
  const service = c.req.path.split('/')[1]!;
  // Storage names the status only in the body.
  const httpStatus = service === 'storage' && status < 500 ? 400 : status;
  return c.json(formats[service]!(status, message), httpStatus as ContentfulStatusCode);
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
