import type { HttpBindings } from '@hono/node-server';
import type { Context, MiddlewareHandler } from 'hono';
import type { CloudEnv } from '../contract';
import { refuse } from '../errorResponses';
import { parseJson } from '../json';
import { type Fault, matchFault, type ReceivedCall, type World } from './worlds';

const MAX_RECORDED_CALLS = 2000;
const recordedHeaders = [
  'accept',
  'apikey',
  'authorization',
  'cache-control',
  'content-type',
  'prefer',
  'range',
  'x-client-timezone',
  'x-upsert',
];

/** Records each call of a world and applies the world's faults to it. */
export function injectFaults(worldOf: (c: Context<CloudEnv>) => World): MiddlewareHandler<CloudEnv> {
  return async (c, next) => {
    if (c.req.method === 'OPTIONS') return next();
    const world = worldOf(c);
    const { pathname, search } = new URL(c.req.url);
    const path = pathname + search;
    const call = await recordOf(c, path);
    world.calls.push(call);
    if (world.calls.length > MAX_RECORDED_CALLS) world.calls.shift();

    const fault = matchFault(world, c.req.method, path);
    const opened = fault?.held && world.gate.opened;
    if (fault?.status) c.res = refusal(c, fault);
    else if (fault?.cut === true) c.res = new Response(null);
    else await next();
    await opened;
    if (fault?.delayMs) await new Promise((resolve) => setTimeout(resolve, fault.delayMs));
    // Browsers silently repeat a call whose connection closes without any data, so some invalid bytes are
    // sent first.
    if (fault?.cut) (c.env as unknown as HttpBindings).incoming.socket.end('cut');
    else call.status = c.res.status;
  };
}

function refusal(c: Context<CloudEnv>, { status, body }: Fault): Response {
  const isBackend = /^\/(?:rest|storage)\//.test(c.req.path);
  return isBackend && body === undefined
    ? refuse(c, status!, 'refused by a test')
    : c.json(body ?? {}, status as 500);
}

async function recordOf(c: Context<CloudEnv>, path: string): Promise<ReceivedCall> {
  const headers = recordedHeaders.flatMap((name) => {
    const value = c.req.header(name);
    return value === undefined ? [] : [[name, value]];
  });
  const isJson = c.req.header('content-type')?.includes('json') ?? false;
  // Hono caches the body for the handlers, and reading it as text would corrupt an upload.
  const text = isJson ? Buffer.from(await c.req.arrayBuffer()).toString() : '';
  const isSecret = path.startsWith('/auth/v1/') || path.includes('password');
  return {
    method: c.req.method,
    path,
    headers: Object.fromEntries(headers),
    bodyBytes: isJson ? Buffer.byteLength(text) : Number(c.req.header('content-length') ?? 0),
    json: isSecret ? null : (parseJson(text) ?? null),
    status: null,
  };
}
