/*
 * Lets the user edit name, bio, avatar and cover in a dialog. Typed texts and chosen images are
 * held in kept state, so they can outlive the dialog while a save is still running. The save
 * button goes through the conflict question, which calls save; that uploads and writes the edits,
 * forgets the kept ones, closes the dialog and reloads the page. Closing goes through the discard
 * question, but during a save it only hides the dialog.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Dialog } from '@/components/overlays/Dialog';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { useConflictQuestion } from '@/components/overlays/useConflictQuestion';
import { useDiscardQuestion } from '@/components/overlays/useDiscardQuestion';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { trimmedText } from '@/lib/values';
import { errorText } from '@/services/api/errorText';
import { failureOf } from '@/services/api/failures';
import { profileDisplayName } from '@/services/social/profileDisplay';
import { type AccountProfile, useAuth } from '@/state/auth';
import { useKeptEdit } from '@/state/keptState';
import { saveProfileEdits } from './saveProfileEdits';
import { useImageChoice } from './useImageChoice';
import './ProfileEditor.css';

const NAME_MAX_LENGTH = 30;
/**
 * The counter in the form uses the string's length, the same UTF-16 units that maxLength counts,
 * so the two agree. An emoji such as 😀 takes two of them.
 */
const BIO_MAX_LENGTH = 200;
const RELOAD_DELAY_MS = 150;

/**
 * Trimmed in the same way as the stored bio is when saving compares the two. A missing profile or
 * bio gives an empty text.
 */
const bioOf = (profile: AccountProfile | null): string => trimmedText(profile?.bio) ?? '';

function CameraMark() {
  return (
    <svg className="profile-editor-camera" viewBox="0 0 24 24" aria-hidden="true">
      <path d="M4 8h3l1.5-2.5h7L17 8h3v11H4Z" />
      <circle cx="12" cy="13" r="3.2" />
    </svg>
  );
}

