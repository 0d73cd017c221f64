import { within } from '@/lib/async/timeLimit';
import { trimmedText } from '@/lib/values';
import { getAccessTokenSnapshot } from '@/platform/storedSession';
import { type ProfileEdits, writeProfileEdits } from '@/services/account/profileEdits';
import { accountOfToken, getSessionToken } from '@/services/api/accessTokens';
import { uploadProfileImage } from '@/services/media/imageUploads';
import type { AuthContextValue } from '@/state/auth';
import { i18next } from '@/texts/setup';

export interface ProfileForm {
  /** What the page shows as the name, which may be a fallback. */
  shownName: string;
  name: string;
  bio: string;
  /** Whether another text may be stored than the page shows, because a save was not answered. */
  resent: { name: boolean; bio: boolean };
  avatar?: File;
  cover?: File;
}

const REREAD_LIMIT_MS = 8000;

function changedTexts({ shownName, name, bio, resent }: ProfileForm, storedBio: unknown): ProfileEdits {
  const edits: ProfileEdits = {};
  if (name.trim() && (resent.name || name.trim() !== shownName)) edits.display_name = name.trim();
  if (resent.bio || bio.trim() !== (trimmedText(storedBio) ?? '')) edits.bio = bio.trim();
  return edits;
}

/** Uploads the chosen images, then writes what has changed. `onStep` gets a progress text. */
export async function saveProfileEdits(
  form: ProfileForm,
  { user, profile, updateProfile }: AuthContextValue,
  onStep: (text: string) => void,
): Promise<void> {
  const t = i18next.getFixedT(null, 'my');
  if (!user || !profile) throw new Error(t('auth_expired_relogin'));
  onStep(t('edit_saving_preparing'));

  const edits = changedTexts(form, profile.bio);
  for (const kind of ['avatar', 'cover'] as const) {
    const file = form[kind];
    if (!file) continue;
    onStep(t(`edit_saving_${kind}`));
    edits[`${kind}_url`] = await uploadProfileImage(file, user.id, kind, (step) =>
      onStep(t(`edit_saving_${kind}_step`, { step })),
    );
  }
  if (Object.keys(edits).length === 0) return;

  onStep(t('edit_saving_writing_db'));
  const token = getAccessTokenSnapshot() ?? (await getSessionToken());
  // Somebody else may have signed in during the uploads. The backend would ignore a write with that token.
  if (!token || accountOfToken(token) !== user.id) throw new Error(t('auth_expired_relogin'));
  await writeProfileEdits(user.id, token, edits);

  // The edits are stored, so a failure here doesn't matter: the profile is read again anyway.
  onStep(t('edit_saving_refreshing'));
  await within(REREAD_LIMIT_MS, updateProfile({}), () => {}).catch(() => {});
}
