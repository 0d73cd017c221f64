/*
 * Renders the fields and the publish button for the selected candidate, while the values live in
 * the form state that the caller passes in. Title, description and visibility go through
 * editAndKeep, which also keeps them beyond the page; the two switches use edit and change only
 * the draft. Publishing runs through publishSelected, and its outcome comes back as flags and an
 * error text in the draft.
 */
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { Switch } from '@/components/controls/Switch/Switch';
import { WORK_DESCRIPTION_MAX_LENGTH, WORK_TITLE_MAX_LENGTH } from '@/features/works/model/limits';
import { VisibilityField, WorkTextField } from '@/features/works/WorkFields';
import { focusArrival } from '@/lib/dom/focusContainer';
import { useActionPrice } from '@/services/membership/useActionPrice';
import type { PublishCandidate } from '../model/candidate';
import type { PublishFormState } from './usePublishForm';
import './PublishForm.css';

/**
 * The button needs a selectable candidate and is disabled while a request runs. It also stays
 * disabled once the work turned out to be published elsewhere, and a button leading to /my appears
 * above it. The visibility of a playlist can't be changed here, so it keeps the draft's value,
 * which starts as public.
 */
export function PublishForm({ selected, form }: { selected?: PublishCandidate; form: PublishFormState }) {
  const { t } = useTranslation('publishWork');
  const navigate = useNavigate();
  // An empty promptText, as for an MV, disables the prompt switch and hides the preview, even if
  // publishPrompt is set in the draft.
  const { draft, promptText, publishing, edit } = form;
  // TypeScript narrows through this constant: where isLocked is false, selected is known to be
  // defined, so the JSX can read selected.type and selected.selectable without another check.
  const isLocked = !selected || draft.published;
  // The label while no request runs. A work published elsewhere doesn't set draft.published, so it
  // keeps the confirm label on a disabled button.
  const idleLabel = draft.published ? 'submit.published' : 'submit.confirm';

  return (
    <div className="publish-form">
      <WorkTextField
        label={t('field.title')}
        placeholder={t('placeholder.title')}
        maxLength={WORK_TITLE_MAX_LENGTH}
        value={draft.title}
        disabled={isLocked}
        onChange={(title) => form.editAndKeep({ title })}
      />
      <WorkTextField
        label={t('field.description')}
        placeholder={t('placeholder.description')}
        maxLength={WORK_DESCRIPTION_MAX_LENGTH}
        rows={3}
        value={draft.description}
        disabled={isLocked}
        onChange={(description) => form.editAndKeep({ description })}
      />
      <VisibilityField
        label={t('field.visibility')}
        optionLabels={{ public: t('visibility.public'), private: t('visibility.private') }}
        value={draft.visibility}
        disabled={isLocked || selected.type === 'playlist'}
        onChange={(visibility) => form.editAndKeep({ visibility })}
      />
      <Switch
        label={t('prompt.label')}
        hint={t(promptText ? 'prompt.available' : 'prompt.empty')}
        checked={draft.publishPrompt}
        disabled={isLocked || !promptText}
        onChange={(publishPrompt) => edit({ publishPrompt })}
      />
      {draft.publishPrompt && promptText && (
        <div className="publish-prompt-preview">
          <h3>{t('prompt.preview_label')}</h3>
          <p>{promptText}</p>
        </div>
      )}
      {selected?.type === 'music' && (
        <Switch
          label={t('lyrics_recognition.label')}
          hint={<RecognitionHint />}
          checked={draft.recognizeLyrics}
          disabled={isLocked}
          onChange={(recognizeLyrics) => edit({ recognizeLyrics })}
        />
      )}
      <p className="publish-notice">{t(`notice.${selected?.type ?? 'empty'}`)}</p>
      <div className="publish-actions" data-bottom-bar>
        <ErrorLine text={draft.error} />
        {draft.publishedElsewhere && (
          <button type="button" className="button button--wide" onClick={() => navigate('/my')}>
            {t('success.view')}
          </button>
        )}
        {draft.published && (
          <div ref={focusArrival} className="publish-success" role="status">
            <strong>{t('success.title')}</strong>
            <button type="button" onClick={() => navigate('/my')}>
              {t('success.view')}
            </button>
          </div>
        )}
        <button
          type="button"
          className="button button--primary button--wide"
          disabled={isLocked || publishing || !selected.selectable || draft.publishedElsewhere}
          onClick={() => void form.publishSelected()}
        >
          {t(publishing ? 'submit.publishing' : idleLabel)}
        </button>
      </div>
    </div>
  );
}

/**
 * As a component of its own, it calls the price hook only when it is rendered, and the form passes
 * it along only for music.
 */
function RecognitionHint() {
  const { t } = useTranslation('publishWork');
  // While this is falsy, the loading text stands in for the cost.
  const cost = useActionPrice('music.lyrics.timestamp');
  return (
    <>
      {t('lyrics_recognition.available')}
      <b className="publish-cost">
        {cost ? t('lyrics_recognition.cost', { cost }) : t('lyrics_recognition.cost_loading')}
      </b>
    </>
  );
}
