import { useTranslation } from 'react-i18next';
import { TextField } from '@/components/controls/TextField';
import { Dialog } from '@/components/overlays/Dialog';
import { type AccountDeletionPreview, sumCounts } from '@/services/account/accountDeletion';
import { useAccountDeletion } from './useAccountDeletion';
import './AccountDeletionDialog.css';

const LONGEST_PASSWORD = 128;

interface AccountDeletionDialogProps {
  open: boolean;
  onClose: () => void;
  onDeleted: (result: unknown) => Promise<void>;
}

/** The form is mounted at each opening, so that it starts empty and with a new preview. */
export function AccountDeletionDialog({ open, ...props }: AccountDeletionDialogProps) {
  return open ? <DeletionForm {...props} /> : null;
}

function DeletionScope({ preview }: { preview: AccountDeletionPreview }) {
  const { t } = useTranslation('common');
  return (
    <>
      <p>{t('account_deletion.intro')}</p>
      {(['retained', 'deleted'] as const).map((fate) => (
        <section key={fate} className={`account-deletion-scope is-${fate}`}>
          <h3>{t(`account_deletion.${fate}_title`)}</h3>
          <p>{t(`account_deletion.${fate}_message`, { count: sumCounts(preview[fate]) })}</p>
        </section>
      ))}
    </>
  );
}

function DeletionForm({ onClose, onDeleted }: Omit<AccountDeletionDialogProps, 'open'>) {
  const { t } = useTranslation('common');
  const deletion = useAccountDeletion(onDeleted);
  const { preview, blocker, errorCode, isSubmitting } = deletion;

  return (
    <Dialog title={t('account_deletion.title')} showClose={false} busy={isSubmitting} onClose={onClose}>
      <form
        className="account-deletion"
        onSubmit={(event) => {
          event.preventDefault();
          void deletion.submit();
        }}
      >
        <div className="dialog-body">
          {deletion.loading && <p role="status">{t('account_deletion.loading')}</p>}
          {preview && <DeletionScope preview={preview} />}
          {preview && !blocker && (
            <>
              <TextField
                type="password"
                autoComplete="current-password"
                autoFocus
                maxLength={LONGEST_PASSWORD}
                label={t('account_deletion.password_label')}
                placeholder={t('account_deletion.password_placeholder')}
                value={deletion.password}
                onType={deletion.typePassword}
              />
              <label className="account-deletion-acknowledge">
                <input
                  type="checkbox"
                  checked={deletion.isAcknowledged}
                  onChange={(event) => deletion.setAcknowledged(event.target.checked)}
                />
                {t('account_deletion.acknowledge')}
              </label>
            </>
          )}
        </div>
        {errorCode && (
          <p className="error-box" role="alert">
            {t(`account_deletion.errors.${errorCode}`, {
              defaultValue: t('account_deletion.errors.account_deletion_failed'),
            })}
          </p>
        )}
        <div className="dialog-actions">
          <button type="button" className="confirm-btn" disabled={isSubmitting} onClick={onClose}>
            {t('btn.cancel')}
          </button>
          {!blocker && (
            <button type="submit" className="confirm-btn danger" disabled={!deletion.canSubmit}>
              {t(isSubmitting ? 'account_deletion.submitting' : 'account_deletion.submit')}
            </button>
          )}
        </div>
      </form>
    </Dialog>
  );
}
