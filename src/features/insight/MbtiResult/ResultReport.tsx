import type { CSSProperties } from 'react';
import { useTranslation } from 'react-i18next';
import { useNavigate } from 'react-router';
import { useTip } from '@/components/overlays/SimpleTip/useTip';
import { copyTextToClipboard } from '@/lib/dom/copyText';
import { isNativePlatform } from '@/platform/bridge';
import { APP_WEB_HOST } from '@/platform/settings';
import type { ResolvedMbtiResult } from '@/services/insight/mbtiResult';
import {
  buildMbtiAmbiguityNotice,
  getMbtiConfidence,
  getMbtiTypeDescription,
} from '@/services/insight/mbtiTexts';
import {
  buildMbtiDimensionBars,
  confidenceLevel,
  lowerLetter,
  type MbtiDimensionBar,
  type MbtiLetter,
} from '@/services/insight/model/mbtiDimensions';
import type { MbtiTheme } from '@/services/insight/model/mbtiThemes';
import { mbtiTypeClass, mbtiTypeColors } from '@/services/insight/model/mbtiTypes';
import { mbtiInvitationUrl } from '@/services/insight/model/pendingMbtiResult';

function DimensionItem({ bar }: { bar: MbtiDimensionBar }) {
  const { t } = useTranslation('mbti');
  const position = `${bar.thumbPos}%`;
  const letter = (label: MbtiLetter) => (
    <span className={`dim-letter ${label === bar.dominantLabel ? 'active' : 'inactive'}`}>{label}</span>
  );
  return (
    <div className={`dimension-item ${bar.resultCls}${bar.uncertain ? ' dim-ambiguous' : ''}`}>
      <div className="dim-row">
        {letter(bar.leftLabel)}
        <div className="dim-track">
          <div className="dim-bar-fill" style={{ width: position }} />
          <div className="dim-thumb" style={{ left: position }} />
          <div className="dim-percent-badge" style={{ left: position }}>
            {bar.dominantPercent}%
          </div>
        </div>
        {letter(bar.rightLabel)}
      </div>
      <div className="dim-names">
        <span>{t(`dim_full_${lowerLetter(bar.leftLabel)}`)}</span>
        <span>{t(`dim_full_${lowerLetter(bar.rightLabel)}`)}</span>
      </div>
    </div>
  );
}

export function ResultReport({ result, theme }: { result: ResolvedMbtiResult; theme: MbtiTheme }) {
  const { t, i18n } = useTranslation('mbti');
  const navigate = useNavigate();
  const { mbtiType, mbtiDimensions } = result;
  const bars = buildMbtiDimensionBars(mbtiDimensions);
  const { title, summary, keywords } = getMbtiTypeDescription(mbtiType);
  const confidence = getMbtiConfidence(confidenceLevel(bars.filter(({ uncertain }) => uncertain).length));
  const notice = buildMbtiAmbiguityNotice(bars);
  const { color, glow } = mbtiTypeColors(mbtiType);
  const { tip, showTip } = useTip();

  async function invite(): Promise<void> {
    const isCopied = await copyTextToClipboard(
      mbtiInvitationUrl(isNativePlatform(), APP_WEB_HOST, i18n.language),
    );
    showTip(t(isCopied ? 'invite_link_copied' : 'invite_copy_failed'));
  }

  return (
    <>
      <section
        className={`card card-glow result-hero ${mbtiTypeClass(mbtiType)}`}
        style={{ '--type-color': color, '--type-glow': glow } as CSSProperties}
      >
        <div className="result-hero-glow" />
        <h1 className="result-type-letter mbti-result-type-letter-sync" data-letter-theme={theme}>
          {mbtiType}
        </h1>
        <h2 className="result-title">{title}</h2>
        <span className={`result-confidence-badge ${confidence.className}`}>{confidence.label}</span>
        <p className="result-summary">{summary}</p>
        <div className="result-keywords">
          {keywords.map((keyword) => (
            <span key={keyword} className="keyword-tag">
              {keyword}
            </span>
          ))}
        </div>
      </section>
      <section className="card">
        <h2 className="result-section-title">{t('result_section_dim_profile')}</h2>
        {bars.map((bar) => (
          <DimensionItem key={bar.cls} bar={bar} />
        ))}
      </section>
      {notice && <p className="result-notice">{notice}</p>}
      <div className="mbti-actions">
        <button
          type="button"
          className="mbti-btn is-primary"
          onClick={() => navigate('/mbti-chat', { state: { hideFab: true, from: 'mbti-result' } })}
        >
          {t('result_report_btn')}
        </button>
        <button type="button" className="mbti-btn" onClick={invite}>
          {t('result_invite_btn')}
        </button>
      </div>
      {tip}
    </>
  );
}
