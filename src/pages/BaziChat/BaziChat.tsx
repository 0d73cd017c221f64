/*
 * Renders the chat page about a Bazi chart in one of two modes. The mode comes from the address's
 * query and determines the role, the guide's texts and its suggested questions, so these can't get
 * out of step. `AnalysisChat` receives them as props together with the chart frame and the menu,
 * and the menu's tips are shown through `tip` beside the chat.
 */
import { useTranslation } from 'react-i18next';
import { useSearchParams } from 'react-router';
import { useTip } from '@/components/overlays/SimpleTip/useTip';
import { BaziFrame } from '@/features/insight/BaziFrame/BaziFrame';
import { BaziGate } from '@/features/insight/BaziGate';
import { AnalysisChat } from '@/features/roleChat/AnalysisChat/AnalysisChat';
import { CrystalMenu } from '@/features/roleChat/CrystalMenu/CrystalMenu';
import { chartThemeFor } from '@/services/insight/model/baziChart/themes';
import { useTheme } from '@/state/theme';

/**
 * The outer keys must equal the values of `mode`, which indexes this object. `as const` keeps the
 * text keys literal, so that `t` can check them.
 */
const BAZI_CHAT_GUIDE_TEMPLATES = {
  ziping: [
    'guide_template_ziping_overview',
    'guide_template_ziping_personality',
    'guide_template_ziping_career',
    'guide_template_ziping_relationship',
    'guide_template_ziping_luck',
    'guide_template_ziping_specific',
  ],
  mangpai: [
    'guide_template_mangpai_overview',
    'guide_template_mangpai_events',
    'guide_template_mangpai_career_money',
    'guide_template_mangpai_relationship',
    'guide_template_mangpai_timing',
    'guide_template_mangpai_specific',
  ],
} as const;

export default function BaziChat() {
  const { t } = useTranslation('bazi');
  const { displayTheme } = useTheme();
  const { tip, showTip } = useTip();
  const [query] = useSearchParams();
  // A missing or unknown value, also 'Mangpai' with a capital, falls back to 'ziping', so the
  // lookups by mode find an entry.
  const mode = query.get('mode') === 'mangpai' ? 'mangpai' : 'ziping';
  const roleId = `bazi-${mode}` as const;

  // Both modes pass the same `historyKey` and differ in `roleId`. The menu is omitted only if
  // `hideFab` is exactly '1'; 'true' keeps it.
  return (
    <BaziGate>
      <AnalysisChat
        roleId={roleId}
        historyKey="vesaro_bazi_history"
        upperView={<BaziFrame title={t('chat_iframe_title')} theme={chartThemeFor(displayTheme)} />}
        guide={{
          kicker: t(`guide_kicker_${mode}`),
          title: t(`guide_title_${mode}`),
          description: t(`guide_desc_${mode}`),
          templates: BAZI_CHAT_GUIDE_TEMPLATES[mode].map((key) => t(key)),
        }}
        texts={{
          back: t('chat_back_button'),
          speaker: t('chat_ai_who'),
          retry: t('chat_connection_lost_retry'),
          placeholder: t('chat_input_placeholder'),
          noLogin: t('chat_login_required'),
          nothingCame: t('chat_response_on_the_way'),
          failure: t('chat_unavailable'),
          historyButton: t('chat_history_button'),
          history: {
            title: t('chat_history_title'),
            empty: t('chat_no_history'),
            // A function, because the count comes from the caller; i18next can choose the plural
            // form by `count`.
            messageCount: (count) => t('chat_message_count', { count }),
          },
        }}
        menu={
          query.get('hideFab') !== '1' && (
            <CrystalMenu
              current={roleId}
              ziweiTip={t('chat_ziwei_coming')}
              comingSoonTip={t('chat_feature_coming_soon')}
              onTip={showTip}
            />
          )
        }
      />
      {tip}
    </BaziGate>
  );
}
