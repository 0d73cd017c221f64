/*
 * Shows the masked phone number and e-mail address of the signed-in user, with entries to change
 * the password and delete the account. Both entries only call the parent, which owns the dialogs.
 */
import { useTranslation } from 'react-i18next';
import { firstNonBlank } from '@/lib/values';
import { useAuth } from '@/state/auth';
import { maskEmail, maskPhone } from '../model/masks';
import { SidebarFact, SidebarItem, SidebarSection } from './rows';

interface AccountSectionProps {
  onChangePassword: () => void;
  onDeleteAccount: () => void;
}

export function AccountSection({ onChangePassword, onDeleteAccount }: AccountSectionProps) {
  const { t } = useTranslation('common');
  const { user, profile } = useAuth();
  // The account's own number comes first, then the one in its metadata, then the profile's. The
  // mask of a blank text is empty, which the row below shows as not bound.
  const phone = maskPhone(
    firstNonBlank(user?.phone, user?.user_metadata?.phone_number, profile?.phone_number),
  );
  const email = maskEmail(firstNonBlank(user?.email, user?.user_metadata?.email));

  return (
    <SidebarSection icon="shield" title={t('sidebar.account_security')}>
      <SidebarFact label={t('sidebar.bound_phone')} value={phone || t('sidebar.not_bound')} />
      <SidebarFact label={t('sidebar.bound_email')} value={email || t('sidebar.not_bound')} />
      <SidebarItem icon="key" label={t('sidebar.change_password')} onClick={onChangePassword} />
      <SidebarItem
        icon="personCross"
        label={t('sidebar.delete_account')}
        isDanger
        onClick={onDeleteAccount}
      />
    </SidebarSection>
  );
}
