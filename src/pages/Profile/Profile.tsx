/*
 * Lets a signed-in user enter birth data, previews the signs and saves the data. `useBirthForm`
 * owns the fields and the kept draft, `saveBirthData` does the writing, and `status` runs from
 * `idle` through `submitting` to `saved`, or back to `idle` on failure. The `from` parameter
 * decides whether the form is filled from the profile, whether a user with a birth date is sent
 * away, and where the page leads afterwards. If the profile was changed elsewhere, the page shows
 * the newer data, and a second confirmation may replace them.
 */
import type { TFunction } from 'i18next';
import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { Navigate, useNavigate, useSearchParams } from 'react-router';
import { ErrorLine } from '@/components/controls/ErrorLine';
import { withLineBreaks } from '@/lib/dom/lineBreaks';
import { twoDigits } from '@/lib/numbers';
import { useTimeout } from '@/lib/react/useTimeout';
import { hasBirthDate, ProfileChangedError, useAuth } from '@/state/auth';
import { BirthFields } from './BirthFields';
import { BirthStarfield } from './BirthStarfield';
import { type BirthForm, calculationRequest } from './birthForm';
import { SignPreview } from './SignPreview';
import { saveBirthData, saveFailureText } from './saveBirthData';
import { useBirthForm } from './useBirthForm';
import './Profile.css';

const HOME_PATH = '/discover-v2';
const ARCHIVE_PATH = '/soul-archive';
const LEAVE_AFTER_SAVE_MS = 800;
const CONFIRM_TEXTS = {
  idle: 'confirm_profile',
  submitting: 'calculating',
  saved: 'profile_established',
} as const;

function Verse({ text }: { text: string }) {
  // The text needs exactly one `<em>` pair: `a<em>b</em>c` splits into `a`, `b` and `c`. Without
  // tags the whole text lands in `before`, and whatever follows a second pair is dropped.
  const [before, emphasised, after] = withLineBreaks(text).split(/<\/?em>/);
  return (
    <h1 className="birth-verse">
      {before}
      <em>{emphasised}</em>
      {after}
    </h1>
  );
}

/**
 * Gives, for example, `1990/05/05 08:00`, followed by the calendar and the gender.
 */
const birthSummary = (
  { calendar, gender, year, month, day, hour, minute }: BirthForm,
  t: TFunction<'profile'>,
): string =>
  [
    `${[year, twoDigits(month), twoDigits(day)].join('/')} ${twoDigits(hour)}:${twoDigits(minute)}`,
    t(`${calendar}_calendar_label`),
    t(gender === 1 ? 'gender_male' : 'gender_female'),
  ].join(' · ');

function BirthPage({ children }: { children: ReactNode }) {
  return (
    <main className="birth-page">
      <BirthStarfield />
      <div className="birth-content">{children}</div>
    </main>
  );
}

export default function Profile() {
  const { t } = useTranslation('profile');
  const navigate = useNavigate();
  const auth = useAuth();
  const from = useSearchParams()[0].get('from');
  const { form, seen, replacement, showNewest, change, forget } = useBirthForm(auth.profile, from === 'edit');
  const [status, setStatus] = useState<keyof typeof CONFIRM_TEXTS>('idle');
  const [failure, setFailure] = useState<unknown>(null);
  // Stays true after a successful save, so the form can't be confirmed again before the page is
  // left.
  const isLocked = status !== 'idle';

  // The delay leaves the user time to see the button's `saved` text.
  useTimeout(status === 'saved', LEAVE_AFTER_SAVE_MS, () =>
    navigate(from === 'register' ? HOME_PATH : ARCHIVE_PATH),
  );

  async function save(): Promise<void> {
    setStatus('submitting');
    setFailure(null);
    try {
      // `seen` is the profile state the user knows. The save is refused if the stored birth data
      // no longer match it.
      await saveBirthData(calculationRequest(form), seen, auth);
      // The draft goes only after the save has succeeded. After a failure it is still there when
      // the page is reopened.
      forget();
      setStatus('saved');
    } catch (error) {
      // The reload comes first, so that `showNewest` reveals the fresh profile. From then on
      // `seen` is the newest data too, and confirming again replaces them knowingly.
      if (error instanceof ProfileChangedError) {
        await auth.reloadProfile();
        showNewest();
      }
      setFailure(error);
      setStatus('idle');
    }
  }

  // Nothing is decided before the sign-in state is known, or a user who is still being loaded
  // would be sent to the login page.
  if (auth.loading || !auth.authReady) return <BirthPage>{t('loading')}</BirthPage>;
  // A birth date that this form has just saved must not redirect the user.
  const isSetUp = from !== 'register' && from !== 'edit' && !isLocked && hasBirthDate(auth.profile);
  // Without a user the way leads to the login page and back here, and with a birth date already
  // stored to the home page.
  if (!auth.user || isSetUp) {
    return (
      <BirthPage>
        {t('redirecting')}
        <Navigate to={auth.user ? HOME_PATH : '/auth?tab=login&redirect=/profile'} replace />
      </BirthPage>
    );
  }

  // Names the other device's data once they are at hand. If they equal those the user started
  // from, `replacement` is null and the general text is used.
  const errorText =
    failure instanceof ProfileChangedError && replacement
      ? t('error_replaced_elsewhere', { data: birthSummary(replacement, t) })
      : failure !== null && saveFailureText(failure);

  return (
    <BirthPage>
      <Verse text={t('page_verse')} />
      <BirthFields form={form} onChange={change} />
      <SignPreview form={form} />
      <p className="birth-notice">{t('warning_message')}</p>
      <ErrorLine text={errorText || null} />
      <div className="birth-actions">
        <button
          type="button"
          className="button"
          disabled={status === 'saved'}
          onClick={() => {
            // A running calculation can still fail.
            if (!isLocked) forget();
            navigate(from === 'edit' ? ARCHIVE_PATH : HOME_PATH);
          }}
        >
          {t('skip_for_now')}
        </button>
        <button type="button" className="button button--primary" disabled={isLocked} onClick={save}>
          {t(CONFIRM_TEXTS[status])}
        </button>
      </div>
    </BirthPage>
  );
}
