import { afterEach, beforeAll, beforeEach, vi } from 'vitest';
import { disposeUserStores } from '@/lib/state/userStore';
import { asRecord, type JsonRecord } from '@/lib/values';
import { openProject } from '@/pages/AiMvVideo/dashboard/projectList';
import { startWorkspace } from '@/pages/AiMvVideo/startWorkspace';
import { createWorkspace } from '@/pages/AiMvVideo/store/workspace';
import { signInAsNewAccount } from './world';

/*
 * Runs the MV workspace without rendering it, on a fake clock and with a server whose answers the test
 * controls.
 */

interface Call {
  /** Method and path, such as "PATCH /api/…". */
  line: string;
  json: JsonRecord;
}

type Answer = { status: number; body: unknown };
type Handler = (call: Call) => Answer | Promise<Answer>;

export const PROJECTS = '/api/mv-video/projects';

/** The fake clock doesn't cover hashing, which takes as long as the machine is busy. */
const hashes = new Set<Promise<ArrayBuffer>>();
const { digest } = SubtleCrypto.prototype;
SubtleCrypto.prototype.digest = function (...input) {
  const hash = digest.apply(this, input).finally(() => hashes.delete(hash));
  hashes.add(hash);
  return hash;
};
async function settleHashes(): Promise<void> {
  while (hashes.size > 0) await Promise.allSettled(hashes);
}

/** Advances the clock, and waits for all work that is due. */
export async function pass(ms = 0): Promise<void> {
  await settleHashes();
  await vi.advanceTimersByTimeAsync(ms);
  await settleHashes();
  await vi.advanceTimersByTimeAsync(0);
}

function createServer(stored: JsonRecord[]) {
  const projects = new Map(
    stored.map((project) => [String(project.id), { name: project.id, ...project } as JsonRecord]),
  );
  const calls: Call[] = [];
  const overrides = new Map<string, Handler>();
  let results = 0;
  const draftOf = (id: string) => asRecord(asRecord(projects.get(id)?.metadata).workflowDraft);

  function answerAsUsual({ line, json }: Call): Answer {
    if (line === `GET ${PROJECTS}?summary=true`) {
      return {
        status: 200,
        body: { projects: [...projects.values()].map((project) => ({ ...project, metadata: {} })) },
      };
    }
    const project = projects.get(line.split(`${PROJECTS}/`)[1] ?? '');
    if (!project) return { status: 404, body: {} };
    const { updatedAt = '' } = draftOf(String(project.id));
    if (json.metadata && (json.replaced_draft_at ?? '') !== updatedAt)
      return { status: 409, body: { detail: { code: 'DRAFT_CHANGED' } } };
    return { status: 200, body: structuredClone({ project: Object.assign(project, json) }) };
  }

  vi.stubGlobal('fetch', async (url: string, { method = 'GET', body }: RequestInit) => {
    const { pathname, search } = new URL(url);
    const call = {
      line: `${method} ${pathname}${search}`,
      json: typeof body === 'string' ? JSON.parse(body) : {},
    };
    calls.push(call);
    const handler = [...overrides].find(([start]) => call.line.startsWith(start))?.[1] ?? answerAsUsual;
    const answer = await handler(call);
    // Reading the body of a real response isn't covered by the fake clock.
    return { ok: answer.status < 300, status: answer.status, json: async () => answer.body };
  });

  return {
    projects,
    draftOf,
    /** Changes the draft like a generation on the server, which counts as a revision of its own. */
    writeDraft(id: string, changes: JsonRecord) {
      results += 1;
      Object.assign(draftOf(id), { updatedAt: `results ${results}` }, changes);
    },
    saveElsewhere: (id: string, changes: JsonRecord) =>
      Object.assign(draftOf(id), changes, { updatedAt: 'elsewhere' }),
    sent: (start: string) => calls.filter(({ line }) => line.startsWith(start)),
    /** Answers the calls that begin with `start`, until the returned function is called. */
    answer(start: string, body: unknown, status = 200) {
      overrides.set(start, () => ({ status, body }));
      return () => overrides.delete(start);
    },
    /**
     * Breaks the connection of calls that begin with `start`: only of the next one, or until the returned
     * function is called.
     */
    cut(start: string, { once = false } = {}) {
      overrides.set(start, () => {
        if (once) overrides.delete(start);
        return Promise.reject(new TypeError('Failed to fetch'));
      });
      return () => overrides.delete(start);
    },
    /**
     * Carries out the next call that begins with `start`, but holds its answer until the returned function is
     * called.
     */
    hold(start: string) {
      let release = (_answer?: Answer) => {};
      overrides.set(start, async (call) => {
        overrides.delete(start);
        const usual = answerAsUsual(call);
        return (await new Promise<Answer | undefined>((resolve) => (release = resolve))) ?? usual;
      });
      return async (body?: unknown, status = 200) => {
        release(body === undefined ? undefined : { status, body });
        await pass();
      };
    },
  };
}

export const storedProject = (id: string, workflowDraft: JsonRecord = {}, fields: JsonRecord = {}) => ({
  id,
  created_at: '2026-01-01T00:00:00Z',
  updated_at: '2026-01-01T00:00:00Z',
  metadata: { workflowDraft },
  ...fields,
});

/**
 * Call this at the top of a test file. The returned function opens the page of a user who has these projects.
 */
export function setUpMvWorkspace() {
  let leavePage = () => {};
  beforeAll(async () => void (await signInAsNewAccount()));
  beforeEach(() => {
    vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout', 'Date'] });
    for (const key of Object.keys(localStorage)) if (key.includes(':mv-video:')) localStorage.removeItem(key);
  });
  afterEach(async () => {
    leavePage();
    await pass();
    disposeUserStores();
    vi.useRealTimers();
    vi.unstubAllGlobals();
  });

  return async (...stored: JsonRecord[]) => {
    const server = createServer(stored);
    const workspace = createWorkspace();
    leavePage = startWorkspace(workspace);
    await pass();
    async function open(projectId: string): Promise<void> {
      void openProject(workspace, workspace.get().projects.find(({ id }) => id === projectId)!);
      await pass();
    }
    return { server, workspace, get: workspace.get, open, leavePage };
  };
}
