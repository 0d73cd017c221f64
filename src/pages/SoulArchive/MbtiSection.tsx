import type { CSSProperties } from 'react';
import { useTranslation } from 'react-i18next';
import { mbtiTestPath } from '@/features/insight/mbtiTestPath';
import { hasMbtiResult, resolveMbtiResult } from '@/services/insight/mbtiResult';
import { getMbtiTypeName } from '@/services/insight/mbtiTexts';
import {
  buildMbtiDimensionBars,
  lowerLetter,
  type MbtiDimensionBar,
  type MbtiLetter,
} from '@/services/insight/model/mbtiDimensions';
import { useAuth } from '@/state/auth';
import { ArchiveLink, ArchiveSection } from './ArchiveSection';
import './MbtiSection.css';

const SAMPLE_TYPE = 'INFJ';

function DimensionBar({ bar }: { bar: MbtiDimensionBar }) {
  const { t } = useTranslation('soulArchive');
  const letter = (label: MbtiLetter) => (
    <b className={label === bar.dominantLabel ? 'active' : undefined}>{label}</b>
  );
  return (
    <div className={`soul-bar ${bar.cls}`} style={{ '--position': `${bar.thumbPos}%` } as CSSProperties}>
      {letter(bar.leftLabel)}
      <span>{t(`mbti_dim_${lowerLetter(bar.leftLabel)}`)}</span>
      <div className="soul-bar-track">
        <span className="soul-bar-percent">{bar.dominantPercent}%</span>
      </div>
      <span>{t(`mbti_dim_${lowerLetter(bar.rightLabel)}`)}</span>
      {letter(bar.rightLabel)}
    </div>
  );
}

export function MbtiSection({ saveError }: { saveError?: string }) {
  const { t } = useTranslation('soulArchive');
  const { t: tMbti } = useTranslation('mbti');
  const result = resolveMbtiResult(useAuth().profile);
  const hasResult = hasMbtiResult(result);
  const type = hasResult ? result.mbtiType : SAMPLE_TYPE;
  const bars = buildMbtiDimensionBars(result.mbtiDimensions);

  return (
    <ArchiveSection
      glyph="◈"
      title={t('section_mbti_title')}
      notice={saveError && <p className="soul-notice is-failed">{saveError}</p>}
      unlock={hasResult ? undefined : { label: t('mbti_test_btn'), path: mbtiTestPath() }}
    >
      <p className="soul-type">
        <b>{type}</b>
        {getMbtiTypeName(type)}
      </p>
      {hasResult && (
        <>
          <div className="soul-bars">
            {bars.map((bar) => (
              <DimensionBar key={bar.cls} bar={bar} />
            ))}
          </div>
          {bars.some(({ uncertain }) => uncertain) && (
            <p className="soul-bars-note">{t('mbti_dimension_ambiguous_note')}</p>
          )}
          <div className="soul-actions">
            <ArchiveLink path={mbtiTestPath()}>{tMbti('archive_action_retest')}</ArchiveLink>
            <ArchiveLink path="/mbti-result" isPrimary>
              {tMbti('archive_action_report')}
            </ArchiveLink>
          </div>
        </>
      )}
    </ArchiveSection>
  );
}
