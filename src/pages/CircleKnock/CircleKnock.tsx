/*
 * Shows a knock form for one of two built-in circles and, once it is submitted, a confirmation in
 * its place. The message and the submitted flag live in this component's state, and submitting
 * only sets the flag. The same flag starts the timer that leads back.
 */
import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { useParams } from 'react-router';
import { BackButton } from '@/components/layout/BackButton/BackButton';
import { usePageBack } from '@/components/layout/usePageBack';
import { CircleEmblem } from '@/features/circles/CircleParts';
import { KNOCK_CONFIRMATION_MS, KnockConfirmation, KnockForm } from '@/features/circles/KnockForm';
import { useTimeout } from '@/lib/react/useTimeout';
import './CircleKnock.css';

/**
 * Handed to KnockForm together with the text for a message that is too short; onSubmit here
 * doesn't check the length again.
 */
const MIN_LENGTH = 20;

/**
 * There is no circle record behind these entries, so the emblem gets circle={null} and the glyph
 * as its name.
 */
const SAMPLE_CIRCLES = {
  moonlight: { name: '月光冥想社', pathfinder: '月见', glyph: '☽' },
  energy: { name: '能量觉醒圈', pathfinder: '星野', glyph: '✦' },
};

/** A sample of the knock form, which sends nothing. Real requests go out from a circle's landing page. */
export default function CircleKnock() {
  const { t } = useTranslation('circles');
  // Any id other than 'energy' falls back to moonlight, so that an unknown or missing one still
  // gives a circle: 'energy' shows 能量觉醒圈, while 'abc' shows 月光冥想社.
  const circle = SAMPLE_CIRCLES[useParams().circleId === 'energy' ? 'energy' : 'moonlight'];
  const [message, setMessage] = useState('');
  const [isKnocked, setKnocked] = useState(false);
  const goBack = usePageBack('/circles');
  // Shares goBack with the back button, so the user can also leave before the time is up.
  useTimeout(isKnocked, KNOCK_CONFIRMATION_MS, goBack);

  return (
    <main className="circle-knock">
      <BackButton onClick={goBack}>{t('knock_back')}</BackButton>
      {isKnocked ? (
        <KnockConfirmation
          title={t('knock_success_title')}
          text={t('knock_success_sub', { name: circle.pathfinder })}
        />
      ) : (
        <KnockForm
          texts={{
            title: t('knock_title'),
            subtitle: t('knock_subtitle'),
            pathfinder: t('knock_pathfinder_label', { name: circle.pathfinder }),
            label: t('knock_message_label'),
            placeholder: t('knock_placeholder'),
            limits: t('knock_char_count'),
            tooShort: t('knock_error_min'),
            submit: t('knock_submit'),
          }}
          emblem={<CircleEmblem circle={null} width={200} name={circle.glyph} />}
          circleName={circle.name}
          message={message}
          minLength={MIN_LENGTH}
          onChange={setMessage}
          onSubmit={() => setKnocked(true)}
        />
      )}
    </main>
  );
}
