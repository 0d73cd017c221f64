/*
 * Ties each kind of job to the store slot that shows it and to the function that turns its result
 * into form fields. A job that is found gets a run in its slot; when it succeeds, takeCover
 * receives it or its fields are merged into the form. The same function frees the slot after the
 * job's end and on cleanup.
 */
import { asText } from '@/lib/values';
import { listResumableMusicJobs } from '@/services/music/jobs/jobList';
import type { MusicJob } from '@/services/music/model/musicJob';
import type { CoverFormState } from '../form/form';
import { analysisResult, featureResult, lyricsResult } from '../form/jobResults';
import type { CoverContext } from './context';
import { takeCover } from './generation';

const preprocessResult = (form: CoverFormState, job: MusicJob) => ({
  ...featureResult(job),
  ...analysisResult(form, job, asText(job.formatted_lyrics)),
});

const RESUMABLE = [
  { kind: 'cover', slot: 'generating', resultOf: null },
  { kind: 'cover_preprocess', slot: 'preprocessing', resultOf: preprocessResult },
  { kind: 'cover_lyrics', slot: 'writingLyrics', resultOf: lyricsResult },
] as const;

/** Follows the jobs that an earlier visit left unfinished. Failures leave no message. Returns a cleanup function. */
export function resumeCoverJobs(context: CoverContext): () => void {
  const { get, updateForm, beginRun, endRun } = context;
  const belongsHere = ({ client_source: source }: MusicJob) => !source || source === get().form.audioUrl;

  const resumed = RESUMABLE.filter(({ slot }) => !get()[slot]).flatMap(({ kind, slot, resultOf }) =>
    listResumableMusicJobs([kind]).flatMap((job) => {
      // Covers have no resultOf, so they pass whatever song is chosen. Other jobs are dropped
      // before a run begins.
      if (resultOf && !belongsHere(job)) return [];
      const run = beginRun(slot);
      const end = () => {
        run.stop();
        endRun(slot, run);
      };
      void run
        .resume(job)
        .then((ended) => {
          if (ended.status !== 'succeeded') return;
          // A cover is paid for, so it is shown also beside another song.
          if (!resultOf) return takeCover(context, ended);
          // The song is compared again because the user can choose another one while the job runs.
          // get() reads the form as it is now.
          if (!run.isCancelled && belongsHere(job)) updateForm(resultOf(get().form, ended));
        })
        .catch(() => {})
        .finally(end);
      return [end];
    }),
  );
  return () => {
    for (const end of resumed) end();
  };
}
