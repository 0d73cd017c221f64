import { userStore } from '@/lib/state/userStore';
import { userRecord } from '@/lib/storage/userRecord';
import { asRecord, asText } from '@/lib/values';
import { isUndecided } from '@/services/api/failures';
import { orderFailureMessage } from '@/services/membership/errors';
import { isIdKnown, openRequestId } from '@/services/membership/paidRequest';
import { i18next } from '@/texts/setup';
import type { SimpleMvForm, SimpleMvResult } from './form';
import { type PreparedVideo, prepareLyricsVideo, sendLyricsVideo, videoContent } from './requests';

interface SentVideo {
  requestId: string;
  sentAt: number;
  video: PreparedVideo;
}

/** The request, until its result is known or its failure was shown. A repeat uses its id, and isn't charged again. */
const sentVideo = userRecord<SentVideo>({
  key: (userId) => `simple_mv_run_v1__${userId}`,
  parse: (json) => {
    const { requestId, sentAt, video } = asRecord(json);
    const isUsable = isIdKnown(sentAt) && asText(requestId) && asRecord(video).title;
    return isUsable ? ({ requestId, sentAt, video } as SentVideo) : null;
  },
});

export interface SimpleMvRun {
  generating: boolean;
  error: string;
  /** Kept until the page has moved it to the draft. */
  result: SimpleMvResult | null;
  generate(form: SimpleMvForm): Promise<void>;
  /** Continues a video whose result the user hasn't seen yet. Returns a function that ends the visit. */
  visit(): () => void;
  takeResult(): void;
  setError(error: string): void;
}

/** The video that is being generated. It continues when the page is left, since it is paid for. */
export const simpleMvRunOf = userStore<SimpleMvRun>(({ userId, signal, get, set }) => {
  let isOpen = false;

  async function run(prepare: () => Promise<SentVideo>): Promise<void> {
    if (get().generating) return;
    set({ generating: true, error: '', result: null });
    try {
      const sent = await prepare();
      signal.throwIfAborted();
      sentVideo.write(userId, sent);
      set({ result: await sendLyricsVideo(sent.video, sent.requestId, signal) });
    } catch (failure) {
      // The video continues at the user's next visit.
      if (signal.aborted) return;
      // After the failure was shown, only the user starts another attempt.
      if (isOpen || !isUndecided(failure)) sentVideo.remove(userId);
      const fallback = i18next.t('err_simple_mv_generate_failed', { ns: 'aiMvVideo' });
      set({ error: orderFailureMessage(failure, fallback) });
    } finally {
      set({ generating: false });
    }
  }

  return {
    generating: false,
    error: '',
    result: null,
    generate: (form) =>
      run(async () => ({
        requestId: await openRequestId(['lyrics-video', videoContent(form)]),
        video: await prepareLyricsVideo(form, signal),
        sentAt: Date.now(),
      })),
    visit() {
      isOpen = true;
      const sent = sentVideo.read(userId);
      if (sent && !get().result) void run(async () => sent);
      return () => {
        isOpen = false;
      };
    },
    takeResult() {
      sentVideo.remove(userId);
      set({ result: null });
    },
    setError: (error) => set({ error }),
  };
});
