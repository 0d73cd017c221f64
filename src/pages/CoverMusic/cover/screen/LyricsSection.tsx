/*
 * Edits the lyrics of the cover, with the structure tags of the song above the text box. The field
 * lyrics is the current text, originalLyrics is what the restore button returns to, and
 * offeredLyrics is a text that waits for the user to take it. Typing and restoring write lyrics
 * together with lyricsGeneratedByAi: false, so that the flag doesn't outlast the text it
 * describes. Requests for new lyrics go to generateCoverLyrics, which reports back through the
 * store.
 */
import { useTranslation } from 'react-i18next';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { useDiscardQuestion } from '@/components/overlays/useDiscardQuestion';
import { ToolCard } from '@/features/audioTools/ToolPage';
import { LyricsOffer } from '@/features/generation/LyricsOffer';
import { useMusicCapabilities } from '@/services/music/capabilities/useMusicCapabilities';
import { TextBox } from '../../layout/TextBox';
import { COVER_ENGINES, hasValidLyrics } from '../form/engines';
import { aiLyrics, hasTypedLyrics } from '../form/jobResults';
import { structureTags } from '../form/summaries';
import { useActions, useCover, useField } from '../store/hooks';
import './LyricsSection.css';

export function LyricsSection() {
  const { t } = useTranslation('coverMusic');
  const { updateForm, generateCoverLyrics } = useActions();
  const capabilities = useMusicCapabilities();
  // The length limit and the error text belong to the engine, so both can change when the user
  // picks another one.
  const engine = COVER_ENGINES[useField('coverEngine')];
  // The tags are keyed by position in the list below, so a tag that occurs twice still gets a key
  // of its own.
  const tags = structureTags(useField('structureResult'));
  const lyrics = useField('lyrics');
  const original = useField('originalLyrics');
  const offered = useField('offeredLyrics');
  // The same test that refusalOf makes before an order, with the same text from the engine, so the
  // message here matches the refusal.
  const isValid = useCover(({ form }) => hasValidLyrics(form));
  // Disables the AI button during a run. A second run would take over the slot, and the answer of
  // the first would then be dropped.
  const isWriting = useCover(({ writingLyrics }) => writingLyrics !== null);
  const error = useCover(({ lyricsError }) => lyricsError);
  const hasTyped = useCover(({ form }) => hasTypedLyrics(form));
  // The button for this is disabled while the text equals the original, so restoring changes the
  // lyrics whenever it runs from there.
  const [restore, discardQuestion] = useDiscardQuestion(hasTyped, () =>
    updateForm({ lyrics: original, lyricsGeneratedByAi: false }),
  );

  return (
    <ToolCard number="04" title={t('lyrics_step_title')}>
      {tags.length > 0 && (
        <ul className="cm-structure">
          {tags.map((tag, index) => (
            <li key={index}>{tag}</li>
          ))}
        </ul>
      )}
      <TextBox
        label={t('lyrics_step_title')}
        placeholder={t('lyrics_placeholder')}
        rows={9}
        showCounter={false}
        maxLength={engine.lyricsLength.max}
        value={lyrics}
        onChange={(typed) => updateForm({ lyrics: typed, lyricsGeneratedByAi: false })}
      />
      {!isValid && <p className="error-box">{t(engine.lyricsError)}</p>}
      <div className="cm-lyrics-actions">
        <button
          type="button"
          className="button button--small"
          aria-label={t('ai_generate')}
          disabled={isWriting}
          onClick={() => generateCoverLyrics(capabilities)}
        >
          {isWriting ? '...' : t('ai_generate')}
        </button>
        <button
          type="button"
          className="button button--small"
          disabled={lyrics === original}
          onClick={restore}
        >
          {t('restore_original')}
        </button>
      </div>
      {offered && <LyricsOffer current={lyrics} onTake={() => updateForm(aiLyrics(offered))} />}
      <ErrorLine text={error} />
      {discardQuestion}
    </ToolCard>
  );
}
