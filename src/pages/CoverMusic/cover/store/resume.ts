import { asText } from '@/lib/values';
import { listResumableMusicJobs } from '@/services/music/jobs/jobList';
import type { MusicJob } from '@/services/music/model/musicJob';
import { analysisResult, coverResult, featureResult, lyricsResult } from '../form/jobResults';
import type { CoverContext } from './context';

const preprocessResult = (job: MusicJob) => ({
  ...featureResult(job),
  ...analysisResult(job, asText(job.formatted_lyrics)),
});

const RESUMABLE = [
  { kind: 'cover', slot: 'generating', resultOf: coverResult },
  { kind: 'cover_preprocess', slot: 'preprocessing', resultOf: preprocessResult },
  { kind: 'cover_lyrics', slot: 'writingLyrics', resultOf: lyricsResult },
] as const;

/** Follows the jobs that an earlier visit left unfinished. Failures leave no message. Returns a cleanup function. */
export function resumeCoverJobs({ get, updateForm, beginRun, endRun }: CoverContext): () => void {
  const { audioUrl } = get().form;
  const idle = RESUMABLE.filter(({ slot }) => !get()[slot]);
  const resumed = idle.flatMap(({ kind, slot, resultOf }) =>
    listResumableMusicJobs([kind]).map((job) => ({ job, slot, resultOf, run: beginRun(slot) })),
  );
  const endRuns = () => {
    for (const { slot, run } of resumed) {
      run.stop();
      endRun(slot, run);
    }
  };

  void Promise.all(resumed.map(({ job, run }) => run.resume(job).catch(() => null))).then((jobs) => {
    for (const [index, { slot, resultOf, run }] of resumed.entries()) {
      const job = jobs[index];
      if (job?.status !== 'succeeded') continue;
      const isPaid = slot === 'generating';
      if (isPaid || (!run.isCancelled && get().form.audioUrl === audioUrl)) updateForm(resultOf(job));
    }
    endRuns();
  });
  return endRuns;
}
