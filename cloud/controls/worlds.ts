/**
 * Makes matching calls slow, refused, cut off or late. On realtime channels, whose path is their topic
 * ("realtime:chat:5"), a "JOIN" that is held gets no changes yet, and a "CHANGE" that is cut ends the channel as after a
 * database error.
 */
export interface Fault {
  method?: string;
  /** A prefix of the path, or a pattern in which "*" stands for any text. */
  path: string;
  /** How many calls the fault applies to; without it, it lasts until it is cleared. */
  times?: number;
  /**
   * Delays the answer. The call itself is carried out immediately, so the answer may be outdated when it
   * arrives.
   */
  delayMs?: number;
  /** Holds the answer back until the test calls `letGo`, to test what the page shows while it waits. */
  held?: true;
  /**
   * Refuses the call with this status, and `body`, instead of carrying it out. Tables and storage have bodies of their
   * own.
   */
  status?: number;
  body?: unknown;
  /** Breaks the connection: `true` before the call is carried out, "answer" in place of its answer. */
  cut?: true | 'answer';
}

/** A request as the services received it. */
export interface ReceivedCall {
  method: string;
  /** With the query. */
  path: string;
  headers: Record<string, string>;
  bodyBytes: number;
  /** The body where it is JSON, except passwords and tokens. */
  json: unknown;
  /** Null until it is answered, and when the connection was cut. */
  status: number | null;
}

export interface Gate {
  opened: Promise<void>;
  open(): void;
}

function newGate(): Gate {
  let open = () => {};
  const opened = new Promise<void>((resolve) => {
    open = resolve;
  });
  return { opened, open };
}

/** Releases held answers, including those to later calls. */
export function letGo(world: World): void {
  for (const fault of world.faults) fault.held = undefined;
  world.gate.open();
  world.gate = newGate();
}

/** One test's view of the services: its own clock, faults and recorded calls over the shared data. */
export interface World {
  clockAheadMs: number;
  tokenSeconds: number;
  capabilityStates: Map<string, string>;
  faults: Fault[];
  /** Held answers wait for this gate. */
  gate: Gate;
  calls: ReceivedCall[];
}

const TOKEN_SECONDS = 3600;

export function createWorlds() {
  const worlds = new Map<string, World>();
  return (name: string): World => {
    const world = worlds.get(name) ?? {
      clockAheadMs: 0,
      tokenSeconds: TOKEN_SECONDS,
      capabilityStates: new Map(),
      faults: [],
      gate: newGate(),
      calls: [],
    };
    worlds.set(name, world);
    return world;
  };
}

/** The fault that applies to the call, if any; this uses up one of its `times`. */
export function matchFault(world: World, method: string, path: string): Fault | null {
  const fault = world.faults.find(
    (candidate) => (!candidate.method || candidate.method === method) && fits(candidate.path, path),
  );
  if (!fault) return null;
  if (fault.times !== undefined && --fault.times <= 0) world.faults.splice(world.faults.indexOf(fault), 1);
  return fault;
}

function fits(pattern: string, path: string): boolean {
  if (!pattern.includes('*')) return path.startsWith(pattern);
  const parts = pattern.split('*').map((part) => part.replace(/[.*+?^${}()|[\]\\]/g, '\\$&'));
  return new RegExp(`^${parts.join('.*')}$`).test(path);
}
