import { isRecord } from '@/lib/values';

const MISSING_CODES = ['PGRST202', '42883'];

/** True if the error says that this server doesn't have the procedure yet. */
function isMissingRpcError(error: unknown): boolean {
  if (!isRecord(error)) return false;
  return (
    MISSING_CODES.includes(String(error.code)) ||
    /does not exist|could not find the function/i.test(String(error.message ?? ''))
  );
}

/** The procedure's result, or that of `otherwise` on a server that doesn't have the procedure yet. */
export async function ifProcedureExists<Result>(
  call: PromiseLike<Result>,
  otherwise: () => Result | Promise<Result>,
): Promise<Result> {
  try {
    return await call;
  } catch (error) {
    if (isMissingRpcError(error)) return otherwise();
    throw error;
  }
}
