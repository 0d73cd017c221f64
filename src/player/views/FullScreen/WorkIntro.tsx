/*
 * Shows the author and the introduction of a song, and turns the text into an editor for the
 * song's owner. All state and actions come from `useWorkIntro`; this component renders them and
 * asks for a fresh copy of the owner's text. A set `editor` switches from the paragraph to the
 * text area and hides the edit button.
 */
import { useEffect } from 'react';
import { useTranslation } from 'react-i18next';
import { UserAvatar } from '@/components/media/UserAvatar/UserAvatar';
import { classNames } from '@/lib/dom/classNames';
import { useLatest } from '@/lib/react/useLatest';
import { Icon } from '../Icon';
import { MAX_INTRO_LENGTH, type WorkIntroState } from './useWorkIntro';
import './WorkIntro.css';

export function WorkIntro({ intro }: { intro: WorkIntroState }) {
  const { t } = useTranslation('common');
  // `draft.length` and the text area's `maxLength` both count UTF-16 units, so the counter agrees
  // with the limit: a single emoji can move it from 0/160 to 2/160. The draft is trimmed on
  // saving, so the stored text can be shorter than the counter says.
  const { track, editor, draft, isEditable, isSaving } = intro;
  // An empty name falls back to the brand too, since `||` treats it like a missing one.
  const author = track?.authorName || t('player.brand');
  const edits = t('player.work_intro_edit_count', { count: intro.editCount });
  // `intro.refresh` is a new function on each render. Reading it through a ref keeps it out of the
  // effect's triggers; as a dependency it would start a read after each render.
  const refresh = useLatest(intro.refresh);
  // Holds the work's id only for the owner and is falsy otherwise, so other people's songs cause
  // no read. The effect runs again when the id changes, and the answer then wins over the track's
  // own copy of the text.
  const ownWorkId = isEditable && track?.profileWorkId;
  useEffect(() => {
    if (ownWorkId) refresh.current();
  }, [ownWorkId, refresh]);

  return (
    <section className={classNames('gmp-full-work-intro', isEditable && 'editable')}>
      <div className="gmp-full-work-intro-author">
        <UserAvatar
          className="gmp-full-work-intro-avatar"
          avatarUrl={track?.authorAvatarUrl}
          displayName={author}
          size={30}
        />
        <span className="gmp-full-work-intro-name">{author}</span>
        {isEditable && !editor && (
          <button type="button" className="gmp-full-work-intro-edit" title={edits} onClick={intro.edit}>
            <Icon name="pencil" size={13} />
            {t('player.work_intro_edit')}
          </button>
        )}
      </div>
      {editor ? (
        <div className="gmp-full-work-intro-editor">
          <textarea
            rows={3}
            maxLength={MAX_INTRO_LENGTH}
            value={draft}
            aria-label={t('player.work_intro')}
            placeholder={t('player.work_intro_empty')}
            disabled={isSaving}
            onChange={(event) => intro.setDraft(event.target.value)}
          />
          <div className="gmp-full-work-intro-editor-meta">
            <span>{edits}</span>
            <span>{`${draft.length}/${MAX_INTRO_LENGTH}`}</span>
          </div>
          {editor.error && (
            <div className="gmp-full-work-intro-error" role="alert">
              {editor.error}
            </div>
          )}
          <div className="gmp-full-work-intro-actions">
            <button type="button" disabled={isSaving} onClick={intro.cancel}>
              {t('player.work_intro_cancel')}
            </button>
            <button type="button" className="primary" disabled={isSaving} onClick={intro.saveWorkIntro}>
              {t(isSaving ? 'player.work_intro_saving' : 'player.work_intro_save')}
            </button>
          </div>
        </div>
      ) : (
        <p data-text-selectable="true">{intro.text || t('player.work_intro_empty')}</p>
      )}
    </section>
  );
}