export function ProfileEditor({ shownName, onClose }: { shownName: string; onClose: () => void }) {
  const { t } = useTranslation('my');
  const auth = useAuth();
  // Starts from the shown name, which may be a fallback. Left untouched, it isn't written as the
  // user's name unless an earlier save went unanswered.
  const [name, setName, forgetName, nameEdit] = useKeptEdit('profile-name', shownName);
  const savedBio = bioOf(auth.profile);
  const [bio, setBio, forgetBio, bioEdit] = useKeptEdit('profile-bio', savedBio);
  const avatar = useImageChoice('avatar', auth.profile?.avatar_url);
  const cover = useImageChoice('cover', auth.profile?.cover_url);
  // Compares the raw texts, while saving compares trimmed ones. Changing a bio from "Hi" to "Hi "
  // therefore counts as an edit here, yet causes no write by itself.
  const isEdited = name !== shownName || bio !== savedBio || avatar.isChosen || cover.isChosen;
  const [saveStep, setSaveStep] = useState('');
  const visit = useLatestOnly();

  async function save(): Promise<void> {
    // Taken before the first await, so that it can tell later whether this dialog is still the one
    // on screen.
    const isOpen = visit.watch();
    try {
      // Both images are read before the save begins, and a failed read ends in the same catch as a
      // failed save. The auth value is the one from the render in which saving began, so the token
      // is later checked against that user.
      await saveProfileEdits(
        {
          shownName,
          name,
          bio,
          resent: { name: nameEdit.wasSent, bio: bioEdit.wasSent },
          avatar: await avatar.read(),
          cover: await cover.read(),
        },
        auth,
        setSaveStep,
      );
      // Reached only after the save has succeeded. A failure skips these four calls, and the texts
      // and images stay for another try.
      forgetName(name);
      forgetBio(bio);
      avatar.forget();
      cover.forget();
      // Comes after the forgetting, which must happen even if the dialog was closed meanwhile.
      // Only the reload is skipped then, so it doesn't interrupt what the user is doing now.
      if (!isOpen()) return;
      onClose();
      // Lists all over the app still show the old name and avatar.
      setTimeout(() => window.location.reload(), RELOAD_DELAY_MS);
    } catch (error) {
      const isSignedOut = failureOf(error).kind === 'signedOut';
      const text = isSignedOut ? t('auth_expired_relogin') : errorText(error, t('edit_save_failed_retry'));
      // With the dialog gone, a passing tip reports the failure instead of a blocking alert.
      if (!isOpen()) {
        showPassingTip(text);
        return;
      }
      setSaveStep('');
      window.alert(text);
    }
  }

  const [confirm, conflictQuestion, isSaving] = useConflictQuestion(
    {
      name: { ...nameEdit, label: t('edit_name_label') },
      bio: { ...bioEdit, label: t('edit_bio_label') },
    },
    save,
    async () => {
      // Reads the profile anew to learn what is stored now. The name passes through the same
      // fallback as the shown one, so the two can be compared.
      const stored = await auth.reloadProfile({ afresh: true });
      return { name: profileDisplayName(stored, auth.user), bio: bioOf(stored) };
    },
  );
  // Asks only when there is something to lose: with no edits, or with a save under way, the dialog
  // closes at once.
  const [close, discardQuestion] = useDiscardQuestion(isEdited && !isSaving, () => {
    // A running save continues in the background. The typed texts and chosen images are kept until it has succeeded.
    if (!isSaving) {
      forgetName();
      forgetBio();
      avatar.forget();
      cover.forget();
    }
    onClose();
  });

  // The cover button lies outside the fieldset and so needs its own disabled flag. The close
  // button stays usable during a save.
  return (
    <Dialog label={t('edit_profile_title')} onClose={close}>
      <div className="profile-editor">
        <button
          type="button"
          className="profile-editor-cover"
          aria-label={t('edit_change_cover')}
          disabled={isSaving}
          onClick={cover.open}
        >
          {cover.previewUrl ? (
            <>
              <img src={cover.previewUrl} alt="" />
              <CameraMark />
            </>
          ) : (
            <>
              <b>+</b>
              {t('edit_change_cover')}
            </>
          )}
        </button>
        <input {...cover.inputProps} />
        <header className="profile-editor-header">
          <button
            type="button"
            className="icon-button dialog-close"
            aria-label={t('btn.close', { ns: 'common' })}
            onClick={close}
          >
            ×
          </button>
          <h2 className="dialog-title">{t('edit_profile_title')}</h2>
          <button
            type="button"
            className="button button--small button--primary"
            disabled={isSaving}
            onClick={confirm}
          >
            {t(isSaving ? 'saving' : 'save')}
          </button>
        </header>
        <fieldset className="profile-editor-form" disabled={isSaving}>
          <button
            type="button"
            className="profile-editor-avatar"
            aria-label={t('edit_change_avatar')}
            onClick={avatar.open}
          >
            {avatar.previewUrl ? <img src={avatar.previewUrl} alt="" /> : '✦'}
            <CameraMark />
          </button>
          <input {...avatar.inputProps} />
          {isSaving && (
            <p className="profile-editor-step" role="status">
              {saveStep}
            </p>
          )}
          <label>
            <span className="field-label">{t('edit_name_label')}</span>
            <input
              className="field"
              value={name}
              maxLength={NAME_MAX_LENGTH}
              placeholder={t('edit_name_placeholder')}
              onChange={(event) => setName(event.target.value)}
            />
          </label>
          <label>
            <span className="field-label">{t('edit_bio_label')}</span>
            <textarea
              className="field"
              rows={3}
              value={bio}
              maxLength={BIO_MAX_LENGTH}
              placeholder={t('edit_bio_placeholder')}
              onChange={(event) => setBio(event.target.value)}
            />
          </label>
          <p className="profile-editor-count">{`${bio.length}/${BIO_MAX_LENGTH}`}</p>
        </fieldset>
      </div>
      {discardQuestion}
      {conflictQuestion}
    </Dialog>
  );
}
