/*
 * Asks for an introduction to the song and publishes the song with it. The draft is kept per song
 * outside the component, so closing the dialog doesn't lose it; it is dropped once publishing
 * succeeds. A failure leaves the dialog open with the text and the error.
 */
import { type FormEvent, useState } from 'react';
import { Dialog } from '@/components/overlays/Dialog';
import { useSubmission } from '@/components/overlays/useSubmission';
import { errorText } from '@/services/api/errorText';
import { useKeptState } from '@/state/keptState';

const MAX_INTRO_LENGTH = 160;

interface PublishIntroDialogProps {
  songId: string;
  publishing: boolean;
  onPublish: (intro: string) => unknown;
  onClose: () => void;
}

export function PublishIntroDialog({ songId, publishing, onPublish, onClose }: PublishIntroDialogProps) {
  const [text, setText, forgetText] = useKeptState(`publish-intro:${songId}`, '');
  const [error, setError] = useState('');
  const { isSubmitting, submit } = useSubmission(setError, (failure) =>
    errorText(failure, '发布失败，请重试'),
  );
  // Publishing may also be under way in the caller, so either flag blocks the form.
  const busy = isSubmitting || publishing;

  async function publish(event: FormEvent): Promise<void> {
    // Without this the browser would submit the form itself and reload the page.
    event.preventDefault();
    if (busy) return;
    // Line breaks and runs of spaces become one space: " 写给\n\n夜晚 " is sent as "写给 夜晚".
    const intro = text.trim().replace(/\s+/g, ' ');
    // Measures the tidied text, while the counter shows the raw length. The textarea's maxLength
    // limits only what the user types, not a value set from state.
    if (intro.length > MAX_INTRO_LENGTH) return setError(`作品介绍不能超过 ${MAX_INTRO_LENGTH} 个字符`);
    setError('');
    await submit(async () => {
      await onPublish(intro);
      // Reached only if onPublish didn't reject, so a refused draft survives.
      forgetText(text);
    }, onClose);
  }

  return (
    <Dialog
      title="作品介绍"
      showClose={false}
      onClose={onClose}
      classNames={{
        overlay: 'dialog-overlay sd-publish-intro-overlay sd-theme',
        panel: 'dialog-panel sd-publish-intro-modal',
      }}
    >
      <form className="sd-intro-form" onSubmit={publish}>
        <textarea
          autoFocus
          rows={4}
          maxLength={MAX_INTRO_LENGTH}
          aria-label="作品介绍"
          placeholder="介绍这首作品的灵感、情绪或故事"
          value={text}
          onChange={(event) => {
            setText(event.target.value);
            // The old error no longer applies to the edited text.
            setError('');
          }}
        />
        <p className="sd-intro-error" role="alert">
          {error}
        </p>
        <span className="sd-intro-counter">
          {text.length}/{MAX_INTRO_LENGTH}
        </span>
        <div className="sd-intro-actions">
          <button type="button" className="music-sheet-button" onClick={onClose}>
            取消
          </button>
          <button type="submit" className="music-sheet-button is-primary" disabled={busy}>
            {busy ? '发布中...' : '确认发布'}
          </button>
        </div>
      </form>
    </Dialog>
  );
}
