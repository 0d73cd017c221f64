/**
 * What the route modules of the local services build on. The server hands a `Cloud` to each of them.
 */
import type { Context, Hono } from 'hono';

/** The account behind a bearer token. `profileId` is its row in `user_profiles`, once there is one. */
export interface Caller {
  authUid: string;
  email: string | null;
  profileId: string | null;
}

export interface Queries {
  query<Row = Record<string, unknown>>(sql: string, params?: unknown[]): Promise<Row[]>;
  /** The first row, or null. */
  one<Row = Record<string, unknown>>(sql: string, params?: unknown[]): Promise<Row | null>;
}

export interface Database extends Queries {
  /** Runs `work` in one transaction as the caller (null: an anonymous visitor), under row-level security. */
  as<Result>(caller: Caller | null, work: (rows: Queries) => Promise<Result>): Promise<Result>;
  /** Runs `work` in one transaction as the service itself, bypassing row-level security. */
  transaction<Result>(work: (rows: Queries) => Promise<Result>): Promise<Result>;
}

export interface Media {
  bytes: Uint8Array<ArrayBuffer>;
  contentType: string;
}

/** Objects of the storage buckets, for route modules that make or read media themselves. */
export interface ObjectStore {
  put(
    bucket: string,
    path: string,
    bytes: Uint8Array | ReadableStream,
    contentType: string,
    owner?: string,
  ): Promise<void>;
  get(bucket: string, path: string): Promise<Media | null>;
  /** Returns false when there was none. */
  remove(bucket: string, path: string): Promise<boolean>;
}

/** A session, as the hosted backend's client stores it. */
export interface Session {
  access_token: string;
  refresh_token: string;
  token_type: 'bearer';
  expires_in: number;
  /** Seconds since the epoch. */
  expires_at: number;
  user: Record<string, unknown> & { id: string };
}

/** When a session begins and how long its first token lasts; a request's variables hold both. */
export type SessionTime = Pick<CloudEnv['Variables'], 'now' | 'tokenSeconds'>;

/** What the own API needs of the accounts. */
export interface AccountService {
  /** Null for a wrong number or password. */
  phoneSession(phone: string, password: string, at: SessionTime): Promise<Session | null>;
  verifyPassword(authUid: string, password: string): Promise<boolean>;
  /** Ends every session and removes the account; the caller deals with its profile. */
  remove(authUid: string): Promise<void>;
}

export interface Job<Input = unknown, Result = unknown> {
  id: string;
  kind: string;
  user_id: string;
  request_id: string | null;
  status: 'running' | 'succeeded' | 'failed' | 'cancelled';
  input: Input;
  /** Null until it has succeeded. */
  result: Result | null;
  /** Why it failed, for the user. */
  error: string | null;
  points: number;
  free_generations: number;
  started_at: Date;
  due_at: Date;
}

/** What starting a job returns: the known one when the request was repeated. */
export type StartedJob<Input, Result> = Job<Input, Result> & { isRepeated: boolean };

export interface JobKind<Input, Result> {
  /** How long the work takes. */
  seconds: number;
  /** Makes the result and writes what the work leaves behind. An `HttpError` fails the job with its message. */
  finish(rows: Queries, job: Job<Input>): Promise<Result>;
}

/** What a job has cost; it is refunded when the job fails or is cancelled. */
export interface Charge {
  points: number;
  freeGenerations: number;
}

export interface JobStartOptions {
  /** Idempotency key: a repeated request gets the same job and costs nothing. */
  requestId?: string | null;
  /** Charges the price and returns what was spent; a number is points. */
  charge?: (rows: Queries) => Promise<number | Charge>;
  /** How long this job takes, in place of its kind's time. */
  seconds?: number;
  /** Starts the job in this transaction, so that it and what belongs to it are stored together or not at all. */
  rows?: Queries;
}

export interface Jobs {
  /** Registers a kind of job and returns the function that starts one for the caller. */
  kind<Input, Result>(
    name: string,
    kind: JobKind<Input, Result>,
  ): (c: Context<CloudEnv>, input: Input, options?: JobStartOptions) => Promise<StartedJob<Input, Result>>;
  /** One of the caller's jobs, or a 404. */
  find(c: Context<CloudEnv>, id: string): Promise<Job>;
  /** For calls that answer only when their work is done: waits for the job's result. A failed job is a 422 `JOB_FAILED`. */
  resultOf<Result>(c: Context<CloudEnv>, job: Job<unknown, Result>): Promise<Result>;
  /** The caller's jobs of one kind, newest first. */
  list(c: Context<CloudEnv>, kind: string): Promise<Job[]>;
  /** Cancels and refunds a running job; a finished one stays as it is. */
  cancel(c: Context<CloudEnv>, id: string): Promise<Job>;
}

export interface Cloud {
  db: Database;
  objects: ObjectStore;
  accounts: AccountService;
  jobs: Jobs;
}

/** What a request carries when it reaches a route module. */
export interface CloudEnv {
  Variables: {
    /** Null without a valid bearer token. */
    caller: Caller | null;
    /** This origin, to build URLs with: "http://<name>.localhost:<port>". */
    origin: string;
    /** Milliseconds since the epoch on the clock that tests can advance; jobs and expiries go by it. */
    now: number;
    /** The lifetime of access tokens that are issued now. */
    tokenSeconds: number;
    /** The states that tests have given to music capabilities; all others are healthy. */
    capabilityStates: ReadonlyMap<string, string>;
  };
}

/** One module of own-API calls: adds its routes, with their whole "/api/…" paths. */
export type RouteModule = (routes: Hono<CloudEnv>, cloud: Cloud) => void;

/** An error that the server turns into a reply `{ok: false, detail}` with the status, and with `code` if there is one. */
export class HttpError extends Error {
  constructor(
    readonly status: 400 | 401 | 402 | 403 | 404 | 409 | 410 | 413 | 415 | 422 | 429 | 500 | 502 | 503,
    readonly detail: string | ({ code: string; message: string } & Record<string, unknown>),
    readonly code?: string,
  ) {
    super(typeof detail === 'string' ? detail : detail.message);
  }
}
