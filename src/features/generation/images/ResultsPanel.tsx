/*
 * Turns the state of a run into a panel: a title, notes, an error and a grid of images and
 * placeholders. The run comes from `generation`; saving goes through `useResultSaving`, which is
 * handed `markSaved`. The title depends on whether the batch is busy, whether there is a first
 * image and whether there is a failure.
 */
import { type ReactNode, useEffect, useRef } from 'react';
import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { borrowFocus } from '@/lib/dom/borrowFocus';
import { useLayer } from '@/lib/react/useLayer';
import { getPreferredDownloadDomain } from '@/services/media/deviceFiles/downloadMirror';
import { purgeExpiredResultImages } from '@/services/media/imageResultCache';
import { withReturnedPrice } from '@/services/membership/errors';
import { EXPIRED, type ImageResultItem, resultKey, resultSlots } from '../model/imageResults';
import { imageFailureText } from './imageFailureText';
import { ResultCell, WaitingCell } from './ResultCell';
import { StudioTitle } from './Studio';
import type { ImageGeneration } from './useImageGeneration';
import { useResultSaving } from './useResultSaving';
import './ResultsPanel.css';

interface ResultsPanelProps {
  generation: ImageGeneration;
  title: string;
  waitingTitle: string;
  waitingText: string;
  /** The aspect ratio of the placeholders for pending images. */
  aspectRatio: number;
  /** An error of the page's own actions. */
  actionError?: string;
  renderAction?(item: ImageResultItem): ReactNode;
  bottomBar: ReactNode;
}

/** The results, which slide up over the form while they are open. */
export function ResultsPanel({
  generation,
  title: doneTitle,
  waitingTitle,
  waitingText,
  aspectRatio,
  actionError,
  renderAction,
  bottomBar,
}: ResultsPanelProps) {
  const { t } = useTranslation('developImage');
  const { results, busy } = generation;
  useLayer(results.open, generation.closeResults);
  const { savingId, save } = useResultSaving(generation.markSaved);
  const preferredDomain = getPreferredDownloadDomain();
  // A slot without an item becomes a placeholder. It is keyed by its position, while an image is
  // keyed by `resultKey`.
  const slots = resultSlots(results, busy);
  // Undefined while there are no images. Its presence decides which notes appear, and its ratio
  // replaces `aspectRatio` for the remaining placeholders.
  const [firstImage] = results.items;
  const failedTitle = t(results.failure === EXPIRED ? 'result_expired_title' : 'result_failed_title');
  // The failure title appears only when there is no image to show. With two images and a failure,
  // the title stays `doneTitle` and the error box explains the rest.
  const endTitle = results.failure && !firstImage ? failedTitle : doneTitle;
  const failure = results.failure && imageFailureText(results.failure, t);
  // Decides whether the failure text goes through `withReturnedPrice`: 4 missing and no image
  // does; 3 missing and one image does not, and gets the note with the missing count instead.
  const haveAllFailed = results.missingCount > 0 && !firstImage;
  const title = busy ? waitingTitle : endTitle;

  // Runs when the panel is mounted, open or not; `void` discards the promise, so that the effect
  // doesn't return it as a cleanup.
  useEffect(() => void purgeExpiredResultImages(), []);

  const panel = useRef<HTMLElement>(null);
  // Effects run after the render, so the section exists and the ref is set once `open` is true.
  // What `borrowFocus` returns becomes the effect's cleanup, for closing or unmounting.
  useEffect(() => (results.open ? borrowFocus(panel.current!) : undefined), [results.open]);

  // Has to come after all the hooks, which React expects in the same order on each render.
  if (!results.open) return null;
  return (
    <section ref={panel} className="image-results" aria-label={title}>
      <div className="image-results-body">
        <header aria-live="polite">
          <StudioTitle as="h2">{title}</StudioTitle>
          <p className="image-results-meta">{results.meta}</p>
        </header>
        {busy && !firstImage && (
          <div className="image-results-note" role="status">
            <strong>{waitingText}</strong>
            {t('result_waiting_hint')}
          </div>
        )}
        {results.degraded && <p className="image-results-note">{results.degraded}</p>}
        {failure && (
          <p className="error-box image-results-error" role="alert">
            {haveAllFailed ? withReturnedPrice(failure, 'points') : failure}
          </p>
        )}
        {results.missingCount > 0 && firstImage && (
          <p className="image-results-note">{t('result_missing', { n: results.missingCount })}</p>
        )}
        {firstImage && (
          <p className="image-results-note">
            {t('vault_guide')}
            <br />
            {t('vault_expiry')}
          </p>
        )}
        {slots.length > 0 && (
          <ul className="image-results-grid" data-single={slots.length === 1}>
            {slots.map((item, slot) =>
              item ? (
                <ResultCell
                  key={resultKey(item)}
                  item={item}
                  slot={slot}
                  preferredDomain={preferredDomain}
                  isSaving={savingId === item.itemId}
                  onSave={() => save(item.itemId)}
                >
                  {renderAction?.(item)}
                </ResultCell>
              ) : (
                <WaitingCell key={slot} aspectRatio={firstImage?.aspectRatio ?? aspectRatio} />
              ),
            )}
          </ul>
        )}
      </div>
      <footer className="image-results-footer" data-bottom-bar>
        <ErrorLine text={actionError} />
        {bottomBar}
      </footer>
    </section>
  );
}
