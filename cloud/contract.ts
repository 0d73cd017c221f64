/**
 * The types that the route modules of the local services build on. The server passes a `Cloud` to each
 * module.
 */
import type { Context, Hono } from 'hono';

/**
 * The account behind a bearer token. `profileId` is the id of its row in `user_profiles`, or null if it has
 * none yet.
 */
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

/** The objects in the storage buckets, for route modules that generate or read media themselves. */
export interface ObjectStore {
  put(
    bucket: string,
    path: string,
    bytes: Uint8Array | ReadableStream,
    contentType: string,
    owner?: string,
  ): Promise<void>;
  get(bucket: string, path: string): Promise<Media | null>;
  /** Returns false if there was none. */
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

/** The start of a session and the lifetime of its first token; a request's variables contain both. */
export type SessionTime = Pick<CloudEnv['Variables'], 'now' | 'tokenSeconds'>;

/** An attempt to sign in; a request's variables contain it. */
export type SignInAttempt = SessionTime & Pick<CloudEnv['Variables'], 'client'>;

/** The account functions that the own API needs. */
export interface AccountService {
  /** Null for a wrong number or password. */
  phoneSession(phone: string, password: string, attempt: SignInAttempt): Promise<Session | null>;
  verifyPassword(authUid: string, password: string): Promise<boolean>;
  /** Ends every session and deletes the account, but not its profile. */
  remove(authUid: string): Promise<void>;
}

export interface Job<Input = unknown, Result = unknown> {
  id: string;
  kind: string;
  user_id: string;
  request_id: string | null;
  status: 'running' | 'succeeded' | 'failed' | 'cancelled';
  input: Input;
  /** Null until the job has succeeded. */
  result: Result | null;
  /** The reason of the failure, for the user. */
  error: string | null;
  points: number;
  free_generations: number;
  started_at: Date;
  due_at: Date;
}

/** The result of starting a job. A repeated request gets the existing job. */
export type StartedJob<Input, Result> = Job<Input, Result> & { isRepeated: boolean };

export interface JobKind<Input, Result> {
  /** How long the job takes. */
  seconds: number;
  /**
   * Creates the result and stores everything that belongs to it. An `HttpError` fails the job with its
   * message.
   */
  finish(rows: Queries, job: Job<Input>): Promise<Result>;
}

/** The price of a job, which is refunded when the job fails or is cancelled. */
export interface Charge {
  points: number;
  freeGenerations: number;
}

export interface JobStartOptions {
  /** Idempotency key: a repeated request gets the same job and costs nothing. */
  requestId?: string | null;
  /** Charges the price and returns what was charged; a number means points. */
  charge?: (rows: Queries) => Promise<number | Charge>;
  /** How long this job takes, in place of its kind's time. */
  seconds?: number;
  /**
   * Starts the job in this transaction, so that the job and the caller's other changes are stored together or
   * not at all.
   */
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
  /** Waits for the job's result, for calls that answer only then. A failed job is a 422 `JOB_FAILED`. */
  resultOf<Result>(c: Context<CloudEnv>, job: Job<unknown, Result>): Promise<Result>;
  /** The caller's jobs of one kind, newest first. */
  list(c: Context<CloudEnv>, kind: string): Promise<Job[]>;
  /** Cancels and refunds a running job; does nothing to a finished one. */
  cancel(c: Context<CloudEnv>, id: string): Promise<Job>;
}

export interface Cloud {
  db: Database;
  objects: ObjectStore;
  accounts: AccountService;
  jobs: Jobs;
  /** The URLs of all that the generated media in a text are made from. */
  mediaSourcesIn(text: string): string[];
}

/** The variables that every request has in a route module. */
export interface CloudEnv {
  Variables: {
    /** Null without a valid bearer token. */
    caller: Caller | null;
    /** The origin that the request was sent to, for building URLs: "http://<name>.localhost:<port>". */
    origin: string;
    /** Milliseconds since the epoch on the clock that tests can advance; jobs and expiries go by it. */
    now: number;
    /** The lifetime of access tokens that this request issues. */
    tokenSeconds: number;
    /** Tells apart callers who haven't signed in. */
    client: string;
    /** The music capabilities whose state a test has set; all others are healthy. */
    capabilityStates: ReadonlyMap<string, string>;
  };
}

/** A module of the own API: adds its routes, with their full "/api/…" paths. */
export type RouteModule = (routes: Hono<CloudEnv>, cloud: Cloud) => void;

/** The server responds `{ok: false, detail}` with the status, and adds `code` if there is one. */
export class HttpError extends Error {
  constructor(
    readonly status: 400 | 401 | 402 | 403 | 404 | 409 | 410 | 413 | 415 | 422 | 429 | 500 | 502 | 503,
    readonly detail: string | ({ code: string; message: string } & Record<string, unknown>),
    readonly code?: string,
  ) {
    super(typeof detail === 'string' ? detail : detail.message);
  }
}
