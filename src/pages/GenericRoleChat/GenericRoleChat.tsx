/*
 * Assembles the chat page for the role named in the route. The role's details are loaded once here
 * and shared by the chat texts, the intro above and the picker in the corner, so all three show
 * the same role. Everything sits inside the profile gate, and tips from the crystal menu come back
 * through `show` to appear in the toast.
 */
import { useTranslation } from 'react-i18next';
import { useParams } from 'react-router';
import { FabToast } from '@/components/overlays/FabToast/FabToast';
import { ProfileGate } from '@/features/insight/ProfileGate/ProfileGate';
import { AnalysisChat } from '@/features/roleChat/AnalysisChat/AnalysisChat';
import { CrystalMenu } from '@/features/roleChat/CrystalMenu/CrystalMenu';
import { RoleIntro } from '@/features/roleChat/RoleIntro/RoleIntro';
import { useRoleInfo } from '@/features/roleChat/useRoleInfo';
import { useToast } from '@/lib/react/useToast';
import { GUARDIAN_ROLE } from '@/services/insight/model/chatRoles';
import { RolePicker } from './RolePicker';
import './GenericRoleChat.css';

/**
 * Kept outside the component so that the hook receives the same array at every render.
 */
const GENERIC_CHAT_FALLBACK_ROLES = [GUARDIAN_ROLE];
const TOAST_MS = 2000;

export default function GenericRoleChat() {
  const { t } = useTranslation('guardian');
  // Without the parameter the id is an empty string, so the hook, chat and picker below always get
  // a string.
  const { roleId = '' } = useParams();
  const role = useRoleInfo(roleId, GENERIC_CHAT_FALLBACK_ROLES);
  const { toast, show } = useToast(TOAST_MS);

  return (
    <ProfileGate loadingText={t('role_redirecting')} redirectingText={t('role_redirecting')}>
      <AnalysisChat
        roleId={roleId}
        historyKey="vesaro_generic_role_history"
        initialSplitPercent={60}
        speakerOf={role.speakerOf}
        texts={{
          back: t('back_button'),
          speaker: role.speaker,
          placeholder: role.placeholder,
          retry: t('connection_lost_retry'),
          noLogin: t('role_login_first'),
          nothingCame: t('role_response_on_the_way'),
          failure: t('role_unavailable'),
          historyButton: t('history_button'),
          history: {
            title: t('history_title'),
            empty: t('no_history'),
            // A function, because the count isn't known here; the translation is looked up when it
            // is called.
            messageCount: (count) => t('message_count', { count }),
          },
        }}
        upperView={<RoleIntro role={role} />}
        cornerControl={<RolePicker roleId={roleId} emoji={role.emoji} />}
        menu={
          <CrystalMenu
            current="role-chat"
            ziweiTip={t('ziwei_coming_soon')}
            comingSoonTip={t('role_coming_soon')}
            onTip={show}
          />
        }
      />
      <FabToast toast={toast} className="generic-role-toast" />
    </ProfileGate>
  );
}
