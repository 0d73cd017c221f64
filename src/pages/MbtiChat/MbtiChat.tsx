import { useTranslation } from 'react-i18next';
import { useLocation, useSearchParams } from 'react-router';
import { useTip } from '@/components/overlays/SimpleTip/useTip';
import { MbtiResult } from '@/features/insight/MbtiResult/MbtiResult';
import { ProfileGate } from '@/features/insight/ProfileGate/ProfileGate';
import { AnalysisChat } from '@/features/roleChat/AnalysisChat/AnalysisChat';
import { CrystalMenu } from '@/features/roleChat/CrystalMenu/CrystalMenu';
import { asRecord } from '@/lib/values';
import { resolveMbtiResult } from '@/services/insight/mbtiResult';
import { useAuth } from '@/state/auth';
import { useTheme } from '@/state/theme';
import './MbtiChat.css';

const MBTI_CHAT_GUIDE_TEMPLATES = [
  'chat_guide_template_growth',
  'chat_guide_template_relationship',
  'chat_guide_template_compare',
  'chat_guide_template_dimension',
  'chat_guide_template_career',
  'chat_guide_template_stress',
  'chat_guide_template_misread',
  'chat_guide_template_next_question',
] as const;

export default function MbtiChat() {
  const { t } = useTranslation('mbti');
  const { isSunMode } = useTheme();
  const { tip, showTip } = useTip();
  const { mbtiType } = resolveMbtiResult(useAuth().profile);
  const [query] = useSearchParams();
  const { hideFab } = asRecord(useLocation().state);
  const hidesMenu = Boolean(hideFab) || query.get('from') === 'mbti-result';

  return (
    <ProfileGate
      detour={mbtiType ? undefined : '/mbti-test'}
      loadingText={t('chat_loading')}
      redirectingText={t('chat_redirecting')}
    >
      <AnalysisChat
        roleId="mbti"
        historyKey="vesaro_mbti_chat_history"
        upperView={
          <div className="mbti-chat-result">
            <MbtiResult initialTheme={isSunMode ? 'neris' : 'cosmos'} />
          </div>
        }
        guide={{
          kicker: t('chat_guide_kicker'),
          title: t('chat_guide_title'),
          description: t('chat_guide_desc'),
          templates: MBTI_CHAT_GUIDE_TEMPLATES.map((key) => t(key)),
        }}
        texts={{
          back: t('chat_back_btn'),
          speaker: t('chat_bubble_label'),
          retry: t('chat_retry'),
          placeholder: t('chat_input_placeholder'),
          noLogin: t('chat_login_required'),
          nothingCame: t('chat_response_placeholder'),
          failure: t('chat_connection_error'),
          historyButton: t('chat_history_btn'),
          history: {
            title: t('chat_history_title'),
            empty: t('chat_no_history'),
            messageCount: (count) => t('chat_msg_count', { count }),
          },
        }}
        menu={
          !hidesMenu && (
            <CrystalMenu
              current="mbti"
              ziweiTip={t('chat_ziwei_coming')}
              comingSoonTip={t('chat_feature_coming_soon')}
              onTip={showTip}
            />
          )
        }
      />
      {tip}
    </ProfileGate>
  );
}
