import { MusicJobRun } from '@/services/music/jobs/MusicJobRun';
import type { MusicJob } from '@/services/music/model/musicJob';
import { overlayStatusOf } from '../run/progress';
import type { PageContext } from './state';

export type JobTracker = ReturnType<typeof createJobTracker>;

/** The page's running jobs from the moment they are sent, so that a cancel reaches every one of them. */
export function createJobTracker({ set, signal }: PageContext) {
  const runs = new Set<MusicJobRun>();

  function showStatus(): void {
    set({ overlayStatus: overlayStatusOf([...runs].flatMap(({ job }) => job?.status ?? [])) });
  }

  async function track(work: (run: MusicJobRun) => Promise<MusicJob>, limitMs?: number): Promise<MusicJob> {
    const run = new MusicJobRun(signal, { limitMs, onUpdate: showStatus });
    runs.add(run);
    try {
      return await work(run);
    } finally {
      runs.delete(run);
      showStatus();
    }
  }

  return {
    /** Resolves to the job's final record. Rejects on a time-out or a cancel. */
    follow: (submit: (withdrawal: AbortSignal) => Promise<MusicJob>, limitMs?: number) =>
      track((run) => run.start(submit), limitMs),
    resume: (job: MusicJob) => track((run) => run.resume(job)),
    isFollowing: (id: string) => [...runs].some(({ job }) => job?.id === id),

    /** Each promise resolves to whether the service has stopped the job. */
    cancelAll: (): Promise<boolean>[] => [...runs].map((run) => run.cancel()),
  };
}
