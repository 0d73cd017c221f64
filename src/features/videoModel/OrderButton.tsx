import { type ReactNode, useState } from 'react';
import { useTranslation } from 'react-i18next';
import { ConfirmDialog } from '@/components/overlays/ConfirmDialog/ConfirmDialog';

interface OrderButtonProps {
  disabled: boolean;
  /** Whether an equal order is running: then a tap asks first, because it may be a second one by mistake. */
  isRepeat(): boolean;
  onOrder(): void;
  children: ReactNode;
}

export function OrderButton({ disabled, isRepeat, onOrder, children }: OrderButtonProps) {
  const { t } = useTranslation('viduVideo');
  const [isAsking, setAsking] = useState(false);
  return (
    <>
      <button
        type="button"
        className="button button--primary"
        disabled={disabled}
        onClick={() => (isRepeat() ? setAsking(true) : onOrder())}
      >
        {children}
      </button>
      <ConfirmDialog
        open={isAsking}
        title={t('repeat_title')}
        message={t('repeat_message')}
        warning=""
        confirmLabel={t('repeat_confirm')}
        onCancel={() => setAsking(false)}
        onConfirm={() => {
          setAsking(false);
          onOrder();
        }}
      />
    </>
  );
}
