import { useState } from 'react';
import { useTranslation } from 'react-i18next';
import { BottomSheet } from '@/components/overlays/BottomSheet';
import { showPassingTip } from '@/components/overlays/SimpleTip/showPassingTip';
import { CircleEmblem } from '@/features/circles/CircleParts';
import { KNOCK_CONFIRMATION_MS, KnockConfirmation, KnockForm } from '@/features/circles/KnockForm';
import { useLatestOnly } from '@/lib/react/useLatestOnly';
import { useTimeout } from '@/lib/react/useTimeout';
import { errorText } from '@/services/api/errorText';
import { errorStatus } from '@/services/api/replies';
import { submitJoinRequest } from '@/services/social/circleRequests';
import type { Circle } from '@/services/social/circles';
import { useKeptState } from '@/state/keptState';

const MIN_LENGTH = 4;

interface KnockSheetProps {
  circle: Circle;
  /** The sheet stays mounted while closed, to keep the state of a running request. */
  isOpen: boolean;
  onClose: () => void;
  onKnocked: () => void;
  onFailure: (message: string) => void;
}

export function KnockSheet({ circle, isOpen, onClose, onKnocked, onFailure }: KnockSheetProps) {
  const { t } = useTranslation('circles');
  const [message, setMessage, forgetMessage] = useKeptState(`knock:${circle.id}`, '');
  const [status, setStatus] = useState<'writing' | 'submitting' | 'delivered'>('writing');
  const visit = useLatestOnly();
  const name = circle.creator?.display_name || t('detail_pathfinder_fallback');

  useTimeout(status === 'delivered', KNOCK_CONFIRMATION_MS, () => {
    onClose();
    setStatus('writing');
    forgetMessage();
  });

  async function submit(): Promise<void> {
    const isShown = visit.watch();
    setStatus('submitting');
    try {
      await submitJoinRequest(circle.id, message);
      setStatus('delivered');
      onKnocked();
    } catch (error) {
      setStatus('writing');
      const text = errorText(error, t('detail_submit_failed'));
      if (isShown()) onFailure(text);
      else showPassingTip(text);
      // An earlier knock has arrived, or was already answered.
      if (errorStatus(error) === 409) {
        onKnocked();
        onClose();
      }
    }
  }

  if (!isOpen) return null;
  return (
    <BottomSheet
      label={t('detail_knock_title')}
      busy={status === 'delivered'}
      onClose={onClose}
      panelProps={{ 'data-bottom-bar': true }}
    >
      {status === 'delivered' ? (
        <KnockConfirmation
          title={t('detail_knock_success_title')}
          text={t('detail_knock_success_sub', { name })}
        />
      ) : (
        <KnockForm
          texts={{
            title: t('detail_knock_title'),
            subtitle: t('detail_knock_subtitle'),
            pathfinder: t('detail_knock_pathfinder', { name }),
            label: t('detail_knock_label'),
            placeholder: t('detail_knock_placeholder'),
            limits: t('detail_knock_char_count'),
            tooShort: t('detail_knock_error_min'),
            submit: t(status === 'submitting' ? 'detail_submitting' : 'detail_knock_submit'),
          }}
          emblem={<CircleEmblem circle={circle} width={200} name={circle.creator?.display_name} />}
          circleName={circle.name}
          message={message}
          minLength={MIN_LENGTH}
          isSubmitting={status === 'submitting'}
          onChange={setMessage}
          onSubmit={submit}
        />
      )}
    </BottomSheet>
  );
}
